// Which card stands in the dock under the pylon tower, and which one is just leaving it.
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { DockKind } from '#common/domain/scene/ovalPylon/cardAuto.ts';
import type { PylonDock } from '#common/domain/scene/ovalPylon/dock.ts';
import { useSessionReset } from '../../../core/live/sessionHooks.ts';
import type { TimerId } from '../../../core/timers/pausableTimers.ts';
import { usePausableTimers } from '../../../core/timers/usePausableTimers.ts';
import { shownDockKind } from '../../../logic/tower/pylonDockRules.ts';

/** Style sheets play the way out in this time. */
export const PYLON_DOCK_EXIT_MS = 300;

interface Options {
  dock: PylonDock;
  /** Reduced motion: cards go at once. */
  reduced: boolean;
  /** False until the settings have come, so that an old fire isn't taken for a new one. */
  ready?: boolean;
}

export function usePylonDock({
  dock,
  reduced,
  ready = true,
}: Options): { kind: DockKind; exiting: boolean } | null {
  const timers = usePausableTimers();
  const timer = useRef<TimerId>(undefined);
  const [fired, setFired] = useState<DockKind | null>(null);

  function fire(kind: DockKind | null) {
    // A card that isn't in the dock takes off none that is.
    if (kind !== null && !dock.items.includes(kind)) return;
    timers.clearTimeout(timer.current);
    setFired(kind);
    const holdSec = kind === null ? 0 : (dock.cards[kind]?.holdSec ?? dock.holdSec);
    // Without a hold it stays until something takes it off.
    if (holdSec > 0) timer.current = timers.setTimeout(() => setFired(null), holdSec * 1000);
  }

  const seen = useRef<{ nonce: number | null; held: DockKind | null }>(undefined);
  const nonce = dock.fire?.nonce ?? null;
  const see = useEffectEvent((now: { nonce: number | null; held: DockKind | null }) => {
    const before = seen.current;
    seen.current = now;
    if (!before) return;
    if (now.nonce !== before.nonce) fire(dock.fire?.kind ?? null);
    if (now.held !== before.held && now.held) fire(null);
  });
  useEffect(() => {
    if (ready) see({ nonce, held: dock.held });
  }, [ready, nonce, dock.held]);

  const hide = useEffectEvent(() => fire(null));
  const isFiredDocked = fired === null || dock.items.includes(fired);
  useEffect(() => {
    if (!isFiredDocked) hide();
  }, [isFiredDocked]);
  useSessionReset(() => fire(null));
  useEffect(() => () => timers.clearTimeout(timer.current), [timers]);

  const active = shownDockKind(fired, dock.held, dock);
  const leaving = useLeavingKind(active, reduced);
  if (active) return { kind: active, exiting: false };
  return leaving && { kind: leaving, exiting: true };
}

/** The card that was up until now, for the time of its exit. */
function useLeavingKind(active: DockKind | null, reduced: boolean): DockKind | null {
  const [last, setLast] = useState(active);
  if (active && active !== last) setLast(active);
  const isLeaving = !active && last !== null;
  useEffect(() => {
    if (!isLeaving) return;
    const end = setTimeout(() => setLast(null), PYLON_DOCK_EXIT_MS);
    return () => clearTimeout(end);
  }, [isLeaving]);
  return isLeaving && !reduced ? last : null;
}
