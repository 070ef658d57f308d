/*
 * Starts the system with a sender module from the test folder in place of the real one, which
 * writes what it receives to a report file. The test polls that file until the picture is live,
 * checks its size and transparency, then kills the hidden browser and waits for the picture to
 * stop and come back.
 */
import { mkdtempSync, readFileSync, readlinkSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import type { NdiReport } from './lib/native/qor-ndi-sender/index.ts';
import { startSystem } from './lib/startSystem.ts';

test.skipIf(process.platform !== 'linux')(
  'the program goes out with its transparency, and again after the browser died',
  async () => {
    const folder = mkdtempSync(join(tmpdir(), 'qor-ndi-'));
    const system = await startSystem({
      env: { QOR_MOCK: '1', NODE_PATH: resolve('tests/lib/native'), QOR_NDI_REPORT: folder },
      settings: {
        ndiOutput: { enabled: true, width: 1280, fps: 30 },
        sceneConfig: { features: { leaderboard: true } },
      },
    });
    onTestFinished(async () => {
      await system.stop();
      rmSync(folder, { recursive: true });
    });
    const report = (): Partial<NdiReport> => {
      try {
        return JSON.parse(readFileSync(join(folder, 'report.json'), 'utf8'));
      } catch {
        // Not there yet, or half written.
        return {};
      }
    };
    // Both are needed: a picture that changes, and enough of it opaque, or an empty page would
    // pass.
    const isLive = () => {
      const { changed = 0, opacity } = report();
      return changed > 0 && (opacity?.full ?? 0) > 10_000;
    };
    await expect.poll(isLive, { timeout: 40_000 }).toBe(true);
    // Only the width is set; 1280 × 9 / 16 gives the height of 720.
    expect(report()).toMatchObject({ name: 'QOR-TV', width: 1280, height: 720, declaredRate: 30 });
    expect(report().opacity?.none).toBeGreaterThan(100_000);

    // Chromium's lock is a link to "host-pid". A host name may have dashes itself, so the last
    // part is taken.
    const lock = readlinkSync(join(system.profileDir, 'session', 'hidden', 'SingletonLock'));
    process.kill(Number(lock.split('-').at(-1)), 'SIGKILL');
    // First it must be seen to stop, or the report from before the kill would pass for the
    // recovery.
    await expect.poll(isLive, { timeout: 10_000 }).toBe(false);
    await expect.poll(isLive, { timeout: 40_000 }).toBe(true);
  },
);
