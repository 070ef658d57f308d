// When a choice is tried out under the pointer or the keyboard. Whoever moves along a row of choices waits once only.

/** How long the pointer rests on a choice before it shows. */
export const HOVER_DELAY_MS = 150;
/** For so long after a preview the next choice shows at once. */
const WARM_MS = 400;

interface Choice<C> {
  readonly candidate: C;
  readonly label: string;
  readonly key: string;
}

export type HoverPreview<C> =
  | { readonly phase: 'idle'; readonly seq: number; readonly warmUntil: number }
  | ({ readonly phase: 'pending' | 'previewing'; readonly seq: number } & Choice<C>);

export type HoverEvent<C> =
  | ({ readonly type: 'hover'; readonly now: number } & Choice<C>)
  | ({ readonly type: 'focus' } & Choice<C>)
  /** The delay of that hover is over. */
  | { readonly type: 'timer'; readonly seq: number }
  | { readonly type: 'leave'; readonly now: number }
  | { readonly type: 'escape' | 'commit' | 'disable' };

export const noPreview: HoverPreview<never> = { phase: 'idle', seq: 0, warmUntil: 0 };

export function hoverPreviewStep<C>(state: HoverPreview<C>, event: HoverEvent<C>): HoverPreview<C> {
  switch (event.type) {
    case 'hover': {
      const { candidate, label, key, now } = event;
      const isWarm = state.phase === 'previewing' || (state.phase === 'idle' && now < state.warmUntil);
      return { phase: isWarm ? 'previewing' : 'pending', seq: state.seq + 1, candidate, label, key };
    }
    case 'focus': {
      const { candidate, label, key } = event;
      return { phase: 'previewing', seq: state.seq + 1, candidate, label, key };
    }
    case 'timer':
      return state.phase === 'pending' && state.seq === event.seq ? { ...state, phase: 'previewing' } : state;
    case 'leave':
      if (state.phase === 'idle') return state;
      return rest(state, state.phase === 'previewing' ? event.now + WARM_MS : 0);
    default:
      return state.phase === 'idle' && state.warmUntil === 0 ? state : rest(state, 0);
  }
}

const rest = ({ seq }: { readonly seq: number }, warmUntil: number) =>
  ({ phase: 'idle', seq, warmUntil }) as const;
