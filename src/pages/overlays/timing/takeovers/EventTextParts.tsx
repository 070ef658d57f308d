/*
 * Splits an event line at its separator and wraps the lead, the separators and the rest in spans
 * of their own.
 */
import { Fragment } from 'react';
import { EVENT_SEPARATOR } from './eventLine.ts';

/** The first part of an event's name stands out from the others. */
export function EventTextParts({ text }: { text: string }) {
  // Three parts give the first as lead and two in the tail; text without a separator is all lead.
  const [lead = '', ...tail] = text.split(EVENT_SEPARATOR);
  if (tail.length === 0) return <span className="bt-ev-part">{lead}</span>;
  return (
    <>
      <span className="bt-ev-part bt-ev-lead">{lead}</span>
      <span className="bt-ev-sep">{EVENT_SEPARATOR}</span>
      <span className="bt-ev-tail">
        {tail.map((part, index) => (
          <Fragment key={index}>
            {index > 0 && <span className="bt-ev-sep">{EVENT_SEPARATOR}</span>}
            {part}
          </Fragment>
        ))}
      </span>
    </>
  );
}
