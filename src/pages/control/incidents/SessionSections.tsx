import type { ReactNode } from 'react';
import type { IncidentRow } from '#common/race/incidents/raceLists.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Count } from '../../core/ui/Badge.tsx';
import { useKeptState } from '../../core/ui/useKeptState.ts';
import { timelineSections } from './timelineViews.ts';
import '../../core/texts/incidents/incidentTexts.ts';
import './sessionSections.css';

interface SessionSectionsProps<R> {
  /** Under which what the operator has opened is kept. */
  id: string;
  rows: readonly R[];
  children: (rows: readonly R[], label: string) => ReactNode;
}

/** What happened in the event, session by session: times begin afresh with each. The newest one is open. */
export function SessionSections<R extends Pick<IncidentRow, 'sessionKey' | 'sessionKind'>>({
  id,
  rows,
  children,
}: SessionSectionsProps<R>) {
  const t = useTranslate();
  const sections = timelineSections(rows, (kind) => t(`control.incident.session.${kind}`));
  /** What the operator has opened or closed himself. */
  const [choices, setChoices] = useKeptState<Readonly<Record<string, boolean>>>(id, {});
  return sections.map(({ sessionKey, label, events }, index) => {
    const isOpen = sections.length === 1 || (choices[sessionKey] ?? index === 0);
    return (
      <section key={sessionKey} aria-label={label}>
        {sections.length > 1 && (
          <button
            type="button"
            className="session-head"
            aria-expanded={isOpen}
            onClick={() => setChoices({ ...choices, [sessionKey]: !isOpen })}
          >
            <i>{isOpen ? '▾' : '▸'}</i>
            <b>{label}</b> <Count value={events.length} />
          </button>
        )}
        {isOpen && children(events, label)}
      </section>
    );
  });
}
