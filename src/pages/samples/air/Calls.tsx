import type { CSSProperties } from 'react';

const calls = [
  ['green', 'Green flag', 'Track is clear'],
  ['yellow', 'Gelb auf ganzer Strecke', 'Safety-Car-Phase'],
  ['red', 'Red flag', 'Race stopped'],
  ['white', 'White flag', 'Final lap'],
  ['checkered', 'Chequered flag', 'Finish'],
] as const;

/** Flags for all: a field of colour, a sign for each, and the words. */
export function Calls() {
  return (
    <div className="kit-calls">
      {calls.map(([flag, title, text]) => (
        <div key={flag} className="air-call" data-flag={flag}>
          <div style={{ '--len': title.length } as CSSProperties}>
            <b className="air-say">{title}</b>
            <p className="air-note">{text}</p>
          </div>
        </div>
      ))}
    </div>
  );
}
