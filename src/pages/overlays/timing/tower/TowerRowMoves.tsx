// Lets rows glide to new places, come and go. It looks at the drawn rows before and after a change: their places are
// their own pixels, so the scales of the stage and the frame don't matter.
import { Component, createRef, type ReactNode } from 'react';
import { boxOf, cloneRowGhost, type RowBox } from './cloneRowGhost.ts';
import { lbRowMotion, moveFrames, type RowMotion } from './rowMotion.ts';

interface Props {
  /** The keys of the rows, top down, as they stand in `data-row`. */
  order: string;
  /** Names the set of rows; another set doesn't glide. */
  uid: string;
  reduced: boolean;
  motion?: RowMotion;
  children: ReactNode;
}

interface DrawnRow {
  row: HTMLElement;
  box: RowBox;
  /** How far it still is from its place, px. */
  shift: number;
  /** Less than 1 while it comes, or another row passes it. */
  opacity: number;
}

type Places = ReadonlyMap<string, DrawnRow>;

interface DrawnList {
  places: Places;
  /** Px. */
  height: number;
}

const usualMotion = lbRowMotion(0);

export class TowerRowMoves extends Component<Props> {
  readonly #list = createRef<HTMLDivElement>();
  readonly #moving = new WeakMap<HTMLElement, Animation>();
  #closing: Animation | undefined;

  override getSnapshotBeforeUpdate(before: Props): DrawnList | null {
    const { order, uid, reduced } = this.props;
    if (reduced || uid !== before.uid || order === before.order) return null;
    return { places: this.#places(), height: this.#list.current?.offsetHeight ?? 0 };
  }

  override componentDidUpdate({ uid }: Props, __: unknown, drawn: DrawnList | null): void {
    if (drawn || uid !== this.props.uid) this.#closing?.cancel();
    if (!drawn) return;
    const before = new Map([...drawn.places].filter(([, row]) => !isUnseen(row)));
    const { initial, animate, exit, transition } = this.props.motion ?? usualMotion;
    const { left, passed, timing } = moveFrames(transition.layout);
    const fade = { duration: transition.duration * 1000, easing: 'ease-out' };
    const now = this.#places();
    // Two names never lie on each other: what leaves has nearly gone before the others close up, and new rows come last.
    const hasLeavers =
      [...before.keys()].some((key) => !now.has(key)) ||
      this.#list.current?.querySelector(':scope > .lb-ghost');
    const clearMs = 0.8 * fade.duration;
    const leaveMs = hasLeavers ? clearMs : 0;
    const glide = { ...timing, delay: leaveMs, fill: 'backwards' } as const;
    this.#closeUp(drawn.height, left, glide);
    const ways = waysOf(before, now);
    const hidden = hiddenOnTheWay([...ways.values()]);
    const makesRoom = [...ways.values()].some(({ from, to }) => from !== to);
    const enter = { ...fade, delay: makesRoom ? leaveMs + clearMs : leaveMs, fill: 'backwards' } as const;
    for (const [key, { row }] of now) {
      const way = ways.get(key);
      // Two moves of one row at a time would be left to the main thread.
      if (!way || way.isMoving) this.#moving.get(row)?.cancel();
      if (!way) {
        this.#moving.set(row, row.animate([frameOf(initial), frameOf(animate)], enter));
        continue;
      }
      const px = way.from - way.to;
      if (!way.isMoving) continue;
      const { opacity } = way;
      const frames: PropertyIndexedKeyframes = {
        transform: left.map((part) => `translateY(${part * px}px)`),
        ...(hidden.has(way)
          ? { opacity: [opacity, ...passed.slice(1)] }
          : opacity < 1 && { opacity: [opacity, 1, 1, 1] }),
      };
      this.#moving.set(row, row.animate(frames, glide));
    }
    for (const [key, { row, box, shift, opacity }] of before) {
      if (now.has(key)) continue;
      const ghost = cloneRowGhost(row, { ...box, top: box.top + shift });
      this.#list.current?.append(ghost);
      const asItWas = { ...frameOf(animate), opacity };
      ghost.animate([asItWas, frameOf(exit)], { ...fade, fill: 'forwards' }).onfinish = () => ghost.remove();
    }
  }

  /** Rows that are still on their way up, or fading, keep their ground. */
  #closeUp(from: number, left: readonly number[], timing: KeyframeAnimationOptions): void {
    const list = this.#list.current;
    const to = list?.offsetHeight ?? from;
    if (!list || to >= from) return;
    const height = left.map((part) => `${to + Math.max(0, part) * (from - to)}px`);
    this.#closing = list.animate({ height }, timing);
  }

  #places(): Places {
    const rows = this.#list.current?.querySelectorAll<HTMLElement>(':scope > [data-row]') ?? [];
    return new Map(
      [...rows].map((row) => [row.dataset.row ?? '', { row, box: boxOf(row), ...this.#moveOf(row) }]),
    );
  }

  #moveOf(row: HTMLElement): Pick<DrawnRow, 'shift' | 'opacity'> {
    if (this.#moving.get(row)?.playState !== 'running') return { shift: 0, opacity: 1 };
    const { transform, opacity } = getComputedStyle(row);
    return { shift: new DOMMatrixReadOnly(transform).m42, opacity: Number(opacity) };
  }

  override render(): ReactNode {
    return (
      <div ref={this.#list} className="lb-rows">
        {this.props.children}
      </div>
    );
  }
}

/** A new row that still waits for its room comes anew. */
const isUnseen = ({ shift, opacity }: DrawnRow) => shift === 0 && opacity === 0;

interface Way {
  /** Px from the top of the list. */
  readonly from: number;
  readonly to: number;
  readonly height: number;
  readonly opacity: number;
  readonly isMoving: boolean;
}

/** Of the rows that stay. */
function waysOf(before: Places, now: Places): ReadonlyMap<string, Way> {
  const ways = new Map<string, Way>();
  for (const [key, { box }] of now) {
    const old = before.get(key);
    if (!old) continue;
    const from = old.box.top + old.shift;
    const isMoving = from !== box.top || old.shift !== 0;
    ways.set(key, { from, to: box.top, height: box.height, opacity: old.opacity, isMoving });
  }
  return ways;
}

/** Letters fill about this part of a row's height. */
const LETTERS = 0.7;

/** Two rows cross, or lie on each other already because places change again during a change. */
function meet(way: Way, other: Way): boolean {
  const apart = other.from - way.from;
  return apart * (other.to - way.to) < 0 || Math.abs(apart) < LETTERS * Math.min(way.height, other.height);
}

/**
 * Of two rows that meet one is out of sight: the one that moves, if the other keeps its place; else the one that is so
 * already; else the one that meets more of them, so that a car from the foot of the tower doesn't blank out all others;
 * else the one that is passed.
 */
function hiddenOnTheWay(ways: readonly Way[]): ReadonlySet<Way> {
  const met = new Map(ways.map((way) => [way, ways.filter((other) => other !== way && meet(way, other))]));
  const hides = (way: Way, other: Way) => {
    if (way.isMoving !== other.isMoving) return way.isMoving;
    if (way.opacity !== other.opacity) return way.opacity < other.opacity;
    const more = (met.get(way)?.length ?? 0) - (met.get(other)?.length ?? 0);
    return more > 0 || (more === 0 && way.to > other.to);
  };
  return new Set(ways.filter((way) => met.get(way)?.some((other) => hides(way, other))));
}

function frameOf({ opacity, x = 0 }: RowMotion['initial']): Keyframe {
  return { opacity, transform: `translateX(${x}px)` };
}
