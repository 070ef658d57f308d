/*
 * Runs commands by id against a scene held in memory and checks what leaves the window. openWindow
 * builds the context from the real scene setters and actions, and writes scene changes, director
 * commands and client calls into one list, said. Tests press ids and then look at said for the
 * calls or at config() for the state that resulted. The clock is faked and starts at a fixed time,
 * so results don't depend on when the tests run.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type CommandDef, commandsFor } from '#common/domain/control/commands.ts';
import type { SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import { mediaItem } from '#common/domain/scene/media/item.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { read } from '#common/domain/scene/section.ts';
import { createSceneActions } from '../../../core/scene/sceneActions.ts';
import { createSceneSetters } from '../../../core/scene/sceneSetters.ts';
import { createSequenceActions } from '../../../core/scene/sequenceActions.ts';
import type { Fire } from '../../../core/scene/sequencePile.ts';
import type { SequenceState } from '../../../core/scene/sequenceState.ts';
import type { CommandContext } from './commandContext.ts';
import { runCommand } from './runCommand.ts';

beforeEach(() => void vi.useFakeTimers({ now: 1_000_000 }));
afterEach(() => vi.restoreAllMocks());

const cameras = [
  { num: 4, name: 'TV1' },
  { num: 7, name: 'Cockpit' },
];
const graphics = [{ id: 'g1', name: 'Bug', box: { w: 10, h: 10 }, revision: '1' }];
/**
 * Gives the generated commands something to act on: a sequence, an advert that is also in the ad
 * break, two dock items, flag stings and a board preset.
 */
const everythingOn = {
  sequences: [{ id: 's1', name: 'Grid', shows: ['grid'] }],
  media: { items: [{ id: 'ad1', name: 'Ad' }], adBreak: ['ad1'] },
  ovalPylon: { dock: { items: ['fastestLaps', 'pitStops'] } },
  flagStings: { enabled: true },
  boardTakeover: { presets: [{ id: 'b1', name: 'Partner', label: 'Partner' }] },
};

/**
 * A replay at normal speed, 1200 frames behind live. The table of calls below changes single
 * fields of it.
 */
const live: CommandContext['shot'] = {
  replayState: 'playing',
  frame: 6000,
  framesToLive: 1200,
  speed: 1,
  liveSessionTime: 500,
  focusedCar: { carIdx: 5, carNumber: '5' },
  fastestCar: { carIdx: 8, carNumber: '88' },
};

/** A window whose every word to the outside is written down. */
function openWindow(patch: ScenePatch = {}, more: Partial<CommandContext> = {}) {
  const said: unknown[][] = [];
  // Merged in this order, the test's patch wins over everythingOn, and that over the defaults.
  let config = mergeSceneConfig(mergeSceneConfig(defaultSceneConfig, everythingOn), patch);
  const store = {
    read: () => config,
    subscribe: () => () => {},
    change(change: ScenePatch) {
      said.push(['scene', change]);
      config = mergeSceneConfig(config, change);
      return true;
    },
  };
  const session = { subSessionId: 9, sessionNum: 2, theme: { themeId: 'zeb' } } as unknown as SessionPayload;
  // Two cars share class 11, so a step through the classes has to count it once.
  const cars = [{ classId: 11 }, { classId: 11 }, { classId: 12 }] as StandingsCar[];
  // Any method but lastPayload is written down under its own name and returns true. Reading a
  // payload leaves no entry, so it doesn't count as an effect.
  const client = new Proxy({} as CommandContext['client'], {
    get: (_, name) =>
      name === 'lastPayload'
        ? (topic: string) => (topic === 'session' ? session : { cars })
        : (...args: unknown[]) => said.push([name, ...args]) > 0,
  });
  // The key joins subSessionId 9 and sessionNum 2; the safety car test expects it back as "9:2".
  const moment = () => ({ preRaceSession: null, gridReady: true, session, sessionKey: '9:2' });
  // A sequence is on from remember until forget, which is what lets a second press turn it off.
  const on = new Map<string, Fire>();
  const sequences: SequenceState = {
    isOn: (id) => on.has(id),
    isDue: () => true,
    fires: () => [...on.values()],
    remember: (fire) => void on.set(fire.id, fire),
    changeFrame: () => {},
    forget: (id) => void on.delete(id),
    subscribe: () => () => {},
    test: () => () => false,
  };
  const press = (id: string) => {
    // Looked up in the config of the moment, so commands that a change adds can be pressed. The
    // cast hides a wrong id: runCommand would then get undefined.
    const command = commandsFor(config, cameras, graphics).find((one) => one.id === id);
    return runCommand(command as CommandDef, {
      config,
      setters: createSceneSetters(store),
      actions: { ...createSceneActions(store, moment), ...createSequenceActions(store, sequences, moment) },
      shot: live,
      previousShot: { carIdx: 3, carNumber: '7', group: 4 },
      cameras,
      graphics,
      client,
      send: (...call) => void said.push(call),
      // No sting takes over a jump unless a test says so through more, which is spread last and
      // wins.
      replayWipe: () => false,
      liveWipe: () => false,
      reopenLastPanel: () => said.push(['reopen']) > 0,
      openCommentatorWindow: () => void said.push(['commentator']),
      ...more,
    });
  };
  // config is a function because each change replaces the object; a plain value would stay at the
  // first one.
  return { said, press, config: () => config };
}

test('every command has one effect', () => {
  const { config } = openWindow();
  const commands = commandsFor(config(), cameras, graphics);
  const effects = commands.map(({ id }) => {
    // Each command gets its own window, so that one's effect can't change what the next one does.
    const { said, press } = openWindow();
    // The press stands before said.length because the entries are evaluated from left to right;
    // swapped, the count would be 0.
    return [id, press(id), said.length];
  });
  // Comparing the offenders with an empty list makes a failure show their ids, results and counts.
  expect(effects.filter(([, wasRun, count]) => !wasRun || count !== 1)).toEqual([]);
});

// Slow speeds are sent as a divisor: up from 0.25 gives v 2 with slow 1, which is half speed, and
// down from 0.25 stays at a quarter. Rewind doubles from -2 and stops at -16. Seeks count 60
// frames a second: 5 seconds on from 6000 is 6300, and 30 seconds back from 600 would be -1200, so
// it is held at 0.
test.each<[string, Partial<CommandContext['shot']>, unknown[]]>([
  ['director.camFastestLap', {}, ['cam-number', { n: '88', ci: 8, group: 0 }]],
  ['autoDirector.back', {}, ['cam-number', { n: '7', ci: 3, group: 4 }]],
  ['director.playPause', { replayState: 'paused' }, ['play']],
  ['director.playPause', {}, ['pause']],
  ['director.speedUp', { speed: 4 }, ['speed', { v: 4, slow: 0 }]],
  ['director.speedUp', { speed: 0.25 }, ['speed', { v: 2, slow: 1 }]],
  ['director.speedDown', { speed: 0.25 }, ['speed', { v: 4, slow: 1 }]],
  ['director.rewind', {}, ['speed', { v: -2 }]],
  ['director.rewind', { speed: -8 }, ['speed', { v: -16 }]],
  ['director.rewind', { speed: -16 }, ['speed', { v: -16 }]],
  ['director.fastForward', { speed: 4 }, ['speed', { v: 8 }]],
  ['director.seekBack30', { frame: 600 }, ['seek', { frame: 0 }]],
  ['director.seekFwd5', {}, ['seek', { frame: 6300 }]],
  ['director.camGroup.Cockpit', {}, ['cam-number', { n: '5', ci: 5, group: 7 }, 'operator-angle']],
  [
    'director.camGroup.Cockpit',
    { focusedCar: null },
    ['cam-position', { p: -2, group: 7 }, 'operator-angle'],
  ],
])('%s at %j', (id, shot, call) => {
  const { said, press } = openWindow({}, { shot: { ...live, ...shot } });
  press(id);
  // Arguments passed as undefined are dropped, so the rows needn't list an absent third one.
  expect(said[0]?.filter((part) => part !== undefined)).toEqual(call);
});

test('toggles undo themselves, fires count up', () => {
  const { press, config } = openWindow();
  // Each state is read right after its own press. A press that can't run puts its false in the
  // list instead of the state.
  const states = (id: string, read: () => unknown) => [press(id) && read(), press(id) && read()];
  expect(states('overlay.toggle.ticker', () => config().features.ticker)).toEqual([true, false]);
  expect(states('overlays.blackout', () => config().overlaysHidden)).toEqual([true, false]);
  expect(states('popout.hold.gap', () => config().leaderboard.popout.held)).toEqual(['gap', null]);
  expect(states('popout.fire.gap', () => config().leaderboard.popout.fire?.nonce)).toEqual([1, 2]);
  expect(states('sting.caution', () => config().stings.fire?.nonce)).toEqual([1, 2]);
  // The second press sets deployed to null, so reading its session gives undefined.
  expect(states('zeb.safetyCarToggle', () => config().zebSafetyCar.deployed?.session)).toEqual([
    '9:2',
    undefined,
  ]);
  const raceInfo = () => [config().features['race-info'], config().raceInfo.active];
  // The second press ends the takeover but leaves the race-info overlay on.
  expect(states('overlays.raceInfoTakeover', raceInfo)).toEqual([
    [true, true],
    [true, false],
  ]);
  // Deploys the car a third time, so that the green flag has one to call in.
  press('zeb.safetyCarToggle');
  press('zeb.greenFlag');
  expect(config().zebSafetyCar).toMatchObject({ deployed: null, green: 1 });
  expect(states('pylon.dockNext', () => config().ovalPylon.dock.fire?.kind)).toEqual([
    'fastestLaps',
    'pitStops',
  ]);
});

test('the grid comes from the automatic source, whichever session an earlier one was of', () => {
  const { press, config } = openWindow({
    grid: { sourcePick: { subSessionId: 8, sessionNum: 1, whileSessionNum: 2 } },
  });
  press('overlays.gridTakeover');
  // The earlier pick names session 8 while the window is in session 9; the takeover clears it
  // rather than carrying it over.
  expect(config().grid).toMatchObject({ active: true, sourcePick: null });
});

test("a video of one's own plays as what it is: a sting or an advert", () => {
  // read turns each short entry into a full media item, with the role that decides between the two
  // roads.
  const items = ['sting', 'ad'].map((role) =>
    read(mediaItem, { id: role, name: role, role, mediaUrl: '/a.webm' }),
  );
  const { said, press, config } = openWindow({ media: { items } });
  press('bumper.sting');
  press('bumper.ad');
  expect(config().stings.fire?.id).toBe('sting');
  // The first entry is the scene change that fired the sting, so the advert's call is all that may
  // follow.
  expect(said.slice(1)).toEqual([['triggerBumper', 'ad']]);
});

test('the next class view goes through the field and back to all', () => {
  const { press, config } = openWindow({ leaderboard: { focusedClassOnly: true } });
  const classes = [1, 2, 3].map(() => {
    press('pylon.classNext');
    return config().leaderboard.classOnly;
  });
  // From no class, the presses go to 11, then 12, then back to null for all; the view of the
  // focused class is switched off on the way.
  expect(classes).toEqual([11, 12, null]);
  expect(config().leaderboard.focusedClassOnly).toBe(false);
});

test('a sting that takes a jump over leaves none to the key', () => {
  const armed = { media: { liveSting: { armed: true } } };
  const atLive = { ...live, replayState: 'live', framesToLive: 0 } as const;
  vi.setSystemTime(2_000_000);
  // Both wipes report that they took the jump, so the commands themselves must send nothing.
  const wiped = openWindow(armed, { shot: atLive, liveWipe: () => true, replayWipe: () => true });
  wiped.press('director.goLive');
  wiped.press('director.instantReplay');
  expect(wiped.said).toEqual([]);
  // Armed as before, but liveWipe gives false here, so the plain command has to go out.
  const plain = openWindow(armed);
  plain.press('director.goLive');
  expect(plain.said).toEqual([['live']]);
});

test('a window without a dock leaves the key for closed panels alone', () => {
  // The false must come through runCommand unchanged, because listenForKeys uses it to leave the
  // key to the window.
  expect(openWindow({}, { reopenLastPanel: () => false }).press('app.reopenLastPanel')).toBe(false);
});
