/*
 * Runs the same mock race twice, once whole and once restarted in the middle, and expects the same
 * counts at the end. The first runtime plays to the restart with its race memory in a folder; a
 * copy of that folder then feeds a second runtime that starts at this moment. Both go on to the
 * cooldown, where countedIn reduces each publisher to comparable figures.
 */
import { cpSync } from 'node:fs';
import { expect, test } from 'vitest';
import { openRuntime } from '../../../tests/lib/openRuntime.ts';
import { tempFolder } from '../../../tests/setup/tempFolder.ts';
import type { RaceModel } from '../race/model/raceModel.ts';
import { openRaceMemory } from '../race/store/raceMemoryStore.ts';
import type { Moment } from '../sim/mock/moments.ts';

const log = { warn: () => {} };

/** What is counted along a race, as pages see it. */
function countedIn(publisher: RaceModel) {
  // Without a session snapshot the fields below are undefined instead of throwing. Penalties lose
  // their at and cues keep only their kind, so differing times don't count as a difference.
  const session = publisher.snapshot('session')?.payload;
  const { raceStats, pitLog, stageResults, raceControl, sessionLapsRemaining } = session ?? {};
  return {
    raceStats,
    pitLog,
    stageResults,
    sessionLapsRemaining,
    cautions: publisher.displayedCautionCount(),
    penalties: raceControl?.penalties.map(({ at: _, ...penalty }) => penalty),
    cues: raceControl?.cues.map(({ kind }) => kind),
    lapTimes: publisher
      .snapshot('history')
      ?.payload.laps.map((car) => car.laps.map(({ lap, timeSec }) => [lap, timeSec])),
    places: publisher.snapshot('positionHistory')?.payload,
  };
}

test('a race that the service was restarted in ends as if nothing had happened', {
  timeout: 60_000,
}, async () => {
  // Manual stages with fixed laps give both runs the same two stage ends.
  const stages = { ovalPylon: { stageMode: 'manual', stageLaps: [4, 8] } };
  const open = async (folder: string, start: Moment) => {
    const raceMemory = await openRaceMemory(folder, log);
    // The same clock gives the same race.
    const race = { start, now: () => 1_700_000_000_000 };
    const { runtime, mock } = await openRuntime({ race, raceMemory });
    runtime.hub.setSceneConfig(stages);
    return { runtime, mock, raceMemory, publisher: runtime.hub.publisher };
  };
  const folder = tempFolder();
  const whole = await open(folder, 'grid');
  whole.mock.skipTo('caution');
  // Read from the state at the caution, so the commands below name a car that is in the field.
  const number = whole.publisher.latestState()?.cars[3]?.carNumber;
  whole.runtime.onAdminChatSent(`!black ${number} D`, { reason: 'contact' });
  // Sent with the penalty 'none', so it must not turn up among the penalties, unlike the
  // drive-through before it.
  whole.runtime.onAdminChatSent(`!eol ${number}`, { penalty: 'none' });
  whole.mock.skipTo('restart');
  // Disposal is awaited before the folder is copied, so the copy holds what was kept up to the
  // restart.
  await whole.raceMemory.dispose();

  const copy = tempFolder();
  // Each runtime has a folder of its own, so the one that plays on can't change what the other
  // reads.
  cpSync(folder, copy, { recursive: true });
  const restarted = await open(copy, 'restart');
  for (const { mock } of [whole, restarted]) mock.skipTo('cooldown');
  const expected = countedIn(whole.publisher);
  // Comparing the two runs alone would also pass if both had counted nothing, so the expected side
  // is checked first.
  expect(expected).toMatchObject({ cautions: 1, stageResults: { length: 2 } });
  expect(expected.pitLog?.length).toBeGreaterThan(10);
  expect(expected.penalties).toContainEqual(
    expect.objectContaining({ type: 'driveThrough', reason: 'contact' }),
  );
  expect(expected.penalties).not.toContainEqual(expect.objectContaining({ type: 'endOfLine' }));
  expect(countedIn(restarted.publisher)).toEqual(expected);
});
