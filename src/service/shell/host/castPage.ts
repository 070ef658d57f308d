import type { Page } from 'playwright-core';

/** The browser goes on filming a page that moves, however long a picture has to wait: then the film had better stop. */
const LONG_WAIT_MS = 250;

/** Films a page: one picture for each change, the next after the last was taken. */
export async function castPage(
  page: Page,
  transparent: boolean,
  onPicture: (png: Uint8Array) => Promise<void>,
): Promise<{ stop(): Promise<void> }> {
  const session = await page.context().newCDPSession(page);
  if (transparent) {
    const color = { r: 0, g: 0, b: 0, a: 0 };
    await session.send('Emulation.setDefaultBackgroundColorOverride', { color });
    // The picture that stands now still has a white ground; the film must begin with the next one.
    await page.evaluate(
      'new Promise((done) => { setTimeout(done, 500); requestAnimationFrame(() => requestAnimationFrame(done)); })',
    );
  }
  const film = () => session.send('Page.startScreencast', { format: 'png' });
  let waiting = 0;
  let isFilming = true;
  const pause = () => {
    // One alone may be the last for long, and a page that stands still costs nothing.
    if (waiting < 2 || !isFilming) return;
    isFilming = false;
    session.send('Page.stopScreencast').catch(() => {});
  };
  session.on('Page.screencastFrame', async ({ data, sessionId }) => {
    waiting += 1;
    const timer = setTimeout(pause, LONG_WAIT_MS);
    await onPicture(Buffer.from(data, 'base64'));
    clearTimeout(timer);
    waiting -= 1;
    // By now the page may be closed.
    if (isFilming) await session.send('Page.screencastFrameAck', { sessionId }).catch(() => {});
    else if (waiting === 0) {
      isFilming = true;
      await film().catch(() => {});
    }
  });
  await film();
  return { stop: () => session.detach().catch(() => {}) };
}
