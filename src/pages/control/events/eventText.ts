import { normalizeSearchText } from '#common/lib/searchText.ts';
import type { Translate } from '#common/lib/translateType.ts';
import type { SessionEvent } from '#common/race/incidents/raceLists.ts';

export function eventText({ what }: Pick<SessionEvent, 'what'>, t: Translate): string {
  return t(what.key, what.vars);
}

/** Found by driver, kind and what happened, with or without accents; by the car as "16" or, with nothing else, as "#16". */
export function matchesEvent(event: SessionEvent, search: string, t: Translate): boolean {
  const { driverName, carNumber, kind } = event;
  const words = [driverName, `#${carNumber}`, t(`control.events.kind.${kind}`), eventText(event, t)].join(
    ' ',
  );
  const car = /^#([\p{L}\p{N}]+)$/u.exec(search.trim());
  if (car) return new RegExp(`#${car[1]}(?![\\p{L}\\p{N}])`, 'iu').test(words);
  return normalizeSearchText(words).includes(normalizeSearchText(search));
}
