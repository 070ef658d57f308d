/*
 * Checks how runs move through missions and where the card is put, without rendering anything.
 * Runs are fed one scene after another, as the guide does, and only the index is compared. The
 * graphics are bare objects with just the fields these cases need, cast to the full type.
 */
import { expect, test } from 'vitest';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { beginMission, followMission, skipStep } from './missionRun.ts';
import { findMission, type Mission } from './missions.ts';
import { pickCardSpot } from './pickCardSpot.ts';

const frame = { x: 0, y: 0, w: 100, h: 40 };
const graphic = (elements: readonly object[] = [], name = 'Untitled') =>
  ({ id: 'a', name, box: { w: 1920, h: 1080 }, elements }) as unknown as GraphicDoc;
const list = { id: 'list', type: 'repeater', frame, row: [], style: { fill: 'panel' } };
/**
 * Same id, another fill: only an element that was there before can count as restyled.
 */
const recoloured = { ...list, style: { fill: 'accent' } };
const draft = (doc: GraphicDoc, isPublished = false) => ({ draft: doc, isPublished });
const leaderboard = findMission('leaderboard') as Mission;

test('a mission goes on by what is made, past all that is done already', () => {
  let run = beginMission(leaderboard, draft(graphic()));
  expect(run.index).toBe(0);
  // What comes new brings its own colours: that is no change of them.
  run = followMission(leaderboard, run, draft(graphic([list])));
  // The list is there, which passes step 0. Its id was unknown in the scene before, so its fill
  // isn't taken for a new colour.
  expect(run.index).toBe(1);
  run = followMission(leaderboard, run, draft(graphic([{ ...list, frame: { ...frame, x: 9 } }], 'My race')));
  // Moved and renamed, but the style is the same object, so the step about looks still waits.
  expect(run.index).toBe(1);
  // Named before it was asked for.
  run = followMission(leaderboard, run, draft(graphic([recoloured], 'My race')));
  // The new fill passes step 1, and the name given earlier passes step 2 at once.
  expect(run.index).toBe(3);
  run = followMission(leaderboard, run, draft(graphic([recoloured], 'My race'), true));
  expect(run.index).toBe(leaderboard.steps.length);
});

test('who publishes before he is asked to is done', () => {
  const run = beginMission(leaderboard, draft(graphic()));
  // The last step is asked before the current one, so the index jumps to 4, although recolouring
  // and naming were never done.
  expect(followMission(leaderboard, run, draft(graphic([list]), true)).index).toBe(4);
});

test('a skipped step counts as done, and a step that no longer exists begins anew', () => {
  const run = skipStep(leaderboard, beginMission(leaderboard, draft(graphic([], 'My race')), 1));
  // Skipping goes from 1 to 2, where the name is already given, so the run moves on to 3.
  expect(run.index).toBe(3);
  expect(skipStep(leaderboard, run).index).toBe(4);
  // The index stops at the number of steps: min(4 + 1, 4) is 4.
  expect(skipStep(leaderboard, skipStep(leaderboard, run)).index).toBe(4);
  // A stored index of 7 lies beyond the four steps and falls back to 0, where the empty graphic
  // holds it.
  expect(beginMission(leaderboard, draft(graphic()), 7).index).toBe(0);
});

test('what was moved before the step asked for it doesn’t pass it', () => {
  const mission = findMission('logo') as Mission;
  const logo = { id: 'logo', type: 'image', frame };
  let run = beginMission(mission, draft(graphic([logo])));
  expect(run.index).toBe(1);
  run = followMission(mission, run, draft(graphic([{ ...logo, style: { radius: 4 } }])));
  // A changed style on an unmoved logo isn't what this step waits for.
  expect(run.index).toBe(1);
  run = followMission(mission, run, draft(graphic([{ ...logo, frame: { ...frame, y: 500 } }])));
  // y went from 0 to 500 since the step began, and that passes it.
  expect(run.index).toBe(2);
});

test('the card gives way to what is worked on', () => {
  const room = { window: { w: 1000, h: 800 }, top: 80, bottom: 40, targets: [], work: [] };
  const card = { w: 300, h: 100 };
  const place = (more: object) => {
    // Only the coordinates are compared, whatever else the spot carries.
    const { x, y } = pickCardSpot(card, { ...room, ...more });
    return [x, y];
  };
  const middle = { x: 400, y: 600, w: 200, h: 200 };
  const below = { x: 0, y: 600, w: 1000, h: 200 };
  // Centred at the bottom: (1000 - 300) / 2 = 350 and 800 - 40 - 100 = 660.
  expect(place({})).toEqual([350, 660]);
  // The centred card would span x 350 to 650 and cover the work at 400 to 600. At 684 it is clear
  // of it and ends 16 short of the window's edge.
  expect(place({ work: [middle] })).toEqual([684, 660]);
  // The target fills the whole width from y 600 down, so the card goes up to the top limit of 80.
  expect(place({ targets: [below] })).toEqual([684, 80]);
  // Nowhere is free: rather over what the step points at than over the work.
  expect(place({ targets: [{ x: 0, y: 0, w: 1000, h: 800 }], work: [middle] })).toEqual([684, 660]);
});
