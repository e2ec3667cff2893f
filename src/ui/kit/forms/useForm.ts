import { useRef, useState, type RefObject } from "react";
import type { ScrollViewInstance } from "react-native";

import { DISCARD_INPUT_QUESTION } from "@/navigation/useLeaveQuestion";

type Errors<V> = { [K in keyof V]?: string };
/** Functions that return the message for a wrong value, or an empty string. */
type Checks<V> = { [K in keyof V]?: (value: V[K]) => string };

/**
 * Holds the state of a form that is sent as a whole. A field is checked when it changes. `submit` checks the fields in
 * `requiredFields` in order and stops at the first wrong one, so that the user is led through the form. In a long form,
 * these fields are at the top of `scrollView`, which then scrolls there. Wrong fields outside `requiredFields` do not
 * prevent sending; if they must, disable the button until `isReady`.
 *
 *     const form = useForm({ name: "", phone: "" }, { name: (text) => (text ? "" : "请输入姓名") }, ["name"]);
 *     <TextSetting label="姓名" {...form.field("name")} />
 */
export function useForm<V extends object>(
  initial: V,
  checks: Checks<V>,
  requiredFields: (keyof V)[],
  scrollView?: RefObject<ScrollViewInstance | null>,
) {
  const [initialValues] = useState(initial);
  const [values, setValues] = useState(initialValues);
  const [errors, setErrors] = useState<Errors<V>>({});
  const [isSending, setIsSending] = useState(false);
  const sending = useRef(false);

  const check = <K extends keyof V>(id: K, value: V[K]) => {
    const message = checks[id]?.(value) ?? "";
    setErrors((previous) => ({ ...previous, [id]: message }));
    return !message;
  };
  const change = <K extends keyof V>(id: K, value: V[K]) => {
    // A change while the form is being sent would be lost, because the form closes afterwards.
    if (sending.current) return;
    setValues((previous) => ({ ...previous, [id]: value }));
    check(id, value);
  };
  return {
    values,
    errors,
    isSending,
    /** The `leaveQuestion` for the form's `Page`, unless the page has a question of its own. */
    leaveQuestion: values !== initialValues && DISCARD_INPUT_QUESTION,
    isReady: requiredFields.every((id) => !checks[id]?.(values[id])) && !Object.values(errors).some(Boolean),
    change,
    /** Sets a value that needs no check, based on the field's current value, for example after a late response. */
    set<K extends keyof V>(id: K, value: (previous: V[K]) => V[K]) {
      setValues((previous) => ({ ...previous, [id]: value(previous[id]) }));
      setErrors((previous) => ({ ...previous, [id]: "" }));
    },
    /** Returns the props that connect a field component to the form. */
    field: <K extends keyof V & string>(id: K) => ({
      id,
      value: values[id],
      errorText: errors[id],
      onChange: (_: string, value: V[K]) => change(id, value),
    }),
    /** Checks the form and calls `send`. The form can be submitted again once `send` has finished or failed. */
    async submit(send: (values: V) => Promise<unknown>) {
      if (sending.current) return;
      if (!requiredFields.every((id) => check(id, values[id])))
        return scrollView?.current?.scrollTo({ y: 0 });
      sending.current = true;
      setIsSending(true);
      try {
        await send(values);
      } finally {
        sending.current = false;
        setIsSending(false);
      }
    },
  };
}
