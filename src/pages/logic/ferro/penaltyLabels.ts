// The words of a penalty: what for, where, and what it costs.
import type { PenaltyRecord } from '#common/domain/live/raceRecords.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { addTexts } from '../../core/texts/translate.ts';
import texts from './texts.en.json' with { type: 'json' };

// Runs on import, so the texts are handed over before a caller can ask for one of the labels
// below.
addTexts(texts);

/**
 * An amount goes into the text just when `wholeAmount` finds it usable: a stop-and-go with 10
 * seconds takes the key with `n: 10`, one with null or 0 seconds takes the key without a number.
 * Seconds count for stop-and-go and time penalties, laps for lap penalties.
 */
export function ferroPenaltyLabel(
  { type, seconds, laps }: Pick<PenaltyRecord, 'type' | 'seconds' | 'laps'>,
  t: Translate,
): string {
  const sec = wholeAmount(seconds);
  const lapCount = wholeAmount(laps);
  switch (type) {
    case 'driveThrough':
      return t('overlay.penalty.ferro.type.driveThrough');
    case 'stopGo':
      return sec === null
        ? t('overlay.penalty.ferro.type.stopGo')
        : t('overlay.penalty.ferro.type.stopGoSec', { n: sec });
    case 'timePenalty':
      return sec === null
        ? t('overlay.penalty.ferro.type.time')
        : t('overlay.penalty.ferro.type.timeSec', { n: sec });
    case 'lapPenalty':
      return lapCount === null
        ? t('overlay.penalty.ferro.type.laps')
        : t('overlay.penalty.ferro.type.lapsN', { n: lapCount });
    case 'endOfLine':
      return t('overlay.penalty.ferro.type.endOfLine');
    case 'warning':
      return t('overlay.penalty.warning');
    case 'blackFlag':
      return t('overlay.penalty.blackFlag');
    case 'disqualified':
      return t('overlay.penalty.disqualified');
    // A type without a case of its own still gets words, so a card isn't left blank.
    default:
      return t('overlay.penalty.ferro.type.other');
  }
}

/**
 * Null, NaN, infinity, zero and negative amounts all come out as null, which callers read as "no
 * number to show"; 29.6 becomes 30.
 */
function wholeAmount(amount: number | null): number | null {
  return amount !== null && Number.isFinite(amount) && amount > 0 ? Math.round(amount) : null;
}

/**
 * A black flag is white here, like any other type that is neither a warning nor a
 * disqualification.
 */
export function penaltyTone({ type }: Pick<PenaltyRecord, 'type'>): 'yellow' | 'red' | 'white' {
  if (type === 'warning') return 'yellow';
  return type === 'disqualified' ? 'red' : 'white';
}

/** Reasons that the system gives itself; operators type others. */
const reasonKeys: Readonly<Record<string, string | undefined>> = {
  'incident points': 'overlay.penalty.ferro.reason.incidentPoints',
  'incident limit': 'overlay.penalty.ferro.reason.incidentLimit',
  'jump start': 'overlay.penalty.ferro.reason.jumpStart',
};

/** In the language of the viewers; empty without a reason. */
export function penaltyReasonLabel(reason: string | null | undefined, t: Translate): string {
  const text = reason?.trim() ?? '';
  // Case and runs of spaces are evened out for the lookup alone: " Jump  Start " finds 'jump
  // start', while a reason without a key is returned as it was typed, trimmed.
  const key = reasonKeys[text.toLowerCase().replace(/\s+/g, ' ')];
  return key ? t(key) : text;
}

/** In capitals. */
export const ferroReasonLabel = (reason: string | null | undefined, t: Translate) =>
  penaltyReasonLabel(reason, t).toUpperCase();

/** "T4", "turn 4" and "4" are turns; anything else is the name of a corner, in capitals. */
export function ferroLocationLabel(location: string | null | undefined, t: Translate): string {
  const text = location?.trim() ?? '';
  // Without a match `exec` gives null, and the empty array leaves `turn` undefined. "Turn 12"
  // gives "12"; "T4a" doesn't match because of its last letter and becomes "T4A".
  const [, turn] = /^(?:t|turn)?\s*(\d+)$/i.exec(text) ?? [];
  return turn ? t('overlay.penalty.ferro.turn', { n: turn }) : text.toUpperCase();
}
