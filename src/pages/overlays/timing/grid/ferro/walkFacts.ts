/*
 * Turns the session into short translated texts for conditions, distance and start, and writes
 * gaps with a proper minus sign. What is unknown becomes null or an empty string on the way, so
 * that callers get plain strings.
 */
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { formatDelta } from '#common/lib/timeText.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { formatTemperature, wetnessKey } from '../../../../core/texts/units.ts';
import { raceLength } from '../../../../logic/race/lapDisplay.ts';

type FactSession = Pick<
  SessionPayload,
  | 'airTempC'
  | 'trackTempC'
  | 'trackWetness'
  | 'countdownBinding'
  | 'sessionKind'
  | 'racePhase'
  | 'sessionTimeRemainingSec'
  | 'sessionLapsScheduled'
  | 'sessionLapsTotal'
  | 'standingStart'
>;

export interface WalkFacts {
  /** Empty where nothing is known. */
  conditions: string;
  distance: string;
  start: string;
}

export function walkFacts(session: FactSession, imperial: boolean, t: Translate): WalkFacts {
  const temperature = (label: string, celsius: number | null) => {
    // Compared with null, not by truth: 0 degrees is a reading and must show.
    if (celsius === null) return null;
    const { value, unit } = formatTemperature(celsius, imperial);
    return `${label} ${value}${unit}`;
  };
  const wetness = wetnessKey(session.trackWetness);
  // Unknown parts are filtered out before the join, so no separator is left dangling.
  const conditions = [
    temperature(t('overlay.status.air'), session.airTempC),
    temperature(t('overlay.status.trk'), session.trackTempC),
    wetness && t(wetness),
  ];
  return {
    conditions: conditions.filter(Boolean).join(' · '),
    distance: distanceText(session, t),
    start: t(session.standingStart ? 'overlay.grid.ferro.standing' : 'overlay.grid.ferro.rolling'),
  };
}

function distanceText(session: FactSession, t: Translate): string {
  const { laps, sec } = raceLength(session);
  // Laps win over time. Null or 0 laps fall through to the seconds, rounded to minutes: 2700 s
  // gives 45. With neither the text is empty.
  if (laps) return t('overlay.grid.ferro.laps', { n: laps });
  return sec && sec > 0 ? t('overlay.grid.ferro.minutes', { n: Math.round(sec / 60) }) : '';
}

/** "+0.086", with a real minus sign. */
export function signedGap(sec: number): string {
  return formatDelta(sec, 3).replace('-', '\u2212');
}
