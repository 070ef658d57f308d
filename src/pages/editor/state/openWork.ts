// What is being edited, for whoever leads away from it.

export interface OpenWork {
  /** False: it could not be saved. */
  readonly save: () => Promise<boolean>;
  readonly isAtRisk: () => boolean;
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
