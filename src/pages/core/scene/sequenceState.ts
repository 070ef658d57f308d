// Which sequences are on, and how to end them. The service keeps the list for all windows; until it has heard of a
// change, the window that made it knows better.
import type { ActiveSequence } from '#common/domain/live/payloads.ts';
import type { LayoutSnapshot } from '#common/domain/scene/layoutSnapshot.ts';
import { listeners } from '#common/lib/listeners.ts';
import type { OverlayHubClient } from '../live/hubClient.ts';
import { serviceNow } from '../live/serviceClock.ts';

export interface SequenceState {
  isOn(id: string): boolean;
  /** What `takeFrame` would give, of one that is on. */
  readFrame(id: string): LayoutSnapshot | null;
  /** How it was before the sequence; null when that is unknown or has been put back already. */
  takeFrame(id: string): LayoutSnapshot | null;
  /** It could not be put back after all. */
  returnFrame(id: string): void;
  /** What was fired after these and is still on, the oldest first. */
  firedAfter(ids: readonly string[]): readonly SequenceFrame[];
  /** They go back to another picture than before, and stay as long as they would. */
  changeFrame(fire: SequenceFrame): void;
  /** `holdMsOf`: how long one stays by itself; undefined: until it is ended. */
  remember(ids: readonly string[], frame: LayoutSnapshot, holdMsOf: (id: string) => number | undefined): void;
  forget(id: string): void;
  subscribe(onChange: () => void): () => void;
  /** `isOn`, as another function after every change. */
  test(): (id: string) => boolean;
}

export interface SequenceFrame {
  readonly ids: readonly string[];
  readonly frame: LayoutSnapshot;
}

/** One for all sequences of a fire: whichever of them ends first puts the picture back. */
interface KnownFrame {
  frame: LayoutSnapshot;
  spent: boolean;
}

const OWN_CHANGE_MS = 1500;

export function createSequenceState(
  client: Pick<OverlayHubClient, 'on' | 'setSequenceState'>,
): SequenceState {
  const changes = listeners<void>();
  let test = (id: string) => isOn(id);
  const frames = new Map<string, KnownFrame>();
  const marks = new Map<string, { on: boolean; until: number }>();
  /** Null until the service has ever sent a list. */
  let listed: ReadonlyMap<string, ActiveSequence> | null = null;

  client.on('session', ({ activeSequences }) => {
    if (!activeSequences && !listed) return;
    const next = new Map((activeSequences ?? []).map((one) => [one.id, one]));
    const old = listed;
    listed = next;
    const isSame =
      old?.size === next.size && [...next].every(([id, one]) => old.get(id)?.frame === one.frame);
    if (isSame) return;
    for (const [id, { frame }] of old ?? []) {
      const known = frames.get(id);
      const now = next.get(id)?.frame;
      if (!now) frames.delete(id);
      // Another window has ended what was on before it.
      else if (known && now !== frame) known.frame = now;
    }
    for (const [id, mark] of marks) if (mark.on === next.has(id)) marks.delete(id);
    changed();
  });

  function changed() {
    test = (id) => isOn(id);
    changes.emit();
  }

  function isOn(id: string): boolean {
    const mark = marks.get(id);
    if (mark && mark.until > Date.now()) return mark.on;
    marks.delete(id);
    return listed ? listed.has(id) : frames.has(id);
  }

  function mark(id: string, on: boolean) {
    marks.set(id, { on, until: Date.now() + OWN_CHANGE_MS });
    setTimeout(changed, OWN_CHANGE_MS);
  }

  function readFrame(id: string): LayoutSnapshot | null {
    const known = frames.get(id);
    if (!isOn(id) || known?.spent) return null;
    return known?.frame ?? listed?.get(id)?.frame ?? null;
  }

  return {
    isOn,
    readFrame,
    takeFrame(id) {
      const known = frames.get(id);
      if (!known) return listed?.get(id)?.frame ?? null;
      if (known.spent) return null;
      known.spent = true;
      return known.frame;
    },
    returnFrame(id) {
      const known = frames.get(id);
      if (known) known.spent = false;
    },
    firedAfter(ids) {
      const order = [...new Set([...(listed?.keys() ?? []), ...frames.keys()])];
      const first = order.findIndex((id) => ids.includes(id));
      const later = first < 0 ? [] : order.slice(first + 1).filter((id) => !ids.includes(id));
      const fires = new Map<LayoutSnapshot, string[]>();
      for (const id of later) {
        const frame = readFrame(id);
        if (frame) fires.set(frame, [...(fires.get(frame) ?? []), id]);
      }
      return [...fires].map(([frame, together]) => ({ ids: together, frame }));
    },
    changeFrame({ ids, frame }) {
      for (const id of ids) {
        const known = frames.get(id);
        if (known) known.frame = frame;
        else frames.set(id, { frame, spent: false });
        const endsAt = listed?.get(id)?.endsAt;
        client.setSequenceState(id, frame, endsAt && Math.max(1, endsAt - serviceNow()));
      }
    },
    remember(ids, frame, holdMsOf) {
      const known: KnownFrame = { frame, spent: false };
      for (const id of ids) {
        frames.set(id, known);
        mark(id, true);
        client.setSequenceState(id, frame, holdMsOf(id));
      }
      changed();
    },
    forget(id) {
      const isKnown = frames.delete(id) || listed?.has(id) || marks.get(id)?.on;
      mark(id, false);
      if (isKnown) client.setSequenceState(id, null);
      changed();
    },
    subscribe: changes.subscribe,
    test: () => test,
  };
}
