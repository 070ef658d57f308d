// What fills the rows of a list.
import { isChampionshipList, isItemList } from '#common/domain/data/lists.ts';
import { type Fields, isRecord } from '#common/lib/isRecord.ts';
import { isWholeWithin } from '#common/lib/isWholeWithin.ts';
import { validateCustomList } from '../../data/customLists.ts';
import { validateCarSelector } from '../binding.ts';
import { isBoolean, isFilledText, isOneOf, isOptional } from '../checks.ts';
import type { DocContext } from '../context.ts';

const CLASS_NAME_LENGTH = 80;

/** The code of the first fault; `invalid` for a source of the wrong form. Counts what the list binds. */
export function validateListSource(list: unknown, context: DocContext, invalid: string): string | null {
  if (!isRecord(list) || typeof list.type !== 'string') return invalid;
  if (isItemList(list) || isChampionshipList(list)) return validateItemList(list);
  const { type, trigger, classId, n } = list;
  switch (type) {
    case 'customData': {
      const error = validateCustomList(list);
      if (error === null) context.counts.bindings++;
      return error;
    }
    case 'triggered':
      return typeof trigger === 'string' && context.triggers.snapshots.has(trigger)
        ? null
        : 'trigger_ref_unknown';
    case 'standingsAll':
    case 'pittedCars':
      return null;
    case 'standingsByClass':
      return Number.isFinite(classId) ? null : invalid;
    case 'topN':
    case 'focusedNeighbours':
      return isWholeWithin(n, 1) ? null : invalid;
    default:
      return invalid;
  }
}

export function validateTickerList(list: unknown, context: DocContext): string | null {
  const error = validateListSource(list, context, 'ticker_invalid');
  if (error !== null || !isRecord(list) || list.type !== 'triggered') return error;
  return context.triggers.carScoped.has(list.trigger as string) ? null : 'trigger_ref_not_car_scoped';
}

/** Lists of records, and of the championship. */
export function validateItemList(list: Fields): string | null {
  const { type, car, session, classId, stage, order } = list;
  const item = (isValid: boolean) => (isValid ? null : 'item_list_invalid');
  const isOrder = isOptional(order, (word) => isOneOf(word, ['confirmed', 'projected']));
  switch (type) {
    case 'carLaps':
      return listCarError(car) ?? item(isOptional(list.newestFirst, isBoolean));
    case 'carStints':
      return listCarError(car) ?? item(isOptional(list.includeCurrent, isBoolean));
    case 'teamDrivers':
    case 'recentForm':
      return listCarError(car);
    case 'schedule':
      return item(isOptional(list.onlyUpcoming, isBoolean));
    case 'sessionResults':
      return item(isSessionPick(session) && isOptional(classId, (id) => isWholeWithin(id, 0, 1_000_000_000)));
    case 'stageResults':
      return item(stage === 'latest' || isWholeWithin(stage, 1, 99));
    case 'penalties':
      return item(isOptional(list.includeCleared, isBoolean));
    case 'teamStandings':
      return item(isOrder);
    case 'championshipStandings': {
      const isValid =
        isOrder &&
        isOptional(list.carClass, (name) => isFilledText(name, CLASS_NAME_LENGTH)) &&
        isOptional(list.fromRank, (rank) => isWholeWithin(rank, 1, 999));
      return isValid ? null : 'championship_list_invalid';
    }
    default:
      return null;
  }
}

/** The list itself is what gives rows their car. */
function listCarError(car: unknown): string | null {
  return isRecord(car) && car.type === 'row' ? 'item_list_car_row' : validateCarSelector(car, false);
}

function isSessionPick(session: unknown): boolean {
  if (isOneOf(session, ['previous', 'qualify', 'practice', 'race'])) return true;
  return isRecord(session) && isWholeWithin(session.sessionNum, 0, 999);
}
