/*
 * Runs the popout hook inside a tiny component that prints its statistic as text, with the topics
 * fed through an override context and a fake clock that starts at zero. The tower keeps one
 * moment: see lays a change over it, redraws and waits for React, while wait moves only the fake
 * clock. What a test has set stays until it is changed, so its steps build on each other in order.
 */
import { flushSync } from 'react-dom';
import { expect, test, vi } from 'vitest';
import type { PopoutStat } from '#common/domain/columns/surfaces.ts';
import type { RacePhase, SessionKind, SimFlag } from '#common/domain/enums.ts';
import { popout, type TimedPopout } from '#common/domain/scene/popout.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { FullSamplesContext } from '../../core/frame/FullSamplesContext.ts';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../core/live/LiveDataOverrideContext.ts';
import { type TowerPopoutOptions, useTowerPopout } from './useTowerPopout.ts';

/**
 * Taken before any test fakes the timers: the wait for React has to end by itself while the fake
 * clock stands still, so that redrawing uses up no hold time.
 */
const realTimeout = globalThis.setTimeout;
/** React draws what an effect has changed in a task of its own. */
const drawn = () => new Promise((resolve) => realTimeout(resolve, 10));

type Moment = Partial<TowerPopoutOptions> & {
  sessionNum?: number | null;
  flag?: SimFlag;
  racePhase?: RacePhase;
  sessionKind?: SessionKind;
};

/** Reads "gap", "gap leaves" or "nothing", as a viewer sees it. */
function openTower(first: Moment) {
  // Schedule slots are multiples of the interval on this clock, so from zero an interval of 20 s
  // has its first slot at 20 s.
  vi.useFakeTimers({ now: 0 });
  let moment: Moment = {};
  const Column = (options: Partial<TowerPopoutOptions>) => {
    const { col, exiting } = useTowerPopout({
      popout: null,
      look: 'standard',
      fastestSec: null,
      ...options,
    });
    return `${col ?? 'nothing'}${exiting ? ' leaves' : ''}`;
  };
  const draw = () => {
    // Defaults replace undefined only: a null sessionNum gets through and leaves the override
    // empty below, as before the service has told anything.
    const { sessionNum = 1, flag = 'green', racePhase = 'racing', sessionKind = 'race', ...options } = moment;
    const liveData = { ...demoTopicPayload.liveData, flag };
    const session = {
      ...demoTopicPayload.session,
      ...{ subSessionId: 9, sessionNum: sessionNum ?? 0, sessionKind, racePhase },
    };
    return (
      <LiveDataOverrideContext value={sessionNum === null ? {} : { session, liveData }}>
        <Column {...options} />
      </LiveDataOverrideContext>
    );
  };
  moment = first;
  const { host, update } = show(draw());
  return {
    async see(change: Moment) {
      moment = { ...moment, ...change };
      update(draw());
      await drawn();
      return host.textContent;
    },
    wait(ms: number) {
      // The timers set state outside of React's events; without the flush the text would be read
      // before it is drawn.
      flushSync(() => vi.advanceTimersByTime(ms));
      return host.textContent;
    },
  };
}

const fired = (column: PopoutStat, nonce: number, holdSec?: number) => ({
  holdSec: 4,
  fire: { column, nonce, holdSec },
});

test.each([
  ['a statistic that comes by itself', {}, 'best'],
  ['nothing that never does', { auto: false }, 'nothing'],
])('where its full size is measured stands %s', (_, patch, shown) => {
  const Column = () =>
    useTowerPopout({ popout: { auto: true, ...patch }, look: 'standard', fastestSec: null }).col ?? 'nothing';
  const { host } = show(
    <FullSamplesContext value={true}>
      <Column />
    </FullSamplesContext>,
  );
  expect(host.textContent).toBe(shown);
});

test('a fire shows for its time and then leaves; one from before the page opened never does', async () => {
  const { see, wait } = openTower({ sessionNum: null });
  // The settings arrive after the page has come up.
  expect(await see({ popout: fired('gap', 7), sessionNum: 1 })).toBe('nothing');
  // Nonce 7 came together with the session and was only noted as the starting mark; 8 differs from
  // it and so fires.
  expect(await see({ popout: fired('last', 8) })).toBe('last');
  expect(wait(3999)).toBe('last');
  expect(wait(1)).toBe('last leaves');
  // The fire's own 2 s go before the popout's 4 s, and a new fire ends the running exit.
  expect(await see({ popout: fired('gap', 9, 2) })).toBe('gap');
  expect(wait(1999)).toBe('gap');
  expect(wait(1)).toBe('gap leaves');
  expect(wait(300)).toBe('nothing');
  expect(await see({ popout: fired('gap', 10) })).toBe('gap');
  expect(await see({ popout: { holdSec: 4, fire: null } }), 'taken off').toBe('gap leaves');
  expect(wait(300)).toBe('nothing');
  expect(await see({ popout: fired('fuel', 11), accepts: (stat) => stat !== 'fuel' })).toBe('nothing');
});

test('a held statistic that only races have waits for the race', async () => {
  const { see } = openTower({ sessionKind: 'practice', popout: { held: 'stops' } });
  expect(await see({})).toBe('nothing');
  expect(await see({ popout: { held: 'best' } })).toBe('best');
  expect(await see({ popout: { held: 'stops' }, sessionKind: 'race' })).toBe('stops');
});

test('a held statistic covers a fired one, which is there again when it has left', async () => {
  const { see, wait } = openTower({ popout: fired('gap', 1) });
  await see({ popout: fired('last', 2) });
  expect(await see({ popout: { ...fired('last', 2), held: 'stops' } })).toBe('stops');
  expect(wait(1000)).toBe('stops');
  expect(await see({ popout: fired('last', 2) })).toBe('stops leaves');
  expect(wait(300)).toBe('last');
  // The hold ran on underneath: 1000 + 300 + 2700 ms make the full 4000 since the fire.
  expect(wait(2700)).toBe('last leaves');
});

test('a beaten fastest lap pops out by itself, the first one of a session does not', async () => {
  const settings = { auto: true, autoStat: { standard: 'best' as const }, holdSec: 4 };
  const { see, wait } = openTower({ popout: settings });
  expect(await see({ fastestSec: 91.2 })).toBe('nothing');
  expect(await see({ fastestSec: 91.1 })).toBe('best');
  // Another session takes it off, and its first fastest lap is no news either.
  expect(await see({ sessionNum: 2 })).toBe('nothing');
  // The reset has emptied the remembered lap, so 93 counts as a first one, and 92.9 then beats it.
  expect(await see({ fastestSec: 93 })).toBe('nothing');
  expect(await see({ fastestSec: 92.9 })).toBe('best');
  expect(wait(4300)).toBe('nothing');
  // A slower time fires nothing but becomes the new mark, which 92.8 then beats.
  expect(await see({ fastestSec: 93 }), 'taken away').toBe('nothing');
  expect(await see({ fastestSec: 92.8 })).toBe('best');
  expect(await see({ popout: { ...settings, cleared: 1 } }), 'taken off').toBe('best leaves');
});

test('the schedule shows its statistics in turn, none under caution or after the race, and rests after a hold', async () => {
  const timed = {
    ...popout.fallback.timed,
    enabled: true,
    intervalSec: 20,
    holdSec: 5,
    stats: ['last', 'gap'],
  };
  const { see, wait } = openTower({ popout: { timed: timed as TimedPopout } });
  await see({});
  // Slot 1 at 20 s takes stats[1 % 2], the gap; slot 2 at 40 s takes stats[0].
  expect([wait(19_999), wait(1), wait(5300), wait(14_700)]).toEqual(['nothing', 'gap', 'nothing', 'last']);
  wait(5300);
  await see({ flag: 'caution' });
  expect(wait(14_700)).toBe('nothing');
  await see({ flag: 'green' });
  // The slot at 60 s was lost, not put off: slot 4 at 80 s takes stats[0] again.
  expect(wait(20_000)).toBe('last');
  wait(5300);
  await see({ racePhase: 'cooldown' });
  expect(wait(14_700)).toBe('nothing');
  await see({ racePhase: 'racing', popout: { timed: timed as TimedPopout, held: 'best' } });
  wait(15_000);
  await see({ popout: { timed: timed as TimedPopout } });
  // The hold ended at 115 s. Slot 6 at 120 s comes only 5 s later and is skipped; slot 7 at 140 s
  // comes 25 s later and takes stats[1].
  expect([wait(5000), wait(20_000)]).toEqual(['nothing', 'gap']);
});
