import { useRef, useState, type RefObject } from "react";
import type { ScrollViewInstance } from "react-native";

import { DISCARD_INPUT_QUESTION } from "@/navigation/useLeaveQuestion";

type Errors<V> = { [K in keyof V]?: string };
/** The message for a wrong value; empty when it is right. */
type Checks<V> = { [K in keyof V]?: (value: V[K]) => string };

/**
 * The state of a form that is sent as a whole. A field is checked when it changes; sending checks `needed` in this order
 * and stops at the first wrong one, so that the user is led through the form. A long one has these fields at the top of
 * `view`, which then scrolls there. A wrong field outside `needed` doesn't keep the form from being sent: where it must,
 * the button waits for `isReady`.
 *
 *     const form = useForm({ name: "", phone: "" }, { name: (text) => (text ? "" : "请输入姓名") }, ["name"]);
 *     <TextSetting label="姓名" {...form.field("name")} />
 */
export function useForm<V extends object>(
  initial: V,
  checks: Checks<V>,
  needed: (keyof V)[],
  view?: RefObject<ScrollViewInstance | null>,
) {
  const [start] = useState(initial);
  const [values, setValues] = useState(start);
  const [errors, setErrors] = useState<Errors<V>>({});
  const [isSending, setIsSending] = useState(false);
  const sending = useRef(false);

  const check = <K extends keyof V>(id: K, value: V[K]) => {
    const message = checks[id]?.(value) ?? "";
    setErrors((shown) => ({ ...shown, [id]: message }));
    return !message;
  };
  const change = <K extends keyof V>(id: K, value: V[K]) => {
    // It would be lost: the form closes when it has arrived.
    if (sending.current) return;
    setValues((known) => ({ ...known, [id]: value }));
    check(id, value);
  };
  return {
    values,
    errors,
    isSending,
    /** For the form's `Page`, unless that has a question of its own. */
    leaveQuestion: values !== start && DISCARD_INPUT_QUESTION,
    isReady: needed.every((id) => !checks[id]?.(values[id])) && !Object.values(errors).some(Boolean),
    change,
    /** Puts in what needs no check, built on what the field holds by now, such as an answer that came late. */
    set<K extends keyof V>(id: K, value: (known: V[K]) => V[K]) {
      setValues((known) => ({ ...known, [id]: value(known[id]) }));
      setErrors((shown) => ({ ...shown, [id]: "" }));
    },
    /** All that a field of the kit needs besides its looks. */
    field: <K extends keyof V & string>(id: K) => ({
      id,
      value: values[id],
      errorText: errors[id],
      onChange: (_: string, value: V[K]) => change(id, value),
    }),
    /** Whatever `send` does with the answer, the form can be sent again afterwards. */
    async submit(send: (values: V) => Promise<unknown>) {
      if (sending.current) return;
      if (!needed.every((id) => check(id, values[id]))) return view?.current?.scrollTo({ y: 0 });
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
