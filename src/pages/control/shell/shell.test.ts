/*
 * Tests helpers of the control window's shell apart from any rendering: reading a panel id from
 * the address, building the navigation, reading health warnings and timing which panel is in
 * front.
 */
import { expect, test } from 'vitest';
import { dockPanels } from '../registry.ts';
import { panelDwellTracker } from './dock/panelDwellTracker.ts';
import { readHealth } from './health/healthRecord.ts';
import { panelIdOf } from './panelIdOf.ts';
import { SECTIONS } from './sectionList.ts';
import { sectionExists, shownSections } from './sections.ts';

// The query is cut off and escapes are decoded; "50%" is no valid escape and has to come through
// unchanged instead of throwing.
test.each([
  ['#/panel/live-timing?x=1', 'live-timing'],
  ['#/panel/a%2Fb', 'a/b'],
  ['#/panel/50%', '50%'],
])('the address %s is of the panel %s', (fragment, id) => expect(panelIdOf(fragment)).toBe(id));

test('the navigation leaves out what is hidden or not there, and never loses its way back', () => {
  const ids = (config: Partial<Parameters<typeof shownSections>[0]>) =>
    shownSections({ navHidden: [], navExtra: [], ...config }).flatMap(({ items }) =>
      items.map(({ id }) => id),
    );
  const all = SECTIONS.flatMap(({ items }) => items.map(({ id }) => id)).filter((id) => sectionExists(id));
  expect(ids({})).toEqual(all);
  // "live" and "settings" are fixed, so hiding them has no effect and only "preview" goes.
  expect(ids({ navHidden: ['live', 'preview', 'settings'] })).toEqual(all.filter((id) => id !== 'preview'));
  const known = dockPanels.map(({ id }) => id);
  // The preview is the program panel.
  expect(ids({ navExtra: ['program', 'program', 'gone'] })).toEqual(all);
  // Makes sure that "program" is a real panel; otherwise the check above would pass merely because
  // unknown ids are dropped.
  expect(known).toContain('program');
});

test('only exact warnings count', () => {
  // Text in place of a boolean or number counts for nothing, so the result equals that of an empty
  // record.
  expect(
    readHealth({ simKeyBlocked: 'true', maxCarsLimit: { field: '60', inWorld: 40 }, perf: { cpu: 'x' } }),
  ).toEqual(readHealth({}));
  const limit = { field: 60, inWorld: 40 };
  expect(readHealth({ goLiveStalled: true, maxCarsLimit: limit })).toMatchObject({
    goLiveStalled: true,
    maxCarsLimit: limit,
  });
});

test('a window tells once which panel was in front the longest', () => {
  const sent: unknown[] = [];
  // A clock set by hand, so the spans are exact.
  let ms = 0;
  const tracker = panelDwellTracker({
    panelIds: ['clips', 'results'],
    presetIds: ['default'],
    track: (name, props) => sent.push([name, props]),
    now: () => ms,
  });
  tracker.flush();
  tracker.setPreset('mine');
  tracker.activate('clips');
  ms = 100;
  tracker.activate('results');
  ms = 150;
  tracker.activate('results');
  ms = 200;
  tracker.suspend();
  ms = 9000;
  tracker.activate('private name');
  ms = 8000;
  tracker.flush();
  tracker.flush();
  // "clips" is in front from 0 to 100 and "results" from 100 to 200, so they tie and the earlier
  // one is expected. The suspended time and the clock's step back from 9000 to 8000 don't put the
  // third panel on top, though it counts among the 3. The unlisted preset "mine" is reported as
  // "other", and the first and last flush send nothing.
  expect(sent).toEqual([['panel_dwell', { top_panel: 'clips', distinct_panels: '3', preset: 'other' }]]);
});
