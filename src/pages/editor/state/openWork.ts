// What is being edited, for whoever leads away from it.

export interface OpenWork {
  /** False: it could not be saved. */
  readonly save: () => Promise<boolean>;
  readonly isAtRisk: () => boolean;
  /** Keeps a copy on this machine, since the page goes away. False when it could not. */
  readonly keep?: () => boolean;
}

/** In which the window asks whether to stay. */
export interface LeaveWords {
  readonly title: string;
  readonly message: string;
  /** What happens to the work: a copy of it is kept on this machine, or there was no room for one. */
  readonly detail: { readonly kept: string; readonly lost: string };
  readonly stay: string;
  readonly leave: string;
}

const open = new Set<OpenWork>();
let words: LeaveWords | null = null;

/** Answers the end of it. */
export function registerOpenWork(work: OpenWork): () => void {
  open.add(work);
  return () => void open.delete(work);
}

/** False when something stays unsaved. */
export async function saveOpenWork(): Promise<boolean> {
  const saved = await Promise.all([...open].map((work) => work.save()));
  return saved.every(Boolean);
}

function isWorkAtRisk(): boolean {
  return [...open].some((work) => work.isAtRisk());
}

/** Asks from now on before the page goes away with unsaved work, also when another page covers the editors. */
export function askBeforeLeaving(inWords: LeaveWords): void {
  if (!words) {
    addEventListener('beforeunload', holdPage);
    addEventListener('pagehide', keepAll);
  }
  words = inWords;
}

function holdPage(event: BeforeUnloadEvent): void {
  takeTyped();
  const isAtRisk = isWorkAtRisk();
  const detail = words?.detail[keepAll() ? 'kept' : 'lost'];
  // The window that holds the page asks with these words.
  Object.assign(window, { __qorLeavePrompt: isAtRisk ? { ...words, detail } : null });
  if (isAtRisk) event.preventDefault();
}

/** Fields hand on what is typed when they are left. Whoever stays goes on typing. */
function takeTyped(): void {
  const field = document.activeElement;
  if (!(field instanceof HTMLElement) || !field.matches('input, textarea, [contenteditable]')) return;
  field.blur();
  field.focus({ preventScroll: true });
}

/** False when something would be lost with the page. */
function keepAll(): boolean {
  const atRisk = [...open].filter((work) => work.isAtRisk());
  return atRisk.map(({ keep }) => keep?.() ?? false).every(Boolean);
}
