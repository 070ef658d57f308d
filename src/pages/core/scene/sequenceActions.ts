// Fires and ends sequences.
import type { FeatureMoment } from '#common/domain/scene/features.ts';
import { type Listeners, listeners } from '#common/lib/listeners.ts';
import type { SceneStore } from './sceneStore.ts';
import { type Pile, patchToPile, withFire, withNext, withoutFire } from './sequencePile.ts';
import type { SequenceState } from './sequenceState.ts';

export interface CameraSwitch {
  /** The camera before, or null when there was none. */
  readonly left: string | null;
  /** Ends what was fired when that camera was taken. */
  readonly undoLeft: boolean;
  /** What is fired with that camera, for a window that wasn't there then. */
  readonly leftIds: readonly string[];
  readonly leaveIds: readonly string[];
  readonly entered: string;
  readonly enterIds: readonly string[];
}

export interface SequenceCommands {
  readonly ids: readonly string[];
  /** They belong after the change of the picture: when the configuration's `sequenceFire` has this nonce. */
  readonly nonce: number;
}

/** For the window that runs the operator's commands: those of a sequence that this window fired. */
export const sequenceCommands: Listeners<SequenceCommands> = listeners();

const RETRY_MS = 1000;

export type SequenceActions = ReturnType<typeof createSequenceActions>;

export function createSequenceActions(
  store: Pick<SceneStore, 'read' | 'change'>,
  state: SequenceState,
  moment: () => FeatureMoment,
) {
  /** What is to follow by itself. */
  const timers = new Map<string, ReturnType<typeof setTimeout>>();
  /** Camera → what was fired when it was taken. */
  const cameraFires = new Map<string, readonly string[]>();

  const sequence = (id: string) => store.read().sequences.find((one) => one.id === id);

  /** `fired`: those whose time begins now. False when nothing was to be done or the service can't be reached. */
  function run(change: (pile: Pile) => Pile, fired: readonly string[], advances = true): boolean {
    const config = store.read();
    const before: Pile = { config, fires: state.fires(), moves: [], resting: [] };
    const after = change(before);
    if (after === before) return false;
    const nonce = (config.sequenceFire?.nonce ?? 0) + 1;
    if (!store.change(patchToPile(config, after, moment(), nonce))) return false;
    const commands = [...new Set(fired.flatMap((id) => sequence(id)?.commands ?? []))];
    if (commands.length > 0) sequenceCommands.emit({ ids: commands, nonce });

    for (const { id } of before.fires) if (!after.fires.some((fire) => fire.id === id)) forget(id);
    for (const fire of after.fires) {
      if (fired.includes(fire.id)) begin(fire.id, fire.frame, advances);
      else if (!before.fires.includes(fire)) state.changeFrame(fire);
    }
    return true;
  }

  function begin(id: string, frame: Pile['fires'][number]['frame'], advances: boolean) {
    const holdMs = advances ? sequence(id)?.autoAdvance?.holdMs : undefined;
    state.remember({ id, frame }, holdMs);
    clearTimeout(timers.get(id));
    if (holdMs !== undefined) timers.set(id, setTimeout(goOn, holdMs, id));
  }

  /** To the next sequence, or back to how it was. */
  function goOn(id: string) {
    timers.delete(id);
    const { undo = false, nextSequenceId = '' } = sequence(id)?.autoAdvance ?? {};
    if (!state.isOn(id) || !state.isDue(id) || (!undo && !sequence(nextSequenceId))) return;
    const done = undo ? end(id) : handOver(id, nextSequenceId);
    // Nobody watches over it: it must not stay on air because the service was away.
    if (!done) timers.set(id, setTimeout(goOn, RETRY_MS, id));
  }

  function forget(id: string) {
    clearTimeout(timers.get(id));
    timers.delete(id);
    state.forget(id);
  }

  const end = (id: string) => run((pile) => withoutFire(pile, id), []);

  function handOver(id: string, nextId: string): boolean {
    const [one, next] = [sequence(id), sequence(nextId)];
    return one !== undefined && next !== undefined && run((pile) => withNext(pile, one, next), [nextId]);
  }

  function withFired(pile: Pile, ids: readonly string[], keepUp: ReadonlySet<string> = new Set()): Pile {
    const fired = ids.flatMap((id) => sequence(id) ?? []);
    const shown = new Set(fired.flatMap(({ shows }) => shows));
    return fired.reduce((now, one) => withFire(now, one, shown, keepUp), pile);
  }

  /** Overlays of `keepUp` are not switched off by them. */
  const fireSequences = (ids: readonly string[], keepUp?: ReadonlySet<string>) =>
    run((pile) => withFired(pile, ids, keepUp), ids);

  return {
    fireSequence: (id: string) => fireSequences([id]),
    fireSequences,
    /** Fires it, or ends it by the sequence that it names for that, else by putting back what it changed. */
    toggleSequence(id: string): boolean {
      const one = sequence(id);
      if (!one) return false;
      if (!state.isOn(id)) return fireSequences([id]);
      const offId = one.offSequenceId;
      return offId !== undefined && offId !== id && sequence(offId) ? handOver(id, offId) : end(id);
    },
    /** What is on ends first: later nothing could put the picture back. */
    deleteSequence(id: string): boolean {
      if (state.isOn(id) && !end(id)) return false;
      return store.change({ sequences: store.read().sequences.filter((one) => one.id !== id) });
    },
    /** For one whose time is over while the window that fired it is gone. */
    endOverdueSequence(id: string): void {
      if (!timers.has(id)) goOn(id);
    },
    /** Doesn't render anything again: components use `useSequenceIsOn`. */
    isSequenceActive: state.isOn,
    fireCameraSwitch({ left, undoLeft, leftIds, leaveIds, entered, enterIds }: CameraSwitch): boolean {
      const ended = undoLeft ? (cameraFires.get(left ?? '') ?? leftIds) : [];
      const change = (pile: Pile) =>
        withFired(withFired(ended.toReversed().reduce(withoutFire, pile), leaveIds), enterIds);
      const isDone = run(change, [...leaveIds, ...enterIds], false);
      // If the service can't be reached, what is still on air can be ended the next time.
      if (left !== null && (isDone || ended.length === 0)) cameraFires.delete(left);
      if (isDone && enterIds.length > 0) cameraFires.set(entered, enterIds);
      return isDone;
    },
  };
}
