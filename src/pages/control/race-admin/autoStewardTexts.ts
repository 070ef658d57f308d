// What the crawl could say of a penalty or a ruling.
import type { PenaltyRecord } from '#common/domain/live/raceRecords.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { penaltyReasonLabel } from '../../logic/ferro/penaltyLabels.ts';
import type { AutoRaceControlLogEntry } from '../race-control/actionLog.ts';
import { actionText } from '../race-control/actionTexts.ts';
import { type AutoStewardPick, type AutoStewardStore, matchFiredActionPenalty } from './autoSteward.ts';
import './raceAdminTexts.ts';

/**
 * Words the penalty alone, without car or driver. The special cases come first: a stop-and-go with
 * 10 seconds takes the stopHold text with n = 10, while one with 0 or no seconds falls through to
 * the plain text of its type at the end. The same goes for a time penalty without seconds and a
 * lap penalty without laps.
 */
export function autoStewardPenaltyLabel(
  { type, seconds, laps }: Pick<PenaltyRecord, 'type' | 'seconds' | 'laps'>,
  t: Translate,
): string {
  if (type === 'stopGo' && seconds) return t('control.raceadmin.autostew.pen.stopHold', { n: seconds });
  if (type === 'timePenalty' && seconds) return t('control.raceadmin.autostew.pen.timeN', { n: seconds });
  if (type === 'lapPenalty' && laps === 1) return t('control.raceadmin.autostew.pen.lapOne');
  if (type === 'lapPenalty' && laps) return t('control.raceadmin.autostew.pen.lapsN', { n: laps });
  if (type === 'endOfLine') return t('control.raceadmin.autostew.kind.eol');
  return t(`control.raceadmin.autostew.pen.${type}`);
}

export interface PreparedAnnouncement {
  /** For viewers. */
  readonly text: string;
  /** For the operator: what it is about. */
  readonly reason: string;
}

const withCapital = (sentence: string) => sentence.charAt(0).toUpperCase() + sentence.slice(1);

export function prepareAnnouncement(
  pick: AutoStewardPick,
  store: AutoStewardStore,
  log: readonly AutoRaceControlLogEntry[],
  t: Translate,
  /** Cars carry other numbers on air than in the simulator. */
  withAirNumbers = <T>(told: T) => told,
): PreparedAnnouncement {
  // A fired action that matches a known penalty is told as that penalty, so both kinds of pick
  // share the wording below. Without a match the action's own text serves further down.
  const penalty =
    pick.from === 'penalty' ? pick.penalty : matchFiredActionPenalty(store, pick.item, log)?.penalty;
  if (penalty) {
    const { carNumber: car, driverName: driver, lap } = penalty;
    // The translated sentence brings its own full stop, so one at the end of the reason is cut:
    // "overtaking under yellow." must not end in two.
    const reason = penaltyReasonLabel(penalty.reason, t).replace(/\.$/, '');
    const values = { car, driver, penalty: autoStewardPenaltyLabel(penalty, t) };
    const about = t('control.raceadmin.autostew.about', values);
    // Only the viewers' text gets the number shown on air. The operator's reason is built from the
    // unchanged one.
    const told = { ...values, car: withAirNumbers(penalty).carNumber };
    return {
      text: reason
        ? t('control.raceadmin.autostew.textReason', { ...told, reason: withCapital(reason) })
        : t('control.raceadmin.autostew.text', told),
      reason: lap === null ? about : `${about}, ${t('control.raceadmin.autostew.lap', { n: lap })}`,
    };
  }
  const item = pick.from === 'arc' ? pick.item : ({} as AutoRaceControlLogEntry);
  const { kind, carNumber: car, driverName: driver = '' } = item;
  const about = actionText(item, t);
  // Without a car there is nobody to name, so viewers and operator read the same line.
  if (!car) return { text: about, reason: about };
  const text = t('control.raceadmin.autostew.text', {
    car: withAirNumbers({ ...item, carNumber: car }).carNumber,
    driver,
    penalty: t(`control.arc.kind.${kind}`),
  });
  return { text, reason: `#${car} ${driver}: ${about}` };
}
