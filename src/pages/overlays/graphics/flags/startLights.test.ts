/*
 * Plays short stories of a race start through stepStart and compares the panel after each change.
 * A story lists only what changes; the helper merges it into the race so far and carries the state
 * along, because stepStart finds new lights and flags by comparing them with the step before.
 */
import { expect, test } from 'vitest';
import { beforeStart, type StartRace, stepStart } from './startLights.ts';

/**
 * Most stories open with an empty change, which makes this grid the known state. A green flag
 * counts only after another flag has been seen.
 */
const grid: StartRace = {
  identity: 'race 1',
  kind: 'race',
  phase: 'pre',
  standingStart: false,
  lapsDone: 0,
  flag: 'none',
  light: 'none',
};
/**
 * The phase belongs to it: a green flag before the start is read as none.
 */
const underGreen = { phase: 'racing', flag: 'green' } as const;
/**
 * The same lights and flag would turn the panel green at a first start. Once the race counts as
 * started, they leave it dark.
 */
const restart = [{ flag: 'caution' }, { light: 'set' }, { light: 'go', flag: 'green' }] as const;

/** What the panel shows after each change, from the grid on. */
function panels(changes: readonly Partial<StartRace>[]): string[] {
  let race = grid;
  let state = beforeStart;
  return changes.map((change) => {
    race = { ...race, ...change };
    state = stepStart(state, race);
    // Lit stays at 1, since stepStart never advances it; the cap is what moves, from 4 at "ready"
    // to 5 at "set".
    return state.panel.kind === 'lights' ? `${state.panel.lit} to ${state.panel.cap}` : state.panel.kind;
  });
}

// biome-ignore format: one story a line
test.each<[string, Partial<StartRace>[], string[]]>([
  ['a rolling start has no "ready"', [{}, { light: 'ready' }, { light: 'set' }, { light: 'go' }], ['off', 'off', '1 to 5', 'green']],
  ['a standing start has', [{ standingStart: true }, { light: 'ready' }, { light: 'set' }, { light: 'go' }], ['off', '1 to 4', '1 to 5', 'green']],
  ['the flag starts a race without lights', [{}, underGreen], ['off', 'green']],
  ['a green flag that is held ready starts nothing', [{}, { flag: 'green' }, { phase: 'racing' }], ['off', 'off', 'green']],
  ['practice has no start', [{ kind: 'practice' }, { light: 'set' }, { light: 'go', flag: 'green' }], ['off', 'off', 'off']],
  ['the next race of the event has a start of its own', [{}, underGreen, { ...grid, identity: 'race 2' }, { light: 'set' }, underGreen], ['off', 'green', 'off', '1 to 5', 'green']],
  ['on a page that opens during the race, a restart is none', [{ phase: 'racing', lapsDone: 7, flag: 'caution' }, ...restart], ['off', 'off', 'off', 'off']],
  ['nor on one that opens on the first lap', [underGreen, { flag: 'caution' }, { lapsDone: 3 }, { flag: 'green' }], ['off', 'off', 'off', 'off']],
  ['nor on one that hears of the race late', [{ identity: '', kind: 'unknown' }, { ...grid, phase: 'racing', lapsDone: 7, flag: 'caution' }, { flag: 'green' }], ['off', 'off', 'off']],
])('%s', (_, changes, shown) => {
  expect(panels(changes)).toEqual(shown);
});
