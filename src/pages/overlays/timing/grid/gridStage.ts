/** What a step of the show is about. Bookends are a title before the rows and a summary after them. */
export type GridStage = { kind: 'title' } | { kind: 'row'; row: number } | { kind: 'final' };

export function gridStageOf(stepIdx: number, rowCount: number, bookends: boolean): GridStage {
  if (!bookends) return { kind: 'row', row: Math.min(stepIdx, Math.max(rowCount - 1, 0)) };
  if (stepIdx === 0) return { kind: 'title' };
  return stepIdx <= rowCount ? { kind: 'row', row: stepIdx - 1 } : { kind: 'final' };
}
