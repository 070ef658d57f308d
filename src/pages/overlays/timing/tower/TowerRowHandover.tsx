// Replaces many rows at once: the old ones are wiped away, then the new ones are revealed, so that no two names ever lie
// on each other. It works on the drawn elements: the old rows are copies that no longer belong to the page's tree.
import { Component, createRef, Fragment, type ReactNode } from 'react';
import { cloneRowGhost } from './cloneRowGhost.ts';

const USUAL_MS = 440;
/** The rest is for the reveal. */
const WIPE_SHARE = 0.4;
/** From row to row. */
const STEP_MS = 12;

interface Props {
  /** Names the set of rows; when it changes they are handed over. */
  uid: string;
  /** Reduced motion: the rows change at once. */
  reduced: boolean;
  /** The whole change takes so long; 0 = at once. */
  ms?: number;
  /** So many rows at the top stay as they are. */
  from?: number;
  children: ReactNode;
}

interface State {
  lastUid: string;
  /** Counts the sets that have been put in place. */
  gen: number;
  /** Counts the sets that were wiped away. */
  outSeq: number;
}

interface OldRows {
  ghosts: HTMLElement[];
  /** Of the list, px. */
  height: number;
}

export class TowerRowHandover extends Component<Props, State> {
  override state: State = { lastUid: this.props.uid, gen: 0, outSeq: 0 };
  readonly #sentinel = createRef<HTMLElement>();
  #timer: ReturnType<typeof setTimeout> | undefined;
  #ghosts: HTMLElement[] = [];
  #holds: Animation[] = [];
  #isRevealing = false;
  #ms = USUAL_MS;

  static getDerivedStateFromProps({ uid, reduced, ms }: Props, state: State): Partial<State> | null {
    if (uid === state.lastUid) return null;
    return reduced || ms === 0
      ? { lastUid: uid, gen: state.gen + 1 }
      : { lastUid: uid, outSeq: state.outSeq + 1 };
  }

  /** The last moment at which the old rows stand as viewers see them. */
  override getSnapshotBeforeUpdate(_: Props, before: State): OldRows | null {
    const starts = this.state.outSeq !== before.outSeq && this.#timer === undefined;
    if (!starts) return null;
    return { ghosts: this.#rows().map((row) => cloneRowGhost(row)), height: this.#list?.offsetHeight ?? 0 };
  }

  override componentDidUpdate(_: Props, before: State, old: OldRows | null): void {
    if (old) this.#wipe(old);
    if (this.state.gen !== before.gen) this.#settle();
  }

  override componentWillUnmount(): void {
    clearTimeout(this.#timer);
    this.#clear();
  }

  get #list(): HTMLElement | null | undefined {
    return this.#sentinel.current?.parentElement;
  }

  #wipe({ ghosts, height }: OldRows): void {
    this.#ms = this.props.ms ?? USUAL_MS;
    const wipeMs = this.#ms * WIPE_SHARE;
    this.#ghosts = ghosts;
    this.#sentinel.current?.after(...ghosts);
    // The old rows keep their ground, also where fewer follow.
    if (this.#list) this.#list.style.height = `${height}px`;
    for (const ghost of ghosts) {
      ghost.animate(
        { clipPath: ['inset(0 0 0 0)', 'inset(0 100% 0 0)'] },
        { duration: wipeMs, easing: 'cubic-bezier(0.55, 0, 0.85, 0.35)', fill: 'forwards' },
      );
    }
    // Longer than the wipe, in case the page is late.
    this.#holds = this.#rows().map((row) =>
      row.animate({ visibility: ['hidden', 'hidden'] }, { duration: 4 * wipeMs }),
    );
    const startedAt = performance.now();
    this.#timer = setTimeout(() => {
      this.#timer = undefined;
      // On a busy computer the tower has stood empty long enough.
      this.#isRevealing = performance.now() - startedAt < this.#ms;
      this.setState(({ gen }) => ({ gen: gen + 1 }));
    }, wipeMs);
  }

  #settle(): void {
    this.#clear();
    if (!this.#isRevealing) return;
    this.#isRevealing = false;
    for (const [index, row] of this.#rows().entries()) {
      for (const animation of row.getAnimations()) {
        if (animation instanceof CSSAnimation && animation.animationName.startsWith('ovl-'))
          animation.finish();
      }
      row.animate(
        { clipPath: ['inset(0 0 100% 0)', 'inset(0 0 0% 0)'] },
        {
          duration: this.#ms * (1 - WIPE_SHARE),
          delay: index * STEP_MS,
          easing: 'cubic-bezier(0.22, 0.61, 0.36, 1)',
          fill: 'backwards',
        },
      );
    }
  }

  #clear(): void {
    for (const ghost of this.#ghosts) ghost.remove();
    for (const hold of this.#holds) hold.cancel();
    this.#list?.style.removeProperty('height');
    this.#ghosts = [];
    this.#holds = [];
  }

  /** The drawn rows that take part. */
  #rows(): HTMLElement[] {
    const rows: HTMLElement[] = [];
    let element = this.#sentinel.current?.previousElementSibling;
    for (; element; element = element.previousElementSibling) rows.unshift(element as HTMLElement);
    return rows.slice(this.props.from ?? 0);
  }

  override render(): ReactNode {
    return (
      <>
        <Fragment key={this.state.gen}>{this.props.children}</Fragment>
        <i ref={this.#sentinel} data-lb-handover="" aria-hidden="true" hidden />
      </>
    );
  }
}
