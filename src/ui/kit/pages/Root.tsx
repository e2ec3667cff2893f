import { Loading } from "./Loading";

/** Holds the place of a screen that is still to come. */
export default function Root() {
  return <Loading />;
}
