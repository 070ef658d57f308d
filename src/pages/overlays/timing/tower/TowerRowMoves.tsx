// Lets rows glide to new places, come and go. It looks at the drawn rows before and after a change: their places are
// their own pixels, so the scales of the stage and the frame don't matter.
import { Component, createRef, type ReactNode } from 'react';
import { cloneRowGhost } from './cloneRowGhost.ts';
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

type Places = ReadonlyMap<string, { row: HTMLElement; top: number; shift: number }>;

const usualMotion = lbRowMotion(0);

export class TowerRowMoves extends Component<Props> {
  readonly #list = createRef<HTMLDivElement>();
  readonly #moving = new WeakMap<HTMLElement, Animation>();

  override getSnapshotBeforeUpdate(before: Props): Places | null {
    const { order, uid, reduced } = this.props;
    return reduced || uid !== before.uid || order === before.order ? null : this.#places();
  }

  override componentDidUpdate(_: Props, __: unknown, before: Places | null): void {
    if (!before) return;
    const { initial, animate, exit, transition } = this.props.motion ?? usualMotion;
    const { left, timing } = moveFrames(transition.layout);
    const fade = { duration: transition.duration * 1000, easing: 'ease-out' };
    const now = this.#places();
    // Two names never lie on each other: new rows wait until the old ones have nearly gone.
    const hasLeavers = [...before.keys()].some((key) => !now.has(key));
    const enter = { ...fade, delay: hasLeavers ? 0.8 * fade.duration : 0, fill: 'backwards' } as const;
    for (const [key, { row, top }] of now) {
      const old = before.get(key);
      if (!old) {
        this.#moving.set(row, row.animate([frameOf(initial), frameOf(animate)], enter));
        continue;
      }
      const way = old.top + old.shift - top;
      if (way === 0) continue;
      // Two moves of one row at a time would be left to the main thread.
      this.#moving.get(row)?.cancel();
      const frames = { transform: left.map((part) => `translateY(${part * way}px)`) };
      this.#moving.set(row, row.animate(frames, timing));
    }
    for (const [key, { row, top }] of before) {
      if (now.has(key)) continue;
      const ghost = cloneRowGhost(row, top);
      this.#list.current?.append(ghost);
      ghost.animate([frameOf(animate), frameOf(exit)], { ...fade, fill: 'forwards' }).onfinish = () =>
        ghost.remove();
    }
  }

  #places(): Places {
    const rows = this.#list.current?.querySelectorAll<HTMLElement>(':scope > [data-row]') ?? [];
    return new Map(
      [...rows].map((row) => [row.dataset.row ?? '', { row, top: row.offsetTop, shift: this.#shiftOf(row) }]),
    );
  }

  /** How far a row that is still gliding is from its place. */
  #shiftOf(row: HTMLElement): number {
    if (this.#moving.get(row)?.playState !== 'running') return 0;
    return new DOMMatrixReadOnly(getComputedStyle(row).transform).m42;
  }

  override render(): ReactNode {
    return (
      <div ref={this.#list} className="lb-rows">
        {this.props.children}
      </div>
    );
  }
}

function frameOf({ opacity, x = 0 }: RowMotion['initial']): Keyframe {
  return { opacity, transform: `translateX(${x}px)` };
}
