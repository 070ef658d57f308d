import type { Translate } from '#common/lib/translateType.ts';
import { isOrBringsCaution, isStandingRuling } from '#common/race/incidents/raceControlRows.ts';
import type { IncidentRow } from '#common/race/incidents/raceLists.ts';
import { penaltyWord } from '../incidents/penaltyWord.ts';

/** One for each decision, in order; `rows`: see `raceControlRows`. */
export function raceControlLines(rows: readonly IncidentRow[], t: Translate): string[] {
  const line = (lap: number, kind: string, row: Partial<IncidentRow>) => {
    const { carNumber, driverName } = row;
    const who = carNumber ? `, #${carNumber} ${driverName}` : '';
    const what = (kind === 'penalty' && penaltyWord(row, t)) || t(`control.incident.kind.${kind}`);
    // Before the first lap there is none to name.
    return lap > 0 ? t('control.report.raceControl.line', { lap, what: what + who }) : what + who;
  };
  return rows.toReversed().flatMap((row) => {
    const { kind, lap, cautionLap = lap, likelyCause } = row;
    return [
      ...(isStandingRuling(row) ? [line(lap, kind, row)] : []),
      // A likely cause is a guess: nobody is blamed for it in print.
      ...(isOrBringsCaution(row) ? [line(cautionLap, 'caution', likelyCause ? {} : row)] : []),
    ];
  });
}
