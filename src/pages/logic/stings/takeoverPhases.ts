/** Ms from the sting's start. The picture is covered whole from `coverA` to `coverB`. */
export interface TakeoverPhases {
  readonly enter: number;
  readonly cover: number;
  readonly exit: number;
  readonly coverA: number;
  readonly coverB: number;
}

/** No shorter way in or out can be seen. */
const MIN_MS = 80;

/** `holdMs` lengthens the cover alone: the way in and out keeps its pace. */
export function takeoverPhases(
  { durationMs, coverMs }: { readonly durationMs: number; readonly coverMs: number },
  holdMs = 0,
): TakeoverPhases {
  const enter = Math.max(MIN_MS, Math.round((durationMs - coverMs) / 2));
  const exit = Math.max(MIN_MS, durationMs - coverMs - enter);
  const cover = coverMs + holdMs;
  return { enter, cover, exit, coverA: enter, coverB: enter + cover };
}
