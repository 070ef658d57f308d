import type { Page } from 'playwright-core';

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
  session.on('Page.screencastFrame', async ({ data, sessionId }) => {
    await onPicture(Buffer.from(data, 'base64'));
    // By now the page may be closed.
    await session.send('Page.screencastFrameAck', { sessionId }).catch(() => {});
  });
  await session.send('Page.startScreencast', { format: 'png' });
  return { stop: () => session.detach().catch(() => {}) };
}
