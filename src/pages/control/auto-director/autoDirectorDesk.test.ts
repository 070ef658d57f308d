/*
 * Drives the desk through simulated time and checks which commands it sends and what it narrates.
 * openDesk replaces the clock, the sender, the publisher and the random source, so the runs are
 * repeatable and need no waiting. Each test lets the desk watch a quiet race for some seconds,
 * changes parts of the view or sends a request, and then reads the commands sent so far.
 */
import { expect, test } from 'vitest';
import type { AutoDirector } from '#common/domain/scene/autoDirector.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import type { CommandParams } from '../../core/server/sendDirectorCommand.ts';
import { type DirectorState, idleDirector, narrationAt } from '../automation/directorPause.ts';
import { createAutoDirectorDesk, type DeskView } from './autoDirectorDesk.ts';

/**
 * Both flags are needed: with armed off the last test expects no cut at all.
 */
const usual: AutoDirector = { ...defaultSceneConfig.autoDirector, enabled: true, armed: true };
/**
 * Numbers start at 1: TV1 is 1, TV2 is 2 and Cockpit is 3. The tests on angles compare with these.
 */
const cameras = ['TV1', 'TV2', 'Cockpit'].map((name, index) => ({ num: index + 1, name }));

/** Twelve cars two seconds apart: nobody fights, so the camera goes around. */
const quietRace: DeskView = {
  standings: Array.from({ length: 12 }, (_, index) =>
    simCar(index, { gapToLeaderSec: 2 * index, lapDistPct: 0.5, carNumber: `${index}` }),
  ),
  focusedCarIdx: null,
  inReplay: false,
  externalOverrideUntil: null,
  sessionKind: 'race',
  flag: 'green',
  startLight: false,
  oneToGreen: false,
  radioTransmitCarIdx: null,
  lapsRemaining: 20,
  timeRemainingSec: null,
  finalLap: false,
  incidents: [],
  fastestLaps: [],
  fastestSectors: [],
};

function openDesk(settings = usual) {
  // Simulated time in ms, which only watch moves on. It starts well above 0 because the desk uses
  // 0 for "no pause".
  let now = 1_000_000;
  let told: DirectorState = idleDirector;
  const sent: { at: number; command: string; params: CommandParams }[] = [];
  const desk = createAutoDirectorDesk({
    send: (command, params = {}) => void sent.push({ at: now, command, params }),
    publish: (state) => {
      told = state;
    },
    now: () => now,
    // Always the lowest draw, so a choice that is left to chance comes out the same in each run.
    random: () => 0,
  });
  // watch looks every 250 ms, so 30 seconds are 120 looks. The clock keeps its place between
  // calls, and the change to the view holds for one call only.
  return {
    desk,
    sent,
    now: () => now,
    narration: () => narrationAt(told, now),
    watch(sec: number, change: Partial<DeskView> = {}) {
      for (const end = now + sec * 1000; now < end; now += 250) {
        desk.look({ view: { ...quietRace, ...change }, settings, cameras });
      }
    },
  };
}

test('whoever takes the camera keeps it for his time, or until he hands it back', () => {
  const { desk, sent, now, narration, watch } = openDesk();
  watch(30);
  expect(sent.length).toBeGreaterThan(1);
  expect(narration()).toMatchObject({ pausedMs: 0, now: { num: sent.at(-1)?.params.n } });

  // The override lasts 15 seconds. The first watch covers 14 of them and must not cut; the next 4
  // seconds go past its end and bring exactly one cut.
  const until = now() + 15_000;
  const before = sent.length;
  watch(14, { externalOverrideUntil: until, focusedCarIdx: 7 });
  expect(sent).toHaveLength(before);
  expect(narration().pausedMs).toBeGreaterThan(0);
  watch(4, { externalOverrideUntil: until, focusedCarIdx: 7 });
  expect(sent).toHaveLength(before + 1);

  // A second override, to 33 seconds after the first one began, pauses the desk again.
  watch(1, { externalOverrideUntil: now() + 15_000 });
  const again = sent.length;
  desk.answer({ pauseMs: 0 });
  // The end given here lies before the one already seen, 19 against 33 seconds on the same count.
  // It must not bring back the pause that the answer has just ended.
  watch(12, { externalOverrideUntil: until + 4000 });
  expect(sent.length).toBeGreaterThan(again);
});

test('an angle that was chosen by hand goes along to the next car', () => {
  const { desk, sent, watch } = openDesk();
  watch(1);
  expect(sent[0]?.params).toMatchObject({ group: 1 });
  // The angle holds for 60 seconds: the next cut, within 30, uses group 3, and after 90 the desk
  // is back at group 1.
  desk.answer({ angle: 3 });
  watch(30);
  expect(sent[1]?.params).toMatchObject({ group: 3 });
  watch(60);
  expect(sent.at(-1)?.params).toMatchObject({ group: 1 });
});

test('an incident is left to the camera of the simulator only where the operator wants it', () => {
  // Takes the current time, so that the incident is fresh when the desk first sees it.
  const crash = (now: number) => ({
    incidents: [{ id: 1, carIdx: 9, kind: 'wall' as const, wallTime: now }],
  });
  for (const [useIncidentCam, command] of [
    [true, 'cam-incident'],
    [false, 'cam-number'],
  ] as const) {
    const { sent, now, watch } = openDesk({ ...usual, useIncidentCam });
    // Puts a normal shot on air first, so the incident has to interrupt one.
    watch(8);
    watch(1, crash(now()));
    expect(sent.at(-1)).toMatchObject({ command, params: { sit: 'incident', ci: 9 } });
  }
});

test('nothing is cut in a replay or while the director only watches', () => {
  const replay = openDesk();
  replay.watch(30, { inReplay: true });
  const watching = openDesk({ ...usual, armed: false });
  watching.watch(30);
  // Joins both lists, so a failure shows the commands that were sent.
  expect([...replay.sent, ...watching.sent]).toEqual([]);
});
