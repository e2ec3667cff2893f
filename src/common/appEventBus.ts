type Listener = (payload: never) => void;

const listeners = new Map<string, Set<Listener>>();

/** App-wide events by name, for parts of the app that must not know each other. */
export const AppEventBus = {
  emit(name: string, payload?: unknown) {
    for (const listener of [...(listeners.get(name) ?? [])]) listener(payload as never);
  },

  /** Returns the function that ends the subscription. */
  on(name: string, listener: Listener) {
    const ofName = listeners.get(name) ?? new Set();
    listeners.set(name, ofName.add(listener));
    return () => AppEventBus.off(name, listener);
  },

  off(name: string, listener: Listener) {
    listeners.get(name)?.delete(listener);
  },
};
