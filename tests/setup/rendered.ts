const STEPS = 5;

/** Resolves when React has drawn what effects have changed, also while the test holds the clock. */
export async function rendered(): Promise<void> {
  // React goes on in messages to itself, which fake timers leave alone.
  const { port1, port2 } = new MessageChannel();
  for (let step = 0; step < STEPS; step++) {
    await new Promise((done) => {
      port1.onmessage = done;
      port2.postMessage(null);
    });
  }
  port1.close();
}
