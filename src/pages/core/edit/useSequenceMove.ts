import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import type { LayoutBox } from '#common/domain/scene/layout.ts';
import type { SequenceFire, SequenceMove } from '#common/domain/scene/sequences.ts';

/** How the overlay is drawn on its way. */
export interface OverlayMove {
  readonly layout: LayoutBox;
  readonly transition: string;
  /** Absent = that of the layout. */
  readonly opacity?: number;
}

interface Phase {
  readonly afterMs: number;
  readonly move: OverlayMove | null;
}

/** Past the end of the movement, so that its last frame is drawn. */
const END_MS = 30;
/** At least one frame must show the old place, or nothing moves. */
const FRAME_MS = 20;

/**
 * Brings an overlay to the place that a sequence gives it: it slides there, or fades out and in. Null at rest. `fire` is
 * undefined while the page doesn't know the configuration yet: what was fired before it opened doesn't move anything.
 */
export function useSequenceMove(
  key: string,
  box: LayoutBox,
  fire: SequenceFire | null | undefined,
): OverlayMove | null {
  const [move, setMove] = useState<OverlayMove | null>(null);
  const timers = useRef<ReturnType<typeof setTimeout>[]>([]);
  const nonce = fire === undefined ? undefined : (fire?.nonce ?? 0);
  const drawn = useRef({ nonce, box });

  // Before the browser paints, so that the overlay isn't seen at its new place first.
  useLayoutEffect(() => {
    const before = drawn.current;
    drawn.current = { nonce, box };
    if (before.nonce === undefined || nonce === before.nonce) return;
    const step = fire?.moves.find((one) => one.key === key);
    for (const timer of timers.current) clearTimeout(timer);
    const phases = step ? movePhases(step, before.box, box) : [{ afterMs: 0, move: null }];
    setMove(phases[0]?.move ?? null);
    timers.current = phases.slice(1).map((phase) => setTimeout(() => setMove(phase.move), phase.afterMs));
  }, [key, box, nonce, fire]);
  useEffect(
    () => () => {
      for (const timer of timers.current) clearTimeout(timer);
    },
    [],
  );
  return move;
}

export function movePhases({ anim, speedMs }: SequenceMove, from: LayoutBox, to: LayoutBox): Phase[] {
  const end = { afterMs: speedMs + END_MS, move: null };
  if (anim === 'slide') {
    return [
      { afterMs: 0, move: { layout: from, transition: 'none' } },
      { afterMs: FRAME_MS, move: { layout: to, transition: `transform ${speedMs}ms ease` } },
      { ...end, afterMs: end.afterMs + FRAME_MS },
    ];
  }
  const halfMs = Math.max(1, Math.round(speedMs / 2));
  const transition = `opacity ${halfMs}ms ease`;
  return [
    { afterMs: 0, move: { layout: from, transition, opacity: 0 } },
    { afterMs: halfMs, move: { layout: to, transition } },
    end,
  ];
}
