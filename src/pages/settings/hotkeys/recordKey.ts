// What a key press means while the operator records the key of a command.
import {
  bindingLabel,
  bindingString,
  type Chord,
  isGlobalEligible,
  isReservedKey,
  modifierKeyCodes,
} from '#common/domain/control/chords.ts';
import type { CommandDef } from '#common/domain/control/commands.ts';
import type { HotkeyBinding } from '#common/domain/scene/scalars.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { bindingStrings } from '../../control/director/hotkeys/bindings.ts';

type Bindings = SceneConfig['hotkeyBindings'];
type KeyPress = Pick<KeyboardEvent, 'code' | 'ctrlKey' | 'altKey' | 'shiftKey' | 'metaKey'>;

export type Recorded =
  /** More is to come. */
  | { readonly kind: 'waiting' }
  | { readonly kind: 'cancelled' }
  | { readonly kind: 'reserved' }
  | { readonly kind: 'taken'; readonly by: CommandDef }
  | { readonly kind: 'bound'; readonly binding: HotkeyBinding };

/** `commands`: all there are, since a key does one thing. */
export function recordKey(
  press: KeyPress,
  commandId: string,
  commands: readonly CommandDef[],
  bindings: Bindings,
): Recorded {
  if (press.code === 'Escape') return { kind: 'cancelled' };
  // The system's own modifier is no part of a chord, and what is pressed with it is meant for the system.
  if (modifierKeyCodes.includes(press.code) || press.metaKey || !press.code) return { kind: 'waiting' };
  const chord = chordOf(press);
  if (isReservedKey(chord)) return { kind: 'reserved' };
  const written = bindingString(chord);
  const by = commands.find(
    (command) => command.id !== commandId && bindingStrings(command, bindings).includes(written),
  );
  if (by) return { kind: 'taken', by };
  const staysGlobal = bindings[commandId]?.global === true && isGlobalEligible(chord);
  const binding = { ...chord, label: bindingLabel(chord), ...(staysGlobal && { global: true as const }) };
  return { kind: 'bound', binding };
}

/** The command that has got the key meanwhile with which this one began; null for none. `bindings`: without its own. */
export function firstKeyTakenBy(
  commandId: string,
  commands: readonly CommandDef[],
  bindings: Bindings,
): CommandDef | null {
  const command = commands.find(({ id }) => id === commandId);
  const first = command ? bindingStrings(command, bindings) : [];
  const isTaken = (other: CommandDef) =>
    other !== command && bindingStrings(other, bindings).some((chord) => first.includes(chord));
  return commands.find(isTaken) ?? null;
}

export function chordOf({ code, ctrlKey, altKey, shiftKey }: Omit<KeyPress, 'metaKey'>): Chord & {
  ctrl?: true;
  alt?: true;
  shift?: true;
} {
  return {
    code,
    ...(ctrlKey && { ctrl: true }),
    ...(altKey && { alt: true }),
    ...(shiftKey && { shift: true }),
  };
}
