import type { Translate } from '#common/lib/translateType.ts';
import type { SessionEvent } from '#common/race/incidents/raceLists.ts';

export function eventText({ what }: Pick<SessionEvent, 'what'>, t: Translate): string {
  return t(what.key, what.vars);
}

/** Found by driver, car, kind and what happened. */
export function matchesEvent(event: SessionEvent, search: string, t: Translate): boolean {
  const query = search.trim().toLowerCase();
  const { driverName, carNumber, kind } = event;
  const words = [driverName, carNumber, t(`control.events.kind.${kind}`), eventText(event, t)];
  return words.join(' ').toLowerCase().includes(query);
}
