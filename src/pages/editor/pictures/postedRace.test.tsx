/*
 * Draws post templates on the export stage and reads their text, to pin down which race a post
 * tells. Live payloads come from a mocked lastPayload, the last result from a mocked fetch, and
 * the race on the canvas from the shownRace store. As these are given different names, the text
 * shows which of them was used.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { UNCLASSIFIED } from '#common/domain/enums.ts';
import type { Topic, TopicPayloads } from '#common/domain/live/payloads.ts';
import { createOverlayFromTemplate, findTemplate, type TemplateEntry } from '#common/templates/registry.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { shownRace } from '../graphic/shownRace.ts';
import { ExportStage } from './ExportStage.tsx';

// The store belongs to its module, so a race left in it would reach the next test.
afterEach(() => {
  vi.restoreAllMocks();
  shownRace.set(null);
});

/**
 * Renames only the car in first place; the order of the cars and their other values stay.
 */
const fieldWon = (winner: string) =>
  demoTopicPayload.standings.cars.map((car) => (car.position === 1 ? { ...car, driverName: winner } : car));

/**
 * A topic that isn't in the given race answers null, so an empty object means that there is no
 * race. A stage that fails rejects the promise, and the test ends there instead of comparing an
 * empty text.
 */
async function posted(race: Partial<TopicPayloads>, template = 'socialPodium'): Promise<string | null> {
  vi.spyOn(getOverlayHubClient(), 'lastPayload').mockImplementation(
    <T extends Topic>(topic: T) => (race[topic] as TopicPayloads[T] | undefined) ?? null,
  );
  const post = createOverlayFromTemplate(findTemplate(template) as TemplateEntry, 'Post');
  const picture = await new Promise<HTMLElement>((onReady, onFailed) => {
    show(<ExportStage doc={post} onReady={onReady} onFailed={() => onFailed(new Error('no picture'))} />);
  });
  return picture.textContent;
}

const raceWonBy = (winner: string) => ({
  ...demoTopicPayload,
  standings: { ...demoTopicPayload.standings, cars: fieldWon(winner) },
});

test.each([
  ['the race that was driven, not the example of the canvas', raceWonBy('Ida Vester'), /Ida Vester/i],
  ['that example while there is no race', {}, /Uma Reyes/i],
])('a post tells %s', async (_, race, winner) => {
  // The canvas has a race won by Uma Reyes in both cases. It may show only when the live payloads
  // are empty.
  shownRace.set(raceWonBy('Uma Reyes'));
  expect(await posted(race)).toMatch(winner);
});

test.each([
  ['the last result while the next session runs', { sessionKind: 'practice', racePhase: 'pre' }, 'Uma Reyes'],
  ['the next race once it is under way', { sessionKind: 'race', racePhase: 'racing' }, 'Dario Vellanti'],
] as const)('a post tells %s', async (_, now, winner) => {
  const { session } = demoTopicPayload;
  // Whoever was second has won: a disqualified car comes without a place.
  const noPlace = { position: UNCLASSIFIED, classPosition: UNCLASSIFIED };
  // The winner loses his place and the others move up by one: 2 becomes 1 and gets the name Uma
  // Reyes, 3 becomes 2. The array keeps its order, so the place has to be read from the position.
  const cars = demoTopicPayload.standings.cars.map((car): typeof car => {
    if (car.position === 1) return { ...car, ...noPlace, driverName: 'Ida Vester', carFlag: 'dsq' };
    const driverName = car.position === 2 ? 'Uma Reyes' : car.driverName;
    return { ...car, driverName, position: car.position - 1 };
  });
  const finish = { ...session, status: 'final', cars };
  vi.spyOn(window, 'fetch').mockImplementation(async () => Response.json({ ok: true, finish }));
  const words = await posted({ ...demoTopicPayload, session: { ...session, subSessionId: 99, ...now } });
  // Place and name follow each other directly in the text, so "1Uma Reyes" proves the rank and not
  // just that the name occurs.
  expect(words).toContain(`1${winner}`);
});

test.each([
  ['that race', undefined, 'Alderwick Park'],
  ['a round from a file since', 'Castle Combe', 'Castle Combe'],
])(
  "the championship's table bears the name of %s while the next one runs: its points aren't in it",
  async (_, tableRound, name) => {
    const { session, standings } = demoTopicPayload;
    // Three names are in play: Alderwick Park for the finished race, Castle Combe for the round of
    // the table, if there is one, and Tarrowdale for the race under way.
    const finish = {
      ...session,
      status: 'final',
      cars: standings.cars,
      trackName: 'Alderwick Park',
      tableRound,
    };
    vi.spyOn(window, 'fetch').mockImplementation(async () => Response.json({ ok: true, finish }));
    const running = {
      subSessionId: tableRound ? 101 : 100,
      sessionKind: 'race',
      racePhase: 'racing',
    } as const;
    const race = { ...demoTopicPayload, session: { ...session, ...running, trackName: 'Tarrowdale' } };
    // The same payloads have to give two answers: the table stays with the round that its points
    // include, while the top ten go with the running race.
    expect(await posted(race, 'socialChampionship')).toContain(name);
    expect(await posted(race, 'socialTopTen')).toContain('Tarrowdale');
  },
);

test('cars carry the numbers of the league in a post, as on air', async () => {
  const { session, standings } = demoTopicPayload;
  // Keyed by custId. As each car gets 777, it doesn't matter which one has won.
  const displayNumbers = Object.fromEntries(standings.cars.map(({ custId }) => [custId, '777']));
  const race = { ...demoTopicPayload, session: { ...session, displayNumbers } };
  expect(await posted(race, 'socialRaceWinner')).toContain('777');
});
