import { useUserStore } from "@/common/store/user_store";

function createQueue<T>(send: () => Promise<T>): () => Promise<T> {
  let running: Promise<unknown> | undefined;
  let next: Promise<T> | undefined;

  function start(): Promise<T> {
    next = undefined;
    const sent = send();
    running = sent
      .catch(() => undefined)
      .then(() => {
        // Otherwise the next one is about to begin, and serves whoever asks until then.
        if (!next) running = undefined;
      });
    return sent;
  }

  return () => (running ? (next ??= running.then(start)) : start());
}

/**
 * For what changes faster than it can be sent: one request at a time, and whatever changes meanwhile goes out
 * together in the next. `send` reads what is newest when its turn comes.
 */
export function saveNewest<T>(send: () => Promise<T>): () => Promise<T> {
  let save = createQueue(send);
  let session: string | undefined;
  return () => {
    const { token } = useUserStore();
    // Whoever has just signed in doesn't wait for what an earlier login has left.
    if (token !== session) save = createQueue(send);
    session = token;
    return save();
  };
}
