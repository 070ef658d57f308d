// Key chords that work while another program has the keyboard. The hook only listens: the other program gets them too.
import isEqual from 'fast-deep-equal';
import type { HotkeyStatus } from '#common/domain/bridge/maintenance.ts';
import {
  acceleratorFor,
  bindingString,
  type Chord,
  isGlobalEligible,
} from '#common/domain/control/chords.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { Log } from '../lib/log.ts';

export interface KeyPress extends Required<Chord> {
  /** The system's own modifier is held. */
  meta: boolean;
  /** A held key goes down again and again. */
  isDown: boolean;
}

/** Tells of every key until it is stopped or ends by itself. Rejects when the system gives none. */
export type KeyHook = (onKey: (key: KeyPress) => void, onEnd: () => void) => Promise<() => void>;

export interface GlobalHotkeys {
  /** Follows the operator's bindings. */
  sync(bindings: SceneConfig['hotkeyBindings']): Promise<void>;
  status(): HotkeyStatus;
  /** While a window records a key, no chord fires. */
  suspend(windowKey: string, on: boolean): void;
  stop(): void;
}

interface Entry {
  id: string;
  chord: Chord;
}

export function createGlobalHotkeys(options: {
  openHook: KeyHook;
  onFired(commandId: string): void;
  onStatus(status: HotkeyStatus): void;
  log: Pick<Log, 'warn'>;
}): GlobalHotkeys {
  let wanted: readonly Entry[] = [];
  /** Binding string → command id. */
  let commands = new Map<string, string>();
  let failed: string[] = [];
  let closeHook: (() => void) | null = null;
  /** One change of the hook at a time. */
  let turn = Promise.resolve();
  const suspendedBy = new Set<string>();
  const held = new Set<string>();

  function onKey(key: KeyPress) {
    const isRepeat = held.has(key.code);
    if (key.isDown) held.add(key.code);
    else held.delete(key.code);
    if (!key.isDown || isRepeat || key.meta || suspendedBy.size > 0) return;
    const command = commands.get(bindingString(key));
    if (command !== undefined) options.onFired(command);
  }

  function close() {
    closeHook?.();
    closeHook = null;
    held.clear();
  }

  async function apply(next: readonly Entry[]) {
    // Most changes of the configuration are about something else.
    if (isEqual(next, wanted)) return;
    wanted = next;
    // The first entry keeps a chord that two claim.
    commands = new Map(next.toReversed().map(({ id, chord }) => [bindingString(chord), id]));
    failed = [];
    if (next.length === 0) close();
    else closeHook ??= await options.openHook(onKey, fail).catch(() => null);
    if (next.length > 0 && !closeHook) fail();
    else options.onStatus({ failed });
  }

  /** The pages then run the chords while they have the keyboard. */
  function fail() {
    closeHook = null;
    failed = wanted.map(({ id }) => id);
    for (const { id, chord } of wanted) {
      options.log.warn(
        `global hotkey ${acceleratorFor(chord)} (${id}) failed to register — key owned by another app?`,
      );
    }
    options.onStatus({ failed });
  }

  return {
    sync(bindings) {
      const next = Object.entries(bindings).flatMap(([id, chord]) =>
        chord?.global && isGlobalEligible(chord) ? [{ id, chord }] : [],
      );
      turn = turn.then(() => apply(next));
      return turn;
    },
    status: () => ({ failed }),
    suspend(windowKey, on) {
      if (on) suspendedBy.add(windowKey);
      else suspendedBy.delete(windowKey);
    },
    stop: close,
  };
}
