// Which figure of a car a text tells, where others tell the same one.
import type { SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import { towerFamily } from '#common/domain/themes/lookup.ts';
import { wholeField } from './facts.ts';
import type { ShownFact } from './shownFacts.ts';

export type FigureOf = (fact: ShownFact) => string | undefined;

/** Columns of the live timing that have another name than the live value. */
const columns: Readonly<Record<string, string | undefined>> = {
  ...{ pos: 'place', clpos: 'classPlace', driver: 'name', laps: 'lap', int: 'interval', pit: 'stops' },
  ...{ sincePit: 'lapsSincePit', inc: 'incidents', s1: 'sector1', s2: 'sector2', s3: 'sector3' },
};
const labels: Readonly<Record<string, string | undefined>> = {
  ...{ last: 'last', 'last lap': 'last', best: 'best', 'best lap': 'best', stops: 'stops' },
  ...{ 'pit stops': 'stops', overall: 'place', position: 'place', 'in class': 'classPlace' },
  ...{ 'gap to the leader': 'gap', 'interval in class': 'interval' },
};

export function figureOf(
  session: Pick<SessionPayload, 'sessionKind' | 'driverChanges'>,
  cars: readonly StandingsCar[],
  themeId: string,
): FigureOf {
  const hasClasses = cars.some(({ classId }) => classId !== cars[0]?.classId);
  // Beside a name stand the laps of that driver, in lists those of the car.
  const isShared = session.driverChanges.length > 0;
  const isRace = session.sessionKind === 'race';
  const told: FigureOf = ({ overlay, slot, label, text }) => {
    if (overlay === 'own graphic') return slot;
    if (overlay === 'live timing') return columns[slot] ?? slot;
    // They count places by points, or tell of the race before.
    if (overlay.startsWith('championship') || overlay === 'results' || overlay === 'podium') return undefined;
    if (slot === 'position') {
      if (wholeField.has(overlay)) return 'place';
      return overlay === 'leaderboard' && hasClasses ? undefined : 'classPlace';
    }
    if (slot === 'statValue') {
      const figure = labels[label?.toLowerCase() ?? ''];
      return isShared && (figure === 'last' || figure === 'best') ? `driver's ${figure}` : figure;
    }
    // In the pits a clock runs there.
    const isGap = (slot === 'gap' || slot === 'interval') && text.startsWith('+');
    if (overlay !== 'leaderboard' || !isRace || !isGap) return undefined;
    // One column for both, at first the interval in the whole field.
    if (towerFamily(themeId) === 'norvane') return hasClasses ? undefined : 'interval';
    return slot;
  };
  return (fact) => {
    const figure = told(fact);
    // Each class has a pole of its own, the whole field another one.
    return figure === 'gap' && hasClasses && !isRace ? undefined : figure;
  };
}
