// What is being edited, for whoever leads away from it.

export interface OpenWork {
  /** False: it could not be saved. */
  readonly save: () => Promise<boolean>;
  readonly isAtRisk: () => boolean;
  /** Keeps a copy on this machine, since the page goes away. False when it could not. */
  readonly keep?: () => boolean;
}

const open = new Set<OpenWork>();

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

export function isWorkAtRisk(): boolean {
  return [...open].some((work) => work.isAtRisk());
}

/** Before the page goes away. False when something would be lost with it. */
export function keepOpenWork(): boolean {
  return [...open]
    .filter((work) => work.isAtRisk())
    .reduce((kept, { keep }) => (keep?.() ?? false) && kept, true);
}
