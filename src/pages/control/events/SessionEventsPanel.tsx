/*
 * Lists what was recorded in the race, in sections, and lets the user look at each event once more
 * in the replay. The list arrives with the live topic and is narrowed by the search text, read in
 * the language of the page. What is left feeds the count, the sections and the empty state.
 * Clearing changes nothing here directly: it is asked of the hub, and the rows go when the topic
 * brings another list.
 */
import type { SessionEvent } from '#common/race/incidents/raceLists.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { sendDirectorCommand } from '../../core/server/sendDirectorCommand.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Count } from '../../core/ui/Badge.tsx';
import { Button } from '../../core/ui/Button.tsx';
import { ConfirmButton } from '../../core/ui/ConfirmButton.tsx';
import { Empty } from '../../core/ui/Empty.tsx';
import { LogList } from '../../core/ui/LogRow.tsx';
import { Panel } from '../../core/ui/Panel.tsx';
import { SearchField } from '../../core/ui/SearchField.tsx';
import { useKeptState } from '../../core/ui/useKeptState.ts';
import { SessionSections } from '../incidents/SessionSections.tsx';
import { useEventReplayJump } from '../replay/useEventReplayJump.ts';
import { EventRow } from './EventRow.tsx';
import { matchesEvent } from './eventText.ts';
import { momentOf, useSessionEvents } from './sessionEvents.ts';
import './eventTexts.ts';
import './events.css';

/** What happened in the race, to look at once more. */
export function SessionEventsPanel() {
  const t = useTranslate();
  const events = useSessionEvents();
  const [search, setSearch] = useKeptState('session-events.search', '');
  // The whole list stays in use beside this one. With 8 events and a search that finds none, the
  // count reads 0 and the empty state speaks of no match, yet the button for clearing stays, as it
  // takes no notice of the search.
  const shown = events.filter((event) => matchesEvent(event, search, t));
  return (
    <Panel
      id="session-events"
      head={
        <div className="ui-bar">
          <span className="evt-rec" title={t('control.events.rec')} />
          <Count value={shown.length} />
          <SearchField wide label={t('control.events.filterAria')} value={search} onChange={setSearch} />
          {events.length > 0 && (
            <ConfirmButton
              size="s"
              icon="trash"
              label={t('control.events.clear')}
              onConfirm={() => getOverlayHubClient().clearRaceList('events')}
            />
          )}
        </div>
      }
    >
      {shown.length === 0 ? (
        <NoEvents hasEvents={events.length > 0} />
      ) : (
        <SessionSections id="session-events.sections" rows={shown}>
          {(rows, label) => (
            <LogList label={label} rows={rows} keyOf={({ id }) => id}>
              {(event) => <Row key={event.id} event={event} />}
            </LogList>
          )}
        </SessionSections>
      )}
    </Panel>
  );
}

function NoEvents({ hasEvents }: { hasEvents: boolean }) {
  const t = useTranslate();
  // Completes the text keys: "noMatch" leads to control.events.noMatchTitle and
  // control.events.noMatchSub. A further state needs both texts.
  const name = hasEvents ? 'noMatch' : 'empty';
  return (
    <Empty icon="timeline-event" fact={t(`control.events.${name}Title`)}>
      {t(`control.events.${name}Sub`)}
    </Empty>
  );
}

/** An event is noticed when it has happened. */
const LEAD_SEC = 5;

function Row({ event }: { event: SessionEvent }) {
  const t = useTranslate();
  const jump = useEventReplayJump();
  // One action for the row and its button. momentOf puts srcKind in the place of kind, so the jump
  // gets the kind of the source and not the one that the list shows.
  const show = () => jump({ ev: momentOf(event), rewindSec: LEAD_SEC });
  // The number is text: an empty one hides the camera button, while a car "0" keeps it.
  const { carNumber: car, carIdx: ci, driverName: driver } = event;
  return (
    <EventRow
      event={event}
      onOpen={show}
      tools={
        <>
          {car && (
            <Button
              kind="quiet"
              size="s"
              icon="target"
              label={t('control.events.cutCamera', { car, driver })}
              onClick={() => sendDirectorCommand('cam-number', { n: car, ci })}
            />
          )}
          <Button
            kind="quiet"
            size="s"
            icon="rotate-clockwise"
            label={t('control.events.jumpTitle')}
            onClick={show}
          />
        </>
      }
    />
  );
}
