import { expect, onTestFinished, test } from 'vitest';
import { startHub } from '../../../../tests/lib/testHub.ts';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { nothingOnAir, openOnAirMemory } from '../../race/store/onAirMemory.ts';

const frame = { layout: {} } as never;

async function openRun(folder: string, laterMs = 0) {
  const onAirMemory = await openOnAirMemory(folder, { warn: console.error }, () => Date.now() + laterMs);
  const { hub, stop } = await startHub({ onAirMemory });
  hub.start();
  onTestFinished(stop);
  return { hub, end: () => onAirMemory.dispose() };
}

test('a restart goes on with what is on air by hand; whoever starts later begins anew', async () => {
  const folder = tempFolder();
  const open = async (laterMs = 0) => {
    const { hub, end } = await openRun(folder, laterMs);
    const onAir = () =>
      Object.fromEntries(
        Object.keys(nothingOnAir).flatMap((key) =>
          key in hub.meta ? [[key, hub.meta[key as keyof typeof hub.meta]]] : [],
        ),
      );
    return { hub, onAir, end };
  };
  const first = await open();
  const items = [{ id: 'ad', role: 'ad', kind: 'card', holdMs: 60_000 }];
  first.hub.setSceneConfig({ media: { enabled: true, items } });
  first.hub.applyAnnouncement('Drive safely', 60_000);
  first.hub.setPitLane('closed', 'operator');
  first.hub.triggerBumper('ad');
  first.hub.applyStateMessage({ kind: 'setSequenceState', id: 'opener', frame, holdMs: 30_000 });
  first.hub.applyStateMessage({ kind: 'setCautionCause', cause: { carNumber: '7' } });
  const before = first.onAir();
  expect(before).toMatchObject({ announcement: 'Drive safely', activeBumper: { ids: ['ad'], nonce: 1 } });
  await first.end();

  const second = await open(60_000);
  expect(second.onAir()).toEqual(before);
  // Pages tell adverts apart by their numbers.
  second.hub.setSceneConfig({ media: { enabled: true } });
  second.hub.triggerBumper('ad');
  expect(second.hub.meta.activeBumper?.nonce).toBe(2);
  await second.end();
  // It holds for a second restart, too.
  expect((await open(2 * 60_000)).onAir()).toMatchObject({ announcement: 'Drive safely' });
  expect((await open(5 * 60_000)).onAir()).toMatchObject({
    announcement: null,
    activeBumper: null,
    activeSequences: [],
  });
});

test('the words of a test end with the run, as all else in it does', async () => {
  const folder = tempFolder();
  const { hub, end } = await openRun(folder);
  hub.applyStateMessage({ kind: 'setTestHoldAll', on: true });
  hub.setPitLane('closed', 'operator');
  await end();
  const { pitLane, announcement } = (await openRun(folder)).hub.meta;
  expect([pitLane?.state, announcement]).toEqual(['closed', null]);
});
