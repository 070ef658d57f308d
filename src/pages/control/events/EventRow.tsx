/*
 * Shows one recorded event as a row of the log, with its time, lap, car and what happened. Whether
 * its session is the one in the simulator's replay decides the rest: an event from elsewhere is
 * marked as past, and without a replay the row has neither tools nor a double click.
 */
import type { ReactNode } from 'react';
import { clockText } from '#common/lib/timeText.ts';
import type { SessionEvent } from '#common/race/incidents/raceLists.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { LogRow } from '../../core/ui/LogRow.tsx';
import { isInThisReplay, useHasReplay, useSessionKey } from '../replay/useEventReplayJump.ts';
import { eventText } from './eventText.ts';

interface Props {
  event: SessionEvent;
  /** They are left out where the simulator has no replay of it, or none any more. */
  tools: ReactNode;
  /**
   * Reached by a double click, and only while the event can be shown.
   */
  onOpen: () => void;
}

export function EventRow({ event, tools, onOpen }: Props) {
  const t = useTranslate();
  // Takes the place of the name where an event has no driver, and isn't repeated beside it.
  const what = eventText(event, t);
  const isThere = isInThisReplay(event.sessionKey, useSessionKey());
  // The hook has to stand first: after `isThere &&` it would be skipped in some renders, which
  // React doesn't allow.
  const canShow = useHasReplay() && isThere;
  return (
    <LogRow
      className={`evt-${event.kind} severity-${event.severity}`}
      time={clockText(event.sessionTime)}
      lap={event.lap > 0 ? t('control.log.lap', { n: event.lap }) : undefined}
      carNumber={event.carNumber}
      name={event.driverName || what}
      what={event.driverName && what}
      title={isThere ? undefined : t('control.events.otherEvent')}
      state={isThere ? undefined : 'past'}
      tools={canShow && tools}
      onDoubleClick={canShow ? onOpen : undefined}
    />
  );
}
