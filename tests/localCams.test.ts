/*
 * Starts the system with one fake camera assigned to a driver, opens the program in a separate
 * browser, and waits until the video there plays.
 */
import { expect, onTestFinished, test } from 'vitest';
import { lanAddress } from './lib/lanAddress.ts';
import { openBrowser } from './lib/openBrowser.ts';
import { startSystem } from './lib/startSystem.ts';

const custId = 100_000;

// Browsers connect to each other by an address of the network only.
test.runIf(lanAddress)('the picture of a USB camera reaches the program in another browser', async () => {
  const camera = { streamId: '', source: 'local', local: { deviceId: 'any', label: '' } };
  const system = await startSystem({
    env: { QOR_FAKE_CAMERAS: '1', QOR_LOCALCAM_MAP: String(custId) },
    settings: {
      sceneConfig: {
        features: { 'driver-cam-card': true },
        driverCams: { [custId]: camera },
        driverCamCard: { source: 'custId', custId },
      },
    },
  });
  onTestFinished(async () => void (await system.stop()));
  const browser = await openBrowser();
  // Vitest runs these in reverse order, so the browser closes before the system stops.
  onTestFinished(() => browser.close());
  const page = await browser.newPage({ viewport: { width: 1920, height: 1080 } });
  await page.goto(`${system.url}#/program`);
  const seconds = () =>
    page.evaluate(() => {
      // A video without a picture has a width of 0 and counts as not started. More than one second
      // of play shows that frames keep coming, not just that a connection stands.
      const video = document.querySelector('video');
      return video && video.videoWidth > 0 ? video.currentTime : 0;
    });
  await expect.poll(seconds, { timeout: 30_000 }).toBeGreaterThan(1);
});
