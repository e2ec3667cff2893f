import type { FileTypes, GeneralTypes, PostTypes, UserTypes } from "@/constants/actionTypes";

type TypeIn<Table> = Table[keyof Table];
type Phase = "REQUEST" | "SUCCESS" | "FAILURE" | "CANCEL" | "RESET";

/** The actions of the requests that have a state in the store, which screens can read. */
export interface RequestsAction {
  type:
    | Exclude<
        Extract<
          | TypeIn<typeof FileTypes>
          | TypeIn<typeof GeneralTypes>
          | TypeIn<typeof PostTypes>
          | TypeIn<typeof UserTypes>,
          `${string}_${Phase}`
        >,
        `WEBSOCKET_${string}` | typeof PostTypes.POST_FLAGGED_CANCEL
      >
    | typeof UserTypes.RESET_LOGOUT_STATE;
  data?: unknown;
  error?: unknown;
}
