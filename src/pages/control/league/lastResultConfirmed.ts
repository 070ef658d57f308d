// The same result stands in the race's report and in the championship: confirmed in one, it is so in the other.
const EVENT = 'qor:lastResultConfirmed';

export interface LastResultConfirmed {
  readonly championshipId: string;
  readonly resultSetId: string;
  /** Wall clock, milliseconds. */
  readonly at: number;
}

export function announceLastResult(confirmed: LastResultConfirmed): void {
  window.dispatchEvent(new CustomEvent(EVENT, { detail: confirmed }));
}

export function onLastResultConfirmed(listener: (confirmed: LastResultConfirmed) => void): () => void {
  const hear = (event: Event) => listener((event as CustomEvent<LastResultConfirmed>).detail);
  window.addEventListener(EVENT, hear);
  return () => window.removeEventListener(EVENT, hear);
}
