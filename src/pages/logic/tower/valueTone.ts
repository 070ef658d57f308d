import type { PopoutStat } from '#common/domain/columns/surfaces.ts';

export type ValueTone = 'gain' | 'loss';

/** Whether a cell's text tells of places won or lost. Only on pit road do plain signs mean places. */
export function valueTone(text: string, isPitRoad = false): ValueTone | null {
  if (text.startsWith('▲') || (isPitRoad && text.startsWith('+'))) return 'gain';
  return text.startsWith('▼') || (isPitRoad && text.startsWith('-')) ? 'loss' : null;
}

export function popoutTone(text: string, stat: PopoutStat): ValueTone | null {
  return valueTone(text, stat === 'pitRoad');
}
