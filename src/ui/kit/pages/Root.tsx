import { Loading } from "./Loading";

/** A placeholder that shows a spinner until the actual screen is ready. */
export default function Root() {
  return <Loading />;
}
