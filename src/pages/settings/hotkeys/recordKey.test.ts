/*
 * Checks recordKey against a table of key presses written as text, comparing the whole outcome
 * each time. A row may add the bindings in force; without them nothing is stored, and the commands
 * stand on their first keys.
 */
import { expect, test } from 'vitest';
import { commandsFor } from '#common/domain/control/commands.ts';
import type { HotkeyBinding } from '#common/domain/scene/scalars.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { recordKey } from './recordKey.ts';

const commands = commandsFor(defaultSceneConfig);
const mine = 'director.goLive';
/**
 * Serves two ends: under another command's id it moves that one off its first keys, under mine it
 * is the earlier global key that is being replaced.
 */
const globalF9: HotkeyBinding = { code: 'F9', label: 'F9', global: true };

/**
 * The last part is the code, the parts before it are the modifiers held. 'Ctrl+KeyR' gives the
 * code KeyR with ctrlKey true and the other three false; 'Shift+ShiftLeft' is the press of the
 * shift key itself.
 */
function press(keys: string) {
  const parts = keys.split('+');
  const code = parts.pop() ?? '';
  const [ctrlKey = false, altKey = false, shiftKey = false, metaKey = false] = [
    'Ctrl',
    'Alt',
    'Shift',
    'Meta',
  ].map((name) => parts.includes(name));
  return { code, ctrlKey, altKey, shiftKey, metaKey };
}

test.each<[keys: string, outcome: object, bindings?: Record<string, HotkeyBinding | null>]>([
  ['Escape', { kind: 'cancelled' }],
  ['Shift+ShiftLeft', { kind: 'waiting' }],
  ['Meta+KeyL', { kind: 'waiting' }],
  ['Shift+F5', { kind: 'bound', binding: { code: 'F5', shift: true, label: 'Shift+F5' } }],
  ['Ctrl+KeyR', { kind: 'reserved' }],
  ['Ctrl+KeyC', { kind: 'reserved' }],
  // The first key of another command, and its second one for keyboards without a number pad.
  ['Numpad1', { kind: 'taken', by: expect.objectContaining({ id: 'director.camPosition.1' }) }],
  ['Shift+Digit1', { kind: 'taken', by: expect.objectContaining({ id: 'director.camPosition.1' }) }],
  [
    'Shift+Digit1',
    { kind: 'bound', binding: { code: 'Digit1', shift: true, label: 'Shift+1' } },
    { 'director.camPosition.1': globalF9 },
  ],
  // What works everywhere still does with another key, unless people type with that one.
  ['F8', { kind: 'bound', binding: { code: 'F8', label: 'F8', global: true } }, { [mine]: globalF9 }],
  ['KeyL', { kind: 'bound', binding: { code: 'KeyL', label: 'L' } }, { [mine]: globalF9 }],
])('%s: %j', (keys, outcome, bindings = {}) => {
  expect(recordKey(press(keys), mine, commands, bindings)).toEqual(outcome);
});
