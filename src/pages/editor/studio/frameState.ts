// Which panel of the studio is open, and what each was left with.
import type { PanelId } from '../state/panels.ts';

export interface FrameState {
  readonly open: PanelId | null;
  /** The handle brings it back. */
  readonly last: PanelId | null;
  readonly tabs: Readonly<Partial<Record<PanelId, string>>>;
}

export type FrameAction =
  /** Its key on the rail: a second press closes the panel. */
  | { readonly kind: 'rail'; readonly id: PanelId }
  | { readonly kind: 'open'; readonly id: PanelId; readonly tab?: string }
  | { readonly kind: 'collapse' }
  /** The handle. */
  | { readonly kind: 'toggle' }
  | { readonly kind: 'tab'; readonly id: PanelId; readonly tab: string };

export function frameStep(state: FrameState, action: FrameAction): FrameState {
  switch (action.kind) {
    case 'rail':
      return action.id === state.open
        ? { ...state, open: null }
        : { ...state, open: action.id, last: action.id };
    case 'open': {
      const { id, tab } = action;
      const tabs = tab === undefined ? state.tabs : { ...state.tabs, [id]: tab };
      return { open: id, last: id, tabs };
    }
    case 'collapse':
      return state.open === null ? state : { ...state, open: null };
    case 'toggle':
      return { ...state, open: state.open === null ? state.last : null };
    case 'tab':
      return { ...state, tabs: { ...state.tabs, [action.id]: action.tab } };
  }
}

/** From this width on of the whole studio, in px, a panel stands beside the canvas. Narrower, it lies over it. */
export const dockedFrom = 1100;

/** A panel closes when the window becomes so narrow that it would cover the canvas, not when it opens there. */
export function closesAt(before: number, width: number): boolean {
  return before >= dockedFrom && width < dockedFrom && width > 0;
}
