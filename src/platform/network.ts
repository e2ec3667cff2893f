import NetInfo from "@react-native-community/netinfo";

let configured = false;

/** Uses only the phone's own view of its connection, not the library's requests to a public test address. */
function netInfo() {
  if (!configured) {
    NetInfo.configure({ reachabilityShouldRun: () => false });
    configured = true;
  }
  return NetInfo;
}

export async function isConnected(): Promise<boolean> {
  return (await netInfo().fetch()).isConnected === true;
}

export async function waitUntilConnected(): Promise<void> {
  if (await isConnected()) return;
  await new Promise<void>((resolve) => {
    const stop = onConnectionChange((connected) => {
      if (!connected) return;
      stop();
      resolve();
    });
  });
}

/** Reports changes only, not the current state, which `isConnected` returns. */
export function onConnectionChange(listener: (connected: boolean) => void): () => void {
  let last: boolean | undefined;
  return netInfo().addEventListener((state) => {
    const connected = state.isConnected === true;
    const changed = last !== undefined && connected !== last;
    last = connected;
    if (changed) listener(connected);
  });
}
