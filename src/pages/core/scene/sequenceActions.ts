// Fires and ends sequences.
import type { FeatureMoment } from '#common/domain/scene/features.ts';
import type { LayoutSnapshot } from '#common/domain/scene/layoutSnapshot.ts';
import { type Listeners, listeners } from '#common/lib/listeners.ts';
import { endUnder } from './endUnder.ts';
import { canBeEnded, joinFrames, runSequences, type SequenceStep } from './runSequences.ts';
import type { SceneStore } from './sceneStore.ts';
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
  const cameraFires = new Map<string, { ids: readonly string[]; frame: LayoutSnapshot }>();

  const sequence = (id: string) => store.read().sequences.find((one) => one.id === id);

  /** The frame of each step; null when nothing was to be done or the service can't be reached. */
  function run(steps: readonly SequenceStep[], keepUp?: ReadonlySet<string>) {
    const result = runSequences(store.read(), steps, moment(), keepUp);
    if (!result || !store.change(result.patch)) return null;
    if (result.commands.length > 0) {
      sequenceCommands.emit({ ids: result.commands, nonce: result.nonce });
    }
    return result.frames;
  }

  function record(ids: readonly string[], frame: LayoutSnapshot | null | undefined, advances: boolean) {
    const fired = ids.flatMap((id) => sequence(id) ?? []).filter(canBeEnded);
    if (!frame || fired.length === 0) return;
    const holdMsOf = (id: string) => (advances ? sequence(id)?.autoAdvance?.holdMs : undefined);
    state.remember(
      fired.map(({ id }) => id),
      frame,
      holdMsOf,
    );
    for (const { id } of fired) {
      clearTimeout(timers.get(id));
      const holdMs = holdMsOf(id);
      if (holdMs !== undefined) timers.set(id, setTimeout(goOn, holdMs, id));
    }
  }

  /** To the next sequence, or back to how it was. */
  function goOn(id: string) {
    timers.delete(id);
    const { undo = false, nextSequenceId = '' } = sequence(id)?.autoAdvance ?? {};
    if (!state.isOn(id) || (!undo && !sequence(nextSequenceId))) return;
    const done = undo ? end(id) : handOver(id, nextSequenceId);
    // Nobody watches over it: it must not stay on air because the service was away.
    if (!done) timers.set(id, setTimeout(goOn, RETRY_MS, id));
  }

  function forget(id: string) {
    clearTimeout(timers.get(id));
    timers.delete(id);
    state.forget(id);
  }

  function end(id: string): boolean {
    const frame = state.takeFrame(id);
    const ending = frame && endOf([id], frame);
    if (ending && run([{ undo: ending.undo }]) === null) {
      state.returnFrame(id);
      return false;
    }
    ending?.handOn();
    forget(id);
    return true;
  }

  /** `handOn`, once the rest is undone: later sequences put back what they still hold. */
  function endOf(ids: readonly string[], frame: LayoutSnapshot) {
    const later = state.firedAfter(ids);
    const fires = later.map((fire) => ({
      sequences: fire.ids.flatMap((id) => sequence(id) ?? []),
      frame: fire.frame,
    }));
    const { undo, frames } = endUnder(store.read(), frame, fires);
    const handOn = () => {
      for (const [index, fire] of later.entries()) {
        const next = frames[index];
        if (!next || next === fire.frame) continue;
        state.changeFrame({ ids: fire.ids, frame: next });
        for (const [camera, { ids: taken }] of cameraFires) {
          if (taken.some((id) => fire.ids.includes(id))) cameraFires.set(camera, { ids: taken, frame: next });
        }
      }
    };
    return { undo, handOn };
  }

  function handOver(id: string, nextId: string): boolean {
    const frames = run([{ release: sequence(id)?.commands ?? [] }, { ids: [nextId] }]);
    if (!frames) return false;
    forget(id);
    record([nextId], frames[1], true);
    return true;
  }

  /** Those that are on since before this window was opened or loaded anew. */
  function firedBefore(sequenceIds: readonly string[]) {
    const ids = sequenceIds.filter((id) => state.readFrame(id));
    const known = ids.flatMap((id) => state.readFrame(id) ?? []);
    return known.length > 0 ? { ids, frame: known.reduce(joinFrames) } : undefined;
  }

  /** Overlays of `keepUp` are not switched off by them. */
  function fireSequences(ids: readonly string[], keepUp?: ReadonlySet<string>): boolean {
    // Those that are on already still end as they began.
    const known = ids.flatMap((id) => state.readFrame(id) ?? []);
    const before = known.length > 0 ? known.reduce(joinFrames) : null;
    const frames = run([{ ids, before }], keepUp);
    record(ids, frames?.[0], true);
    return frames !== null;
  }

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
      const leftFire = left === null ? undefined : (cameraFires.get(left) ?? firedBefore(leftIds));
      if (left !== null) cameraFires.delete(left);
      const undone = undoLeft ? leftFire : undefined;
      const ending = undone && endOf(undone.ids, undone.frame);
      const undo = ending ? [{ undo: ending.undo }] : [];
      const leave = leaveIds.length > 0 ? [{ ids: leaveIds }] : [];
      const enter =
        enterIds.length > 0 ? [{ ids: enterIds, before: cameraFires.get(entered)?.frame ?? null }] : [];
      const frames = run([...undo, ...leave, ...enter]);
      if (!frames) {
        // The service can't be reached: what is still on air can be ended the next time.
        if (left !== null && undone) cameraFires.set(left, undone);
        return false;
      }
      ending?.handOn();
      for (const id of undone?.ids ?? []) forget(id);
      if (leave.length > 0) record(leaveIds, frames[undo.length], false);
      const frame = enter.length > 0 ? frames.at(-1) : null;
      if (!frame) return true;
      record(enterIds, frame, false);
      cameraFires.set(entered, { ids: enterIds, frame });
      return true;
    },
  };
}
