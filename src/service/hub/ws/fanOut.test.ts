/*
 * Steps a mock race through several events and, after each tick, rebuilds every available topic as
 * a page would: whole the first time, from changes alone afterwards. The result must equal the
 * full payload.
 */
import { expect, test } from 'vitest';
import { decodeFrame, encodeFrame } from '#common/domain/live/codec.ts';
import { topics } from '#common/domain/live/payloads.ts';
import { changesBetween, withChanges } from '#common/lib/changes.ts';
import { openRuntime } from '../../../../tests/lib/openRuntime.ts';

/**
 * Both sides of the comparison pass through the codec, since a frame leaves out undefined fields.
 */
const sent = <T>(value: T): T => decodeFrame(encodeFrame(value)) as T;

test('a page that hears only of changes has the whole race, whatever happens in it', async () => {
  const { runtime, mock } = await openRuntime({ race: { start: 'grid', cars: 20 } });
  const { hub } = runtime;
  /** By topic: the payload that the page was told of last, and what it made of all that it was told. */
  const told = new Map<string, { payload: object; there: object }>();
  function tell() {
    for (const topic of topics) {
      const payload = hub.publisher.snapshot(topic, { unicast: true })?.payload;
      if (!payload) continue;
      const last = told.get(topic);
      // Changes build on the page's own earlier result, so one wrong step also spoils later ones.
      const there = last
        ? withChanges(last.there, sent(changesBetween(last.payload, payload)))
        : sent(payload);
      expect(there, topic).toEqual(sent(payload));
      // Kept by reference as the next base: changing a payload in place would hide the difference.
      told.set(topic, { payload, there });
    }
  }
  const moments = [
    () => {},
    () => mock.advance(300),
    () => hub.setSceneConfig({ excludedEntities: { classes: [], drivers: ['7'] } }),
    () => hub.setTestReplayState('playing'),
    () => hub.setTestReplayState(null),
    () => mock.skipTo('cooldown'),
  ];
  for (const happen of moments) {
    happen();
    // Six moments with ten ticks each give sixty rounds of comparison.
    for (let tick = 0; tick < 10; tick++) {
      mock.advance(0.5);
      tell();
    }
  }
});
