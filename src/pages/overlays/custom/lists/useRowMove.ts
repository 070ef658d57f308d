import { type RefObject, useLayoutEffect, useRef } from 'react';
import { lbRowMotion, moveFrames } from '../../timing/tower/rowMotion.ts';
import type { ListPlace } from './listGrid.ts';

/** As the rows of the timing tower move. */
const { left: wayLeft, timing } = moveFrames(lbRowMotion(0).transition.layout);

interface Move {
  animation: Animation;
  /** From its new place to where it set off, px. */
  way: ListPlace;
}

/** Lets a row glide to its new place. The compositor plays it, so the page stays as idle as with still rows. */
export function useRowMove(node: RefObject<HTMLElement | null>, { left, top }: ListPlace, glides: boolean) {
  const before = useRef<ListPlace>({ left, top });
  const move = useRef<Move>(undefined);
  useLayoutEffect(() => {
    const old = before.current;
    before.current = { left, top };
    if (!glides || (old.left === left && old.top === top)) return;
    const rest = restOf(move.current);
    const way = { left: old.left + rest.left - left, top: old.top + rest.top - top };
    // Two moves of one row at a time would be left to the main thread.
    move.current?.animation.cancel();
    const transform = wayLeft.map((part) => `translate(${part * way.left}px, ${part * way.top}px)`);
    const animation = node.current?.animate({ transform }, timing);
    move.current = animation && { animation, way };
  }, [node, left, top, glides]);
}

/** How far a row that is still on its way is from its place. */
function restOf(move: Move | undefined): ListPlace {
  const progress = move?.animation.effect?.getComputedTiming().progress ?? 1;
  const left = wayLeft[Math.floor(progress * (wayLeft.length - 1))] ?? 0;
  return { left: left * (move?.way.left ?? 0), top: left * (move?.way.top ?? 0) };
}
