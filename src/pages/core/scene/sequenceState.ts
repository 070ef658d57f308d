// Which sequences are on, and how to end them. The service keeps the list for all windows; until it has heard of a
// change, the window that made it knows better.
import type { ActiveSequence } from '#common/domain/live/payloads.ts';
import type { LayoutSnapshot } from '#common/domain/scene/layoutSnapshot.ts';
import { listeners } from '#common/lib/listeners.ts';
import type { OverlayHubClient } from '../live/hubClient.ts';
import { serviceNow } from '../live/serviceClock.ts';
import type { Fire } from './sequencePile.ts';

export interface SequenceState {
  isOn(id: string): boolean;
  /** False while another window has fired it anew: it stays longer than this one knows. */
  isDue(id: string): boolean;
  /** All that are on, in the order in which they came up. */
  fires(): readonly Fire[];
  /** It has come up, as the last one. `holdMs`: how long it stays by itself; undefined: until it is ended. */
  remember(fire: Fire, holdMs: number | undefined): void;
  /** It goes back to another picture than before, and stays as long as it would. */
  changeFrame(fire: Fire): void;
  forget(id: string): void;
  subscribe(onChange: () => void): () => void;
  /** `isOn`, as another function after every change. */
  test(): (id: string) => boolean;
}

const OWN_CHANGE_MS = 1500;
/** The service hears of a sequence a little later than it begins. */
const LATE_MS = 1000;

export function createSequenceState(
  client: Pick<OverlayHubClient, 'on' | 'setSequenceState'>,
): SequenceState {
  const changes = listeners<void>();
  let test = (id: string) => isOn(id);
  const frames = new Map<string, LayoutSnapshot>();
  const marks = new Map<string, { on: boolean; until: number }>();
  /** Null until the service has ever sent a list. */
  let listed: Map<string, ActiveSequence> | null = null;

  client.on('session', ({ activeSequences }) => {
    if (!activeSequences && !listed) return;
    const next = new Map((activeSequences ?? []).map((one) => [one.id, one]));
    const old = listed;
    listed = next;
    const isSame =
      old?.size === next.size && [...next].every(([id, one]) => old.get(id)?.frame === one.frame);
    if (isSame) return;
    for (const [id, { frame }] of old ?? []) {
      const now = next.get(id)?.frame;
      if (!now) frames.delete(id);
      // Another window has ended what was on before it.
      else if (frames.has(id) && now !== frame) frames.set(id, now);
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

  return {
    isOn,
    isDue: (id) => (listed?.get(id)?.endsAt ?? 0) < serviceNow() + LATE_MS,
    fires() {
      const order = new Set([...(listed?.keys() ?? []), ...frames.keys()]);
      return [...order].flatMap((id) => {
        const frame = isOn(id) && (frames.get(id) ?? listed?.get(id)?.frame);
        return frame ? [{ id, frame }] : [];
      });
    },
    remember({ id, frame }, holdMs) {
      // One that is on already leaves its old place, also before the service has listed it.
      const wasListed = listed?.delete(id) ?? false;
      if (frames.delete(id) || wasListed) client.setSequenceState(id, null);
      frames.set(id, frame);
      mark(id, true);
      client.setSequenceState(id, frame, holdMs);
      changed();
    },
    changeFrame({ id, frame }) {
      frames.set(id, frame);
      const endsAt = listed?.get(id)?.endsAt;
      client.setSequenceState(id, frame, endsAt && Math.max(1, endsAt - serviceNow()));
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
