// Which key runs which command: the operator's own choice, else the keys that commands have from the start.
import { bindingLabel, bindingString } from '#common/domain/control/chords.ts';
import { BASE_COMMANDS, type CommandDef } from '#common/domain/control/commands.ts';
import type { HotkeyBinding } from '#common/domain/scene/scalars.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';

type Bindings = SceneConfig['hotkeyBindings'];
type BoundCommand = Pick<CommandDef, 'id' | 'defaultKey' | 'shiftKey'>;

export function defaultBinding({ defaultKey: code }: BoundCommand): HotkeyBinding | null {
  return code ? { code, label: bindingLabel({ code }) } : null;
}

/** Null for a command without a key, also when the operator has taken its key away. */
export function effectiveBinding(command: BoundCommand, bindings: Bindings): HotkeyBinding | null {
  return bindings[command.id] === undefined ? defaultBinding(command) : (bindings[command.id] ?? null);
}

/** All chords that run the command. */
export function bindingStrings(command: BoundCommand, bindings: Bindings): string[] {
  const binding = effectiveBinding(command, bindings);
  const { shiftKey: code } = command;
  const hasOtherKey = code !== undefined && bindings[command.id] === undefined;
  return [
    ...(binding ? [bindingString(binding)] : []),
    ...(hasOtherKey ? [bindingString({ code, shift: true })] : []),
  ];
}

/** Chord → command. The earlier command keeps a chord that two claim. */
export function bindingIndex(
  commands: readonly CommandDef[],
  bindings: Bindings,
): ReadonlyMap<string, CommandDef> {
  const index = new Map<string, CommandDef>();
  for (const command of commands) {
    for (const chord of bindingStrings(command, bindings)) {
      if (!index.has(chord)) index.set(chord, command);
    }
  }
  return index;
}

/** "Ctrl+Shift+R"; null for a command without a key. */
export function bindingLabelFor(
  { hotkeyBindings }: Pick<SceneConfig, 'hotkeyBindings'>,
  commandId: string,
): string | null {
  const command = BASE_COMMANDS.find(({ id }) => id === commandId) ?? { id: commandId };
  return effectiveBinding(command, hotkeyBindings)?.label ?? null;
}

/** The tip of a control, with the key that does the same: "Back to live (Numpad.)". */
export function tipWithKey(
  tip: string,
  config: Pick<SceneConfig, 'hotkeyBindings'>,
  commandId: string,
): string {
  const key = bindingLabelFor(config, commandId);
  return key ? `${tip} (${key})` : tip;
}
