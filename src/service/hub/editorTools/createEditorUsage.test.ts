/*
 * Feeds requests and page reports into the usage counter and compares the events that come out, in
 * their order. Nothing is sent over a network: trackEvent is replaced by a list that each test
 * reads at its end.
 */
import { expect, test } from 'vitest';
import { createEditorUsage } from './createEditorUsage.ts';

function openUsage() {
  const events: [string, Record<string, unknown>][] = [];
  return { events, usage: createEditorUsage((name, props) => void events.push([name, props])) };
}

test('the summary of a run tells groups, not figures', () => {
  const { events, usage } = openUsage();
  const ask = (times: number, method: string, path: string) => {
    for (let n = 0; n < times; n++) usage.noteEditorRequest(method, `/api/editor${path}`);
  };
  ask(1, 'GET', '/draft');
  // This path is not in the table of usages, so it changes nothing.
  ask(1, 'GET', '/custom-data');
  ask(11, 'POST', '/overlay');
  ask(6, 'POST', '/overlay/publish');
  // Counts as applies, not publishes: 6 publishes give "6+" while these 5 give "2-5".
  ask(5, 'POST', '/overlays/publish-bulk');
  usage.noteScenesReplaced(10);
  usage.sendEditorSessionSummary();
  // The second call must add no event.
  usage.sendEditorSessionSummary();
  const milestones = ['opened', 'first_edit', 'overlay_publish', 'apply'];
  expect(events).toEqual([
    ...milestones.map((milestone) => ['theme_editor_milestone', { milestone }]),
    [
      'theme_editor_session',
      {
        mode: 'mixed',
        saves: '11-50',
        publishes: '6+',
        applies: '2-5',
        scenes_replaced: '4-10',
        ai_used: false,
      },
    ],
  ]);
});

test('pages report only what they alone know, and airing a graphic is no editing', () => {
  const { events, usage } = openUsage();
  const invalid = { ok: false, error: 'invalid_report' };
  // "opened" is a known milestone, but not one that a page may report; "mixed" is a result, not a
  // mode to declare.
  for (const report of [null, {}, { milestone: 'opened' }, { mode: 'mixed' }])
    expect(usage.reportEditorMilestone(report)).toEqual(invalid);
  expect(usage.reportEditorMilestone({ milestone: 'overlay_on_air' })).toEqual({ ok: true });
  usage.sendEditorSessionSummary();
  // The one event is the milestone itself; the run still counts as unused, so no summary followed.
  expect(events).toHaveLength(1);
  usage.reportEditorMilestone({ mode: 'theme' });
  usage.sendEditorSessionSummary();
  expect(events.at(-1)).toMatchObject(['theme_editor_session', { mode: 'theme', saves: '0' }]);
});
