// The three roads on which a command comes to this window: a key pressed in it, one pressed anywhere on the machine, and
// a sequence. Each press runs one command once.
import type { HotkeyBridge } from '#common/domain/bridge/maintenance.ts';
import { chordFromKeyEvent, isGlobalEligible } from '#common/domain/control/chords.ts';
import type { CommandDef } from '#common/domain/control/commands.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { Listeners } from '#common/lib/listeners.ts';
import type { SequenceCommands } from '../../../core/scene/sequenceActions.ts';
import { effectiveBinding } from './bindings.ts';
import { followKeyboardFocus, forgetNavigation, isKeyOfControl } from './keyboardFocus.ts';
import { canRunInSequence } from './runCommand.ts';
import { createSequenceQueue } from './sequenceQueue.ts';

export interface KeyRoads {
  /** Empty in pages that are no windows of the application. */
  readonly bridge: Partial<HotkeyBridge>;
  readonly sequences: Pick<Listeners<SequenceCommands>, 'subscribe'>;
  readonly config: () => SceneConfig;
  readonly onConfig: (listener: () => void) => () => void;
  /** Chord → command. */
  readonly index: () => ReadonlyMap<string, CommandDef>;
  readonly find: (commandId: string) => CommandDef | undefined;
  /** False when this window can't run it. */
  readonly run: (command: CommandDef) => boolean;
  readonly onUsed: () => void;
}

/** Returns the end of it. */
export function listenForKeys(roads: KeyRoads): () => void {
  const { bridge, config, run } = roads;
  let failed: ReadonlySet<string> = new Set();
  const setFailed = (status: { failed: readonly string[] }) => {
    failed = new Set(status.failed);
  };

  /** The service hears the key too, and hands the command to one window. */
  const isLeftToService = (command: CommandDef) => {
    const binding = effectiveBinding(command, config().hotkeyBindings);
    return (
      bridge.onGlobalHotkeyFired !== undefined &&
      binding?.global === true &&
      isGlobalEligible(binding) &&
      !failed.has(command.id)
    );
  };

  const onKey = (event: KeyboardEvent) => {
    if (event.defaultPrevented || isKeyOfControl(event)) return;
    const chord = chordFromKeyEvent(event);
    const command = chord === undefined ? undefined : roads.index().get(chord);
    if (!command) return;
    const runsHere = !isLeftToService(command) && (!event.repeat || command.allowRepeat === true);
    if (runsHere && !run(command)) return;
    if (runsHere) roads.onUsed();
    forgetNavigation(event);
    // One press, one effect: the window must not reload, print or press a button as well.
    event.preventDefault();
  };

  const queue = createSequenceQueue(
    (id) => {
      const command = roads.find(id);
      if (command && canRunInSequence(command)) run(command);
    },
    () => config().sequenceFire?.nonce ?? 0,
  );

  followKeyboardFocus();
  addEventListener('keydown', onKey);
  // Without the service's answer the keys are its own.
  bridge.getGlobalHotkeyStatus?.().then(setFailed, () => {});
  const stops = [
    () => removeEventListener('keydown', onKey),
    bridge.onGlobalHotkeyStatus?.(setFailed),
    bridge.onGlobalHotkeyFired?.((id) => {
      const command = roads.find(id);
      if (command) run(command);
    }),
    roads.sequences.subscribe(queue.add),
    roads.onConfig(queue.pump),
    queue.stop,
  ];
  return () => {
    for (const stop of stops) stop?.();
  };
}
