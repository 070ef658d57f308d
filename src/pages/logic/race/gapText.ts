// The single texts of gap cells. Which of them a cell shows is decided in statusGapText.ts.
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { formatDelta } from '#common/lib/timeText.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { lapsDownText } from '#common/race/lapsDown.ts';

type Seconds = number | null | undefined;

/** "+1.2", "+1:15.3"; empty without an interval. */
export function formatInterval(sec: Seconds, decimals: number): string {
  return typeof sec === 'number' && Number.isFinite(sec) ? formatDelta(Math.max(0, sec), decimals) : '';
}

/** As an interval, with "—" for a missing one and a word of its own for the car in front. */
export function formatGap(sec: Seconds, position: number, decimals: number, leaderText = ''): string {
  return position === 1 ? leaderText : formatInterval(sec, decimals) || '—';
}

/** How far a car finished behind the leader; empty for him and before the finish. */
export function finishGapText(
  car: StandingsCar,
  leader: StandingsCar | null,
  decimals: number,
  lapsText = lapsDownText,
): string {
  const { finish } = car;
  if (!finish || car.carIdx === leader?.carIdx) return '';
  if (finish.status === 'retired') return '-';
  return (
    lapsText((finish.lapsDown ?? 0) - (leader?.finish?.lapsDown ?? 0)) ||
    formatInterval(finish.gapToWinnerSec, decimals)
  );
}

/** How far a car finished behind another one of the order; empty before the finish. */
export function finishStatusText(
  car: StandingsCar,
  reference: StandingsCar | null | undefined,
  decimals: number,
  lapsText = lapsDownText,
): string {
  const { finish } = car;
  if (!finish) return '';
  if (finish.status === 'retired') return '-';
  const { lapsDown } = finish;
  const referenceLapsDown = reference?.finish?.lapsDown ?? null;
  if (lapsDown !== null && referenceLapsDown !== null && lapsDown > referenceLapsDown) {
    return lapsText(lapsDown - referenceLapsDown);
  }
  // Behind a car of its own class, cars of others in between don't count.
  const isInClass = reference?.classId === car.classId;
  const atLine = (isInClass ? finish.classIntervalSec : null) ?? finish.intervalSec;
  // Until it is there, a car on the same lap has the gap that it had at the flag.
  const atFlag = isInClass ? car.classIntervalSec : car.intervalSec;
  const isSameLap = lapsDown !== null && lapsDown === referenceLapsDown;
  return formatInterval(atLine ?? (isSameLap ? atFlag : null), decimals) || lapsText(lapsDown);
}

/** "TOW", and once the car has been gone for long, or the others are home, "DNF". */
export function notRunningText(car: StandingsCar, t: Translate, towToDnfSec: number): string {
  if (car.finish?.status === 'retired') return t('overlay.dnf');
  return notRunningWord(car, { tow: t('overlay.tow'), dnf: t('overlay.dnf'), towToDnfSec });
}

export function notRunningWord(
  { outOfWorldSec = 0 }: Pick<StandingsCar, 'outOfWorldSec'>,
  { tow, dnf, towToDnfSec }: { tow: string; dnf: string; towToDnfSec: number },
): string {
  return outOfWorldSec >= towToDnfSec ? dnf : tow;
}

/** The distance on the road, whatever the laps: minus ahead of the followed car, plus behind it. */
export function trackGapText(
  rowPct: number,
  focusPct: number,
  focusLapSec: Seconds,
  decimals: number,
): string {
  if (rowPct < 0 || focusPct < 0 || !focusLapSec) return '';
  const laps = focusPct - rowPct;
  return formatDelta((laps - Math.round(laps)) * focusLapSec, decimals);
}
