/*
 * Shows the results board with a scene store and live data made up here, and moves it through the
 * phases of a race on a fake clock. The first tests ask when the board comes up, what it is filled
 * with and how its cards turn. The later ones put single rows into the page and measure them with
 * a real theme and fonts, so they need a browser that does layout.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { RacePhase } from '#common/domain/enums.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type SceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { listeners } from '#common/lib/listeners.ts';
import { resultRow } from '../../../../../tests/lib/resultRow.ts';
import { simCar } from '../../../../../tests/lib/simCar.ts';
import { rendered } from '../../../../../tests/setup/rendered.ts';
import { show } from '../../../../../tests/setup/show.tsx';
import { CommonMost } from '../../../core/frame/CommonMost.tsx';
import { demoTopicPayload } from '../../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { type SceneStore, SceneStoreContext } from '../../../core/scene/sceneStore.ts';
import { loadFontFiles } from '../../../core/theme/loadFontFiles.ts';
import { loadThemeSheet } from '../../../core/theme/loadThemeSheet.ts';
import { showThemeChange } from '../../../core/theme/pageTheme.ts';
import { Results } from './Results.tsx';
import { layoutStyle, ResultsRow } from './ResultsRow.tsx';
import { rowLayout } from './rowLayout.ts';

// Only timeouts and the date are faked. Whatever else the page waits for, such as animation
// frames, goes on in real time.
beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] }));
afterEach(() => vi.useRealTimers());

/**
 * Sixteen cars in order of position; the row counts and the "of 16" below rest on this number.
 */
const cars = Array.from({ length: 16 }, (_, index) => simCar(index + 1, { position: index + 1 }));
/**
 * Two rows only, so that a board of the qualifying can't be mistaken for one of the sixteen cars.
 */
const rows = [resultRow(1), resultRow(2)];
const sessionResults = [
  { sessionNum: 0, label: 'QUALIFY', kind: 'qualifying' as const, current: false, rows },
];

async function openResults(
  results: ScenePatch['results'],
  phase: RacePhase = 'racing',
  others: ScenePatch['features'] = {},
) {
  const changes = listeners<void>();
  // Results come last, so that no other features passed in can switch the board off.
  const features = { ...others, results: true };
  let config: SceneConfig = mergeSceneConfig(defaultSceneConfig, { features, results });
  // A store in memory. A change merges the patch before it tells the subscribers, since they read
  // the config as soon as they hear of it.
  const store: SceneStore = {
    read: () => config,
    subscribe: changes.subscribe,
    change(patch) {
      config = mergeSceneConfig(config, patch);
      changes.emit();
      return true;
    },
  };
  // Only the phase differs between two pages; the store stays the same, so changed settings
  // outlive a change of phase. The session is number 2, while the finished qualifying is number 0
  // of the same subsession.
  const page = (racePhase: RacePhase) => {
    const session = {
      ...demoTopicPayload.session,
      subSessionId: 7,
      sessionNum: 2,
      sessionKind: 'race' as const,
      racePhase,
      roundResults: null,
      roundLabel: 'HEAT 2',
      trackName: 'Oakholt',
    };
    return (
      <SceneStoreContext value={store}>
        <LiveDataOverrideContext value={{ session, standings: { cars }, results: { sessionResults } }}>
          <Results />
        </LiveDataOverrideContext>
      </SceneStoreContext>
    );
  };
  const { host, update } = show(page(phase));
  // Rendering is awaited on both sides: before, so that timers set by the latest render exist when
  // the clock moves, and after, so that what they changed can be read from the page.
  const after = async (ms: number) => {
    await rendered();
    vi.advanceTimersByTime(ms);
    await rendered();
  };
  // Lets the first render settle, so that a test can read the page or change the phase right away.
  await after(0);
  return { host, store, after, goOn: (next: RacePhase) => update(page(next)) };
}

// The checkered flag alone doesn't start the wait: 6000 ms pass under it without a board, though
// the wait is 5000. It counts from the cooldown, with nothing at 4900 and the board at 5100. No
// data comes in between, so the board has to wake by itself.
test('the board comes up by itself some time after the race, with nothing new arriving', async () => {
  const { host, after, goOn } = await openResults({ autoAtFinishHoldMs: 5000 });
  goOn('checkered');
  await after(6000);
  expect(host.textContent).toBe('');
  goOn('cooldown');
  await after(4900);
  expect(host.textContent).toBe('');
  await after(200);
  expect(host.querySelectorAll('[data-slot="row"]')).toHaveLength(16);
  expect(host.querySelector('[data-slot="track"]')?.textContent).toBe('HEAT 2 · Oakholt');
});

// The page is looked at 100 ms before the time is up and 100 ms after it. Without a setting the
// wait is 20 seconds.
test.each([
  ['has its time first', {}, 20_000],
  ['has the time that the operator gives it', { autoAtFinishHoldMs: 5000 }, 5000],
])('the podium that comes by itself %s', async (_, results, ms) => {
  const { host, after, goOn } = await openResults(results, 'racing', { podium: true });
  goOn('cooldown');
  await after(ms - 100);
  expect(host.textContent).toBe('');
  await after(200);
  expect(host.textContent).not.toBe('');
});

test('a session that the operator picks shows at once, in the order that decided it', async () => {
  // The pick names the qualifying by both its numbers. The race is still running, so nothing here
  // waits for a finish.
  const { host } = await openResults({ sourcePick: { subSessionId: 7, sessionNum: 0 } });
  expect(host.querySelector('h1')?.textContent).toContain('QUALIFY');
  expect(host.querySelector('[data-slot="track"]')?.textContent, 'not the race that runs now').toBe(
    'Oakholt',
  );
  // The two rows of the stored result, not the sixteen of the standings.
  expect(host.querySelectorAll('[data-slot="row"]')).toHaveLength(2);
});

test('cards turn their pages by time or by hand, and stay on the last one', async () => {
  // Counting starts at P4, which leaves 13 cars for pages of five: 4 to 8, 9 to 13 and 14 to 16.
  const cards = { autoAtFinish: false, style: 'cards', pageSize: 5, pageSec: 10 } as const;
  const timed = await openResults(cards);
  const range = (host: HTMLElement) => host.querySelector('[data-slot="pageRange"]')?.textContent;
  expect(range(timed.host)).toBe('P4 - P8 of 16');
  await timed.after(10_000);
  expect(range(timed.host)).toBe('P9 - P13 of 16');
  await timed.after(10_000);
  // Time for three more turns; the board neither starts over nor shows an empty page.
  await timed.after(30_000);
  expect(range(timed.host)).toBe('P14 - P16 of 16');

  // By hand the 10 seconds of a page no longer count; only the step in the settings turns it.
  const manual = await openResults({ ...cards, manual: true });
  await manual.after(30_000);
  expect(range(manual.host)).toBe('P4 - P8 of 16');
  manual.store.change({ results: { step: 1 } });
  await manual.after(0);
  expect(range(manual.host)).toBe('P9 - P13 of 16');
});

test('the first card is that of the leader until somebody has won', async () => {
  const { host, after, goOn } = await openResults({ autoAtFinish: false, style: 'cards' });
  const label = () => host.querySelector('[data-slot="winnerBadge"]')?.textContent;
  // Read while the race still runs, since the same badge changes its text later.
  const before = label();
  goOn('cooldown');
  await after(1000);
  expect([before, label()]).toEqual(['Leader', 'Winner']);
});

test('positions, lap times and gaps keep to their columns in a very wide font', async () => {
  // Both have to be loaded before anything is measured, or the widths would be those of a fallback
  // font.
  await Promise.all([loadThemeSheet('qor-broadcast'), loadFontFiles('michroma')]);
  showThemeChange({ numberFontId: 'michroma' });
  const parts = { nameLetters: [14], classLetters: 4, division: false, lap: true, gap: true, team: true };
  const layout = rowLayout(2, 13, parts);
  const texts = { place: '14', name: 'Kim', team: null, lap: '1:28.108', gap: '+1:07.9' };
  const from = { x: 0, duration: 0, delay: 0 };
  const { host } = show(
    <ol className="lay-themed" data-theme="qor-broadcast" style={layoutStyle(layout)}>
      <ResultsRow car={simCar(1)} {...texts} leadsClass={false} layout={layout} from={from} />
    </ol>,
  );
  const widthOf = (slot: string) => {
    // A range around the contents gives the width of the text itself; the element's own box could
    // be as wide as its column.
    const range = document.createRange();
    range.selectNodeContents(host.querySelector(`[data-slot="${slot}"]`) as Element);
    return range.getBoundingClientRect().width;
  };
  // What each column has left beside its text, in pixels; the tightest of the three must still
  // keep more than 4.
  const left = [
    layout.place - widthOf('position'),
    layout.lap - widthOf('lapTime'),
    layout.gap - widthOf('gap'),
  ];
  // Put back before the check, so that a failure doesn't leave the wide font to the tests that
  // follow.
  showThemeChange({ numberFontId: '' });
  expect(Math.min(...left)).toBeGreaterThan(4);
});

test('gaps stand in one size, that of the longest', async () => {
  await loadThemeSheet('qor-broadcast');
  const parts = { nameLetters: [14], classLetters: 0, division: false, lap: false, gap: true, team: false };
  // A fixed width replaces the computed one, so the column isn't fitted to the texts, which differ
  // much in length.
  const layout = { ...rowLayout(2, 13, parts), gap: 90 };
  const texts = { place: '14', name: 'Kim', team: null, lap: '', leadsClass: false };
  const from = { x: 0, duration: 0, delay: 0 };
  const { host } = show(
    <CommonMost>
      <ol className="lay-themed" data-theme="qor-broadcast" style={layoutStyle(layout)}>
        {['+1:07.909', '+2.8'].map((gap, at) => (
          <ResultsRow key={gap} car={simCar(at)} {...texts} gap={gap} layout={layout} from={from} />
        ))}
      </ol>
    </CommonMost>,
  );
  // The sizes are read only once rendering has settled.
  await rendered();
  const gaps = [...host.querySelectorAll('[data-slot="gap"] > span')];
  // Equal sizes fall together in the set, so one entry means that both gaps share a size.
  expect(new Set(gaps.map((gap) => getComputedStyle(gap).fontSize)).size).toBe(1);
});

// Both rows claim to lead their class, but the dash in the second stands for no place, so only GT3
// gets its chip.
test('only who has a place is marked as the best of a class', () => {
  const parts = { nameLetters: [14], classLetters: 4, division: false, lap: true, gap: true, team: false };
  const layout = rowLayout(1, 13, parts);
  const row = { name: 'Kim', team: null, lap: '—', gap: '—', from: { x: 0, duration: 0, delay: 0 }, layout };
  const { host } = show(
    <ol style={layoutStyle(layout)}>
      <ResultsRow car={simCar(1, { className: 'GT3' })} {...row} place="9" leadsClass />
      <ResultsRow car={simCar(2, { className: 'GT4' })} {...row} place="—" leadsClass />
    </ol>,
  );
  expect([...host.querySelectorAll('.air-chip')].map((chip) => chip.textContent)).toEqual(['GT3']);
});
