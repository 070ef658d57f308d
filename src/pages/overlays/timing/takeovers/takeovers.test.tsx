/*
 * Draws takeover layers over a made-up scene config and live data, moves a fake clock, and reads
 * from the DOM what is on screen. Each test calls `watch` with its first moment, then `see` to
 * change flag or settings and `wait` to let time pass. Waits add up, because the timer goes by the
 * time of day and not by the time since mounting.
 */
import { flushSync } from 'react-dom';
import { expect, test, vi } from 'vitest';
import type { SimFlag } from '#common/domain/enums.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { rendered } from '../../../../../tests/setup/rendered.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { SceneConfigOverrideContext } from '../../../core/scene/SceneConfigOverrideContext.ts';
import { PylonTakeoverMount } from '../pylon/PylonTakeoverMount.tsx';
import { MorvatTakeover } from './MorvatTakeover.tsx';
import { TowerFlagTakeover } from './TowerFlagTakeover.tsx';
import { ZebTakeover } from './ZebTakeover.tsx';

/**
 * What a moment leaves out falls back to the default, not to the moment before, so tests repeat
 * each setting that has to last.
 */
interface Moment {
  flag?: SimFlag;
  morvat?: Partial<SceneConfig['morvat']>;
  ovalPylon?: Partial<SceneConfig['ovalPylon']>;
  boardTakeover?: Partial<SceneConfig['boardTakeover']>;
  zebSafetyCar?: Partial<SceneConfig['zebSafetyCar']>;
}

/** Fake time, and the layer at a moment of the race. */
function watch(layer: React.ReactNode, first: Moment) {
  // Has to come before the first draw: the schedule takes `Date.now()` modulo its period, so from
  // 0 a timer of 60 s is due at exactly 60,000.
  vi.useFakeTimers({ now: 0 });
  const draw = (moment: Moment) => {
    const config = {
      ...defaultSceneConfig,
      morvat: { ...defaultSceneConfig.morvat, ...moment.morvat },
      ovalPylon: { ...defaultSceneConfig.ovalPylon, ...moment.ovalPylon },
      boardTakeover: { ...defaultSceneConfig.boardTakeover, ...moment.boardTakeover },
      zebSafetyCar: { ...defaultSceneConfig.zebSafetyCar, ...moment.zebSafetyCar },
    };
    const { liveData, session } = demoTopicPayload;
    const payloads = {
      liveData: { ...liveData, flag: moment.flag ?? 'green' },
      session: { ...session, sceneConfig: config },
    };
    return (
      <SceneConfigOverrideContext value={config}>
        <LiveDataOverrideContext value={payloads}>{layer}</LiveDataOverrideContext>
      </SceneConfigOverrideContext>
    );
  };
  const { host, update } = show(draw(first));
  return {
    host,
    async see(moment: Moment) {
      update(draw(moment));
      await rendered();
    },
    async wait(ms: number) {
      flushSync(() => vi.advanceTimersByTime(ms));
      await rendered();
    },
  };
}

test('a promotion plays by hand, every so often, and stands still while it is held', async () => {
  const every = { takeover: true, takeoverIntervalSec: 60 };
  const { host, see, wait } = watch(<MorvatTakeover />, { morvat: { takeover: true } });
  // '' means mounted but idle; a missing root would give undefined and fail.
  const state = () => host.querySelector('.morvat-takeover')?.className.replace('morvat-takeover', '').trim();
  await wait(233_600);
  expect(state()).toBe('');
  await see({ morvat: { takeover: true, fire: 1 } });
  expect(state()).toBe('is-active');
  await wait(6400);
  expect(state()).toBe('');
  // It is now 240,000, a full minute that counts as past, so the next turn comes at 300,000.
  // `fire` stays 1, since any change of it, even back to the default, would start a play by hand.
  await see({ morvat: { ...every, fire: 1 } });
  await wait(60_000);
  expect(state()).toBe('is-active');
  await see({ morvat: { ...every, fire: 1, held: true } });
  // Longer than a usual play of 6400 ms: a held one has no end scheduled, only its standstill.
  await wait(20_000);
  expect(state()).toBe('is-active is-held');
});

test.each([
  [true, ''],
  [false, 'is-active'],
])(
  'a safety car called by hand, mirrored %s: the promotion due a moment later is "%s"',
  async (mirror, state) => {
    const morvat = { takeover: true, takeoverIntervalSec: 60 };
    const { host, see, wait } = watch(<ZebTakeover />, { morvat, zebSafetyCar: { mirror } });
    await wait(55_000);
    // Called at 55 s, a flag that counts keeps the board quiet for 8 s, until 63 s. The turn at 60
    // s then has to wait; without the mirror it plays on time.
    await see({ morvat, zebSafetyCar: { mirror, green: 1 } });
    await wait(5000);
    expect(host.querySelector('.zeb-takeover')?.className.replace('zeb-takeover', '').trim()).toBe(state);
  },
);

test('a new flag runs over the tower; one from before the page was opened doesn’t', async () => {
  const { host, see, wait } = watch(<TowerFlagTakeover />, { flag: 'caution' });
  await wait(100);
  expect(host.querySelector('.lbf-takeover')).toBeNull();
  await see({ flag: 'green' });
  await see({ flag: 'caution', ovalPylon: { flagAnimationSec: 0.1 } });
  const wipe = host.querySelector<HTMLElement>('.lbf-takeover');
  expect([wipe?.dataset.kind, wipe?.textContent]).toEqual(['yellow', 'Caution']);
  expect(wipe?.style.getPropertyValue('--flagAnim')).toBe('0.1');
  // `wipe` is still the element found under caution, so this also fails if a new flag replaces the
  // element instead of changing it.
  await see({ flag: 'red' });
  expect([wipe?.dataset.kind, wipe?.textContent]).toEqual(['red', 'Red flag']);
});

test('the league that calls its flags by hand sees those calls, not the simulator’s green', async () => {
  const mirror = { mirror: true };
  const { host, see, wait } = watch(<TowerFlagTakeover zeb />, { flag: 'white', zebSafetyCar: mirror });
  await wait(100);
  await see({ flag: 'green', zebSafetyCar: mirror });
  expect(host.querySelector('.lbf-takeover')).toBeNull();
  // The flag stays green and only the counter moves, so the wipe can come from nothing but the
  // call.
  await see({ flag: 'green', zebSafetyCar: { ...mirror, green: 1 } });
  expect(host.querySelector('.lbf-takeover')?.textContent).toBe('Green flag');
});

test.each([
  ['a partner’s plate comes by the clock', false, 1],
  ['while viewers read the results of a stage, none does', true, 0],
])('the tower of speedways: %s', async (_, quiet, plates) => {
  const { boardTakeover } = mergeSceneConfig(defaultSceneConfig, {
    boardTakeover: {
      enabled: true,
      intervalSec: 60,
      presets: [{ id: 'a', label: 'Tyres' }],
      rotation: ['a'],
    },
  });
  const { host, wait } = watch(
    <PylonTakeoverMount flag="green" suppressed={false} quiet={quiet} onEchoPlay={() => {}} />,
    { boardTakeover },
  );
  await wait(100);
  // Ends at 61,100, which is 1100 ms into the play due at 60,000 and well before its end at
  // 66,400.
  await wait(61_000);
  expect(host.querySelectorAll('.board-takeover.is-active')).toHaveLength(plates);
});
