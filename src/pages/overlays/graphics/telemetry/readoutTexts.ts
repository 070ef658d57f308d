import type { CarFlag } from '#common/domain/enums.ts';
import { formatDelta } from '#common/lib/timeText.ts';
import { lapsDownText } from '#common/race/lapsDown.ts';
import { addTexts } from '../../../core/texts/translate.ts';
import { carInterval } from '../../../logic/race/gapText.ts';
import texts from './texts.en.json' with { type: 'json' };
import type { Readout } from './useReadout.ts';

addTexts(texts);

export function isBestLap(deltaSec: number): boolean {
  return deltaSec <= 0;
}

/** "+0.420", or the word for a best lap; empty while one of the laps is missing. */
export function lapDeltaText(deltaSec: number | null, bestWord: string): string {
  if (deltaSec === null) return '';
  return isBestLap(deltaSec) ? bestWord : formatDelta(deltaSec, 3);
}

/** The flag as it is drawn beside the car. */
export function flagMarker(flag: CarFlag | null | undefined): string | null {
  if (flag === 'dsq') return 'black';
  return flag && flag !== 'none' ? flag : null;
}

type Gaps = Pick<Readout, 'car' | 'gaps' | 'gapDecimals'>;

/** Behind the leader, in laps once it is that far; empty where nobody knows, and for a car that is out. */
export function leaderGapText({ car, gaps, gapDecimals }: Gaps, leaderWord: string): string {
  if (gaps.notRunning) return '';
  if (gaps.leads) return leaderWord;
  return lapsDownText(gaps.gapLapsDown) || carInterval(car, gaps.gapSec, gapDecimals);
}

/** The same behind the car ahead. */
export function intervalText({ car, gaps, gapDecimals }: Gaps): string {
  if (gaps.notRunning) return '';
  return lapsDownText(gaps.intLapsDown) || carInterval(car, gaps.intSec, gapDecimals);
}
