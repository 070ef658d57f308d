/*
 * Checks the control rules as one system: the tables of ids, the commands built from settings, key
 * chords, overlay cues and the calls that reach the simulator. Most cases are tables of input and
 * expected result that go through the real registries and default settings. Only the director is
 * replaced, by an object that records what is called on it. The command tests build on one shared
 * scene, which they extend by merging and don't change.
 */
import { describe, expect, it } from 'vitest';
import { overlayRegistry } from '../overlays/registry.ts';
import { mergeSceneConfig } from '../scene/mergeSceneConfig.ts';
import { defaultSceneConfig } from '../scene/sceneConfig.ts';
import { bindingLabel, bindingString, isGlobalEligible, isReservedKey, legacyKeyCode } from './chords.ts';
import { BASE_COMMANDS, cameraGroupCommands, commandsFor, customTakePatch } from './commands.ts';
import { controlCatalogue } from './controlCatalogue.ts';
import { isCueHeld, OVERLAY_CUES, type OverlayCueMap, writeCue } from './cues.ts';
import { applyDirectorCommand, type DirectorParams } from './directorActions.ts';
import { PANELS } from './panels.ts';
import { TRIGGER_EVENTS } from './triggerEvents.ts';

it('names panels, events and cues once, and cues exactly the overlays marked for it', () => {
  const ids = [
    PANELS.map(({ id }) => id),
    TRIGGER_EVENTS.map(({ id }) => id),
    OVERLAY_CUES.map(({ key }) => key),
  ];
  // A set drops repeats, so equal sizes mean unique ids. Each table is checked alone: a panel and
  // an event may share an id.
  for (const table of ids) expect(new Set<string>(table).size).toBe(table.length);
  const marked = overlayRegistry.filter((overlay) => overlay.cue).map(({ key }) => key);
  // Both sides are sorted because only membership counts, not order. The lists come fresh from
  // `map`, so sorting them leaves the real tables alone.
  expect(OVERLAY_CUES.map(({ key }) => key).sort()).toEqual(marked.sort());
});

describe('commands', () => {
  // One sequence and one media item, so that the parts of the catalogue made from settings aren't
  // empty.
  const scene = mergeSceneConfig(defaultSceneConfig, {
    sequences: [{ id: 'grid', name: 'Grid' }],
    media: { items: [{ id: 'ad1', name: 'Ad' }] },
  });

  it('have ids of their own, and default keys that may be bound', () => {
    const all = commandsFor(scene, [{ num: 1, name: 'TV 1' }], [{ id: 'g1', name: 'Bug' }]);
    // A floor instead of an exact count: new commands don't break it, yet the uniqueness check
    // below can't pass on a nearly empty list.
    expect(all.length).toBeGreaterThan(200);
    expect(new Set(all.map(({ id }) => id)).size).toBe(all.length);
    // Commands without a default key give an empty list, which `flatMap` leaves out.
    const keys = BASE_COMMANDS.flatMap(({ defaultKey }) => defaultKey ?? []);
    expect(new Set(keys).size).toBe(keys.length);
    // Default keys are pressed without modifiers, so a bare Escape, Tab, F6, F11 or F12 would show
    // up here.
    expect(keys.filter((code) => isReservedKey({ code }))).toEqual([]);
  });

  it("keep a camera group's key when the simulator respells or lacks the group", () => {
    const binding = { code: 'F1', label: 'F1' };
    // One group that the simulator respells, one that it lacks and whose binding is null, and one
    // id that can't be decoded and must vanish without an error.
    const bindings = {
      'director.camGroup.TV%201': binding,
      'director.camGroup.Blimp': null,
      'director.camGroup.%': null,
    };
    const groups = ['TV1', 'Pit Lane', 'pit-lane'].map((name, num) => ({ num, name }));
    // "TV1" takes over the saved id, "pit-lane" merges into "Pit Lane", and "Blimp" comes last
    // because only settings know it.
    expect(cameraGroupCommands(bindings, groups).map(({ id, labelVars }) => [id, labelVars?.name])).toEqual([
      ['director.camGroup.TV%201', 'TV1'],
      ['director.camGroup.Pit%20Lane', 'Pit Lane'],
      ['director.camGroup.Blimp', 'Blimp'],
    ]);
  });

  it('take a screen region from its other graphics only', () => {
    // The leaderboard shares the top bar on purpose: it is a built-in overlay, so a take must
    // leave it on.
    const regions: Record<string, 'topBar' | 'lowerThird'> = {
      'custom:a': 'topBar',
      'custom:b': 'topBar',
      'custom:c': 'lowerThird',
      leaderboard: 'topBar',
    };
    const features = { 'custom:b': true, 'custom:c': true, leaderboard: true };
    // The patch names only what changes. 'custom:c' is in another region and the leaderboard is no
    // graphic, so neither appears.
    expect(customTakePatch(features, 'a', (key) => regions[key])).toEqual({
      'custom:a': true,
      'custom:b': false,
    });
    // Without a region nothing is cleared, though two other graphics are on.
    expect(customTakePatch(features, 'free', () => null)).toEqual({ 'custom:free': true });
  });

  it('tell control surfaces what is on', () => {
    const config = mergeSceneConfig(scene, {
      features: { battle: true, 'custom:g1': true },
      overlayCues: { battle: { mode: 'hold', nonce: 1, session: '5:2' } },
      leaderboard: { top3PerClass: true },
      media: { liveSting: { armed: true } },
    });
    // The session is the one that the held cue was written in; with another, `overlay.hold.battle`
    // would not be on.
    const live = { pitLane: { state: 'closed', source: 'admin' } as const, sessionUid: '5:2' };
    const entries = controlCatalogue(config, { customGraphics: [{ id: 'g1', name: 'Bug' }], live });
    // The expected ids follow the order of `commandsFor`: overlays, then pop-outs, then graphics.
    expect(entries.filter(({ on }) => on).map(({ id }) => id)).toEqual([
      'overlay.toggle.battle',
      'overlay.hold.battle',
      'pylon.classTop3',
      'pitLane.closed',
      'popout.timedOff',
      'custom.toggle.g1',
    ]);
    // With a sting armed, `directorCallOf` gives no call for going live, so a page has to run it.
    expect(entries.find(({ id }) => id === 'director.goLive')?.route).toBe('renderer');
    // A graphic has four commands, but the catalogue lists one of them, the toggle seen above.
    expect(entries.filter(({ group }) => group === 'customGraphics')).toHaveLength(1);
  });
});

// The two last columns are independent. Ctrl+Tab has no system-wide name, so not even Ctrl makes
// it global, yet it is reserved. Shift+A is neither, since people type with it. F6 is kept for the
// window with Shift but is free with Ctrl.
it.each([
  // chord, text, shown as, may work in other programs, kept for the window
  [{ code: 'KeyR', ctrl: true, shift: true }, 'Ctrl+Shift+KeyR', 'Ctrl+Shift+R', true, true],
  [{ code: 'KeyK', ctrl: true }, 'Ctrl+KeyK', 'Ctrl+K', true, true],
  [{ code: 'KeyR', alt: true }, 'Alt+KeyR', 'Alt+R', true, false],
  [{ code: 'KeyA', shift: true }, 'Shift+KeyA', 'Shift+A', false, false],
  [{ code: 'ArrowUp', shift: true }, 'Shift+ArrowUp', 'Shift+↑', true, false],
  [{ code: 'F5' }, 'F5', 'F5', true, false],
  [{ code: 'F6', shift: true }, 'Shift+F6', 'Shift+F6', true, true],
  [{ code: 'F6', ctrl: true }, 'Ctrl+F6', 'Ctrl+F6', true, false],
  [{ code: 'F13', shift: true }, 'Shift+F13', 'Shift+F13', true, false],
  [{ code: 'Numpad3' }, 'Numpad3', 'Numpad3', false, false],
  [{ code: 'Tab', ctrl: true }, 'Ctrl+Tab', 'Ctrl+Tab', false, true],
  [{ code: 'NumpadEnter', ctrl: true }, 'Ctrl+NumpadEnter', 'Ctrl+NumpadEnter', false, false],
])('reads the chord %j', (chord, text, label, global, reserved) => {
  expect([bindingString(chord), bindingLabel(chord)]).toEqual([text, label]);
  expect([isGlobalEligible(chord), isReservedKey(chord)]).toEqual([global, reserved]);
});

it('knows virtual-key numbers up to F12', () => {
  // Worked out by rule, except for Quote from the table: Z is its character code 90, Digit0 is 48
  // + 0, Numpad9 is 96 + 9 and F12 is 111 + 12.
  expect(['KeyZ', 'Digit0', 'Numpad9', 'F12', 'F13', 'Quote'].map(legacyKeyCode)).toEqual([
    90,
    48,
    105,
    123,
    undefined,
    222,
  ]);
});

describe('cues', () => {
  const settings = (overlayCues: OverlayCueMap, on = true) => ({ features: { battle: on }, overlayCues });

  it('hold for their session, while the overlay is on', () => {
    const held = settings({ battle: { mode: 'hold', nonce: 3, session: 'a' } });
    expect(isCueHeld(held, 'battle', 'a')).toBe(true);
    // An unknown session doesn't end a hold; only a different one does.
    expect(isCueHeld(held, 'battle', null)).toBe(true);
    expect(isCueHeld(held, 'battle', 'b')).toBe(false);
    expect(isCueHeld({ ...held, features: {} }, 'battle', 'a')).toBe(false);
  });

  it('show again with a new nonce; a second hold lets go', () => {
    const shown = settings({ battle: { mode: 'show', nonce: 3 } });
    // The number goes from 3 to 4, which tells a repeated show from the one before it.
    expect(writeCue(shown, 'battle', 'show', 'a')).toEqual({
      battle: { mode: 'show', nonce: 4, session: 'a' },
    });
    const held = settings({ battle: { mode: 'hold', nonce: 4, session: 'a' } });
    expect(writeCue(held, 'battle', 'hold', 'a')).toEqual({ battle: null });
    // A hold from session 'a' no longer counts in 'b', so the same press starts a new hold instead
    // of letting go.
    expect(writeCue(held, 'battle', 'hold', 'b')).toMatchObject({ battle: { mode: 'hold', nonce: 5 } });
  });
});

describe('director actions', () => {
  const calls: unknown[][] = [];
  // Answers to any method name with a function that notes the name and arguments, so new director
  // methods need no stub here.
  const director = new Proxy({} as Parameters<typeof applyDirectorCommand>[0], {
    get:
      (_, name) =>
      (...args: unknown[]) =>
        void calls.push([name, ...args]),
  });
  const run = (action: string, params: DirectorParams = {}) => {
    // The list is shared by all cases, so it must be emptied before each run.
    calls.length = 0;
    const result = applyDirectorCommand(director, action, params);
    // A refused action returns its error followed by any calls made. An expected list with the
    // error alone thus also proves that nothing reached the director.
    return result.ok ? calls[0] : [result.error, ...calls];
  };

  // Several rows guard traps of text input: a blank would convert to the number 0, '007' must keep
  // its zeros, 'Infinity' is a number but no speed, and 'constructor' is a name that plain objects
  // inherit.
  it.each<[string, DirectorParams, unknown[]]>([
    ['cam-position', { p: '3', group: '7' }, ['camToPosition', 3, 7, 0]],
    ['cam-position', { p: ' ' }, ['missing numeric ?p (race position)']],
    ['focus-number', { n: '007' }, ['camToCarNumber', '007', 0, 0]],
    ['cam-number', { n: '7', ci: '3', group: '2' }, ['camToCarNumber', '7', 2, 0, 3]],
    ['cam-number', {}, ['missing ?n (car number)']],
    ['cam-leader', { group: '2' }, ['camToPosition', -2, 2, 0]],
    ['cam-exiting', {}, ['camToPosition', -1, 0, 0]],
    ['cam-incident', {}, ['camToPosition', -3, 0, 0]],
    ['pause', {}, ['replaySetState', 'pause']],
    ['speed', { v: '4', slow: '1' }, ['replaySetSpeed', 4, true]],
    ['speed', { v: 'Infinity' }, ['missing numeric ?v (speed)']],
    ['search', { target: 'end' }, ['missing/invalid ?target']],
    ['jump', { time: '30', session: '2' }, ['replayJumpToSessionTime', 2, 30]],
    ['chat-send', { line: '!dq #4' }, ['sendChatLine', '!dq #4']],
    ['chat-send', { line: 'hello' }, ['missing/invalid ?line (admin chat command)']],
    ['grab-shot', { camState: '3' }, ['captureShot', { hideUi: true, camState: 3 }]],
    ['constructor', {}, ['unknown action']],
  ])('%s %j', (action, params, expected) => {
    expect(run(action, params)).toEqual(expected);
  });
});
