import type { Translate } from '#common/lib/translateType.ts';
import type { IncidentRow } from '#common/race/incidents/raceLists.ts';
import { penaltyWord } from '../incidents/penaltyWord.ts';

const rulings: ReadonlySet<string> = new Set(['penalty', 'meatball', 'dsq']);

/** What race control did in that session and stands by, in order; `rows`: the newest first. */
export function raceControlLines(rows: readonly IncidentRow[], sessionKey: string, t: Translate): string[] {
  const line = (lap: number, kind: string, row: Partial<IncidentRow>) => {
    const { carNumber, driverName } = row;
    const who = carNumber ? `, #${carNumber} ${driverName}` : '';
    const what = (kind === 'penalty' && penaltyWord(row, t)) || t(`control.incident.kind.${kind}`);
    // Before the first lap there is none to name.
    return lap > 0 ? t('control.report.raceControl.line', { lap, what: what + who }) : what + who;
  };
  return rows
    .filter((row) => row.sessionKey === sessionKey)
    .reverse()
    .flatMap((row) => {
      const { kind, lap, cautionLap = lap, causedCaution, likelyCause, isWithdrawn } = row;
      return [
        ...(rulings.has(kind) && !isWithdrawn ? [line(lap, kind, row)] : []),
        // A likely cause is a guess: nobody is blamed for it in print.
        ...(kind === 'caution' || causedCaution ? [line(cautionLap, 'caution', likelyCause ? {} : row)] : []),
      ];
    });
}
