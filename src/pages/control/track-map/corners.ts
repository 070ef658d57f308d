// What the operator does to the list of a track's corners.
import type { TrackCorner } from '#common/domain/tracks.ts';
import { clamp } from '#common/lib/clamp.ts';
import { readNumber, writeNumber } from '../../core/texts/numbers.ts';

/** A corner can't lie on the line of the next lap. */
const LAST_PCT = 0.9999;

export function inLapOrder(corners: readonly TrackCorner[]): TrackCorner[] {
  return corners.toSorted((a, b) => a.lapPct - b.lapPct);
}

/** Halfway between the last corner and the line. */
export function withNewCorner(corners: readonly TrackCorner[], name: string): TrackCorner[] {
  const lapPct = fourDecimals(((corners.at(-1)?.lapPct ?? 0) + 1) / 2);
  return inLapOrder([...corners, { lapPct: Math.min(lapPct, LAST_PCT), name, dx: 0, dy: 0 }]);
}

/** "12.35 %" of the lap as typed; null for what is no number. */
export function readLapPct(text: string, decimalComma: boolean): number | null {
  const percent = readNumber(text, decimalComma, '%');
  return percent === null ? null : fourDecimals(clamp(percent / 100, 0, LAST_PCT));
}

export function lapPctText(lapPct: number, decimalComma: boolean): string {
  return `${writeNumber(lapPct * 100, decimalComma, { most: 2 })} %`;
}

/** "3. Quarry", or the number alone. */
export function cornerLabel({ name }: TrackCorner, index: number): string {
  return name ? `${index + 1}. ${name}` : String(index + 1);
}

function fourDecimals(share: number): number {
  return Math.round(share * 10_000) / 10_000;
}
