/*
 * Drives listenForKeys with real DOM events and checks which commands ran and whether the window
 * kept the key. The helper listen builds the roads from in-memory emitters and a config that a
 * test can change; press sends a keydown and reports whether its default action was left alone.
 * The focus tracking lives in module state and is installed once, so it carries over from one test
 * to the next, while the key listener is removed after each.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import type { HotkeyStatus } from '#common/domain/bridge/maintenance.ts';
import { commandsFor } from '#common/domain/control/commands.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig, type ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { listeners } from '#common/lib/listeners.ts';
import type { SequenceCommands } from '../../../core/scene/sequenceActions.ts';
import { bindingIndex } from './bindings.ts';
import { listenForKeys } from './listenForKeys.ts';

const f5 = { code: 'F5', label: 'F5' };

/**
 * Without a service the bridge is empty, as in an ordinary page. With one, the failed keys change
 * just when a test emits a status, because there is no getGlobalHotkeyStatus to ask.
 */
function listen(patch: ScenePatch = {}, hasService = true) {
  let config = mergeSceneConfig(defaultSceneConfig, patch);
  const ran: string[] = [];
  const [changes, status, fired] = [listeners<void>(), listeners<HotkeyStatus>(), listeners<string>()];
  const sequences = listeners<SequenceCommands>();
  // The commands are fixed at the start; index reads the bindings anew at each key, so change can
  // rebind them but not add commands.
  const commands = commandsFor(config);
  const stop = listenForKeys({
    bridge: hasService
      ? { onGlobalHotkeyStatus: status.subscribe, onGlobalHotkeyFired: fired.subscribe }
      : {},
    sequences,
    config: () => config,
    onConfig: changes.subscribe,
    index: () => bindingIndex(commands, config.hotkeyBindings),
    find: (id) => commands.find((command) => command.id === id),
    // The closed-panel command plays the one this window can't run. For the others push returns
    // the new length, which is above 0 and so true.
    run: ({ id }) => id !== 'app.reopenLastPanel' && ran.push(id) > 0,
    onUsed: () => {},
  });
  // Runs after a failed test too, or its listener would take the keys of the next one.
  onTestFinished(stop);
  return {
    stop,
    ran,
    status,
    fired,
    sequences,
    change(next: ScenePatch) {
      // The config has to be replaced before the emit, because the queue reads the new nonce while
      // it is being told.
      config = mergeSceneConfig(config, next);
      changes.emit();
    },
  };
}

/** True when the window may go on with the key itself. */
function press(code: string, more: KeyboardEventInit = {}, target: EventTarget = document.body) {
  // dispatchEvent returns false once a listener has called preventDefault. The key equals the code
  // unless a test overrides it.
  return target.dispatchEvent(
    new KeyboardEvent('keydown', { code, key: code, bubbles: true, cancelable: true, ...more }),
  );
}

function control(html: string): HTMLElement {
  document.body.innerHTML = html;
  return document.body.firstElementChild as HTMLElement;
}

test('a key runs its command once, however long it is held, and does nothing else', () => {
  const { ran } = listen({
    hotkeyBindings: { 'director.saveClip': f5, 'director.seekBack5': { code: 'KeyB', label: 'B' } },
  });
  expect(press('F5')).toBe(false);
  // A held key that may not repeat runs nothing, yet is still kept from the window, which would
  // otherwise reload on F5.
  expect(press('F5', { repeat: true })).toBe(false);
  for (const repeat of [false, true, true]) press('KeyB', { repeat });
  // One clip from two F5 events, then three seeks, because that command allows repeats: four in
  // all.
  expect(ran).toEqual(['director.saveClip', ...Array(3).fill('director.seekBack5')]);
  expect(press('KeyZ')).toBe(true);
  press('KeyB', { metaKey: true });
  expect(ran).toHaveLength(4);
});

test('keys of the number pad have stand-ins until the operator chooses his own', () => {
  const { ran, change } = listen();
  press('Numpad3');
  press('Digit3', { shiftKey: true });
  expect(ran).toEqual(['director.camPosition.3', 'director.camPosition.3']);
  // Null takes away the Shift chord as well as the number pad key; a missing entry would bring
  // back both.
  change({ hotkeyBindings: { 'director.camPosition.3': null } });
  press('Numpad3');
  press('Digit3', { shiftKey: true });
  expect(ran).toHaveLength(2);
});

test('a system-wide key runs once: by the service, or here when the service could not have it', () => {
  const global = { hotkeyBindings: { 'director.saveClip': { ...f5, global: true } } } as const;
  const { ran, fired, status, stop } = listen(global);
  // Nothing runs here, since the service is expected to hand the command over through fired.
  press('F5');
  expect(ran).toEqual([]);
  fired.emit('director.saveClip');
  expect(ran).toEqual(['director.saveClip']);
  status.emit({ failed: ['director.saveClip'] });
  press('F5');
  expect(ran).toHaveLength(2);

  // The first listener would otherwise take F5 before the second, which ignores events that are
  // already prevented.
  stop();
  const outside = listen(global, false);
  press('F5');
  expect(outside.ran, 'a page without the service').toHaveLength(1);
});

test('a command that this window lacks leaves its key alone', () => {
  listen({ hotkeyBindings: { 'app.reopenLastPanel': f5 } });
  expect(press('F5')).toBe(true);
});

test('who types or moves by keyboard keeps the keys; after a click they are commands', () => {
  const { ran } = listen({
    hotkeyBindings: {
      'director.saveClip': { code: 'Enter', label: 'Enter' },
      'director.grabShot': { code: 'KeyG', label: 'G' },
    },
  });
  const field = control('<input>');
  expect(press('KeyG', {}, field)).toBe(true);
  const button = control('<button>Go</button>');
  // Tab puts the focus tracking in keyboard mode, so the focus that follows makes the button keep
  // Enter. G neither moves nor presses, and stays a command.
  press('Tab');
  button.focus();
  expect(press('Enter', {}, button)).toBe(true);
  press('KeyG', {}, button);
  expect(ran).toEqual(['director.grabShot']);
  expect(press('Numpad3', { key: 'PageDown' }, button), 'without Num Lock').toBe(false);
  // splice takes the camera command out again, so the list is back to one entry for the check
  // below.
  expect(ran.splice(1)).toEqual(['director.camPosition.3']);
  // Focusing an element that already has the focus fires no focusin, so it must lose it first. The
  // pointerdown then makes the new focus one by click.
  button.blur();
  button.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }));
  button.focus();
  expect(press('Enter', {}, button)).toBe(false);
  expect(ran).toEqual(['director.grabShot', 'director.saveClip']);
});

test("a sequence's commands wait for its picture, then run one after the other", () => {
  vi.useFakeTimers();
  const { ran, sequences, change } = listen({ sequenceFire: { moves: [], nonce: 4 } });
  // The nonce is one ahead of the config's 4, so the queue holds the commands until the scene
  // reaches 5.
  sequences.emit({
    ids: ['director.camLeader', 'sequence.x', 'app.commentatorView', 'director.goLive'],
    nonce: 5,
  });
  vi.advanceTimersByTime(300);
  expect(ran).toEqual([]);
  change({ sequenceFire: { moves: [], nonce: 5 } });
  expect(ran).toEqual(['director.camLeader']);
  vi.advanceTimersByTime(1000);
  // The sequence and the commentator window are passed over; neither ends up in the list.
  expect(ran).toEqual(['director.camLeader', 'director.goLive']);
  // Nonce 9 never reaches the config, so the command has to run by the queue's own time limit,
  // within 1800 ms.
  sequences.emit({ ids: ['director.saveClip'], nonce: 9 });
  vi.advanceTimersByTime(1800);
  expect(ran, 'the picture never came').toContain('director.saveClip');
});
