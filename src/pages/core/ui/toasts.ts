// Short answers to what the operator has just done.
import { listeners } from '#common/lib/listeners.ts';

export interface Toast {
  /** "Clip saved". */
  readonly text: string;
  /** It didn't work out. */
  readonly isWarning?: boolean;
  /** At most one button. */
  readonly action?: { readonly label: string; readonly onPress: () => void };
}
export interface ShownToast extends Toast {
  readonly id: number;
}

const shownAtMost = 3;

let shown: readonly ShownToast[] = [];
let nextId = 1;
const changes = listeners<void>();

export const onToasts = changes.subscribe;

export function currentToasts(): readonly ShownToast[] {
  return shown;
}

/** Shows it for four seconds at the lower right of the window. */
export function showToast(toast: Toast): void {
  set([...shown, { ...toast, id: nextId++ }].slice(-shownAtMost));
}

export function closeToast(id: number): void {
  set(shown.filter((toast) => toast.id !== id));
}

function set(next: readonly ShownToast[]): void {
  shown = next;
  changes.emit();
}
