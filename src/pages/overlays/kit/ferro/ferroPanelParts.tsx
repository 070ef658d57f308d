// What fills the lower third of this look.
import './ferro.css';
import { DriverName } from '../DriverName.tsx';

/** `subTone`: "signal" for what race control says, "live" for what happens now. */
export function FerroTitleBlock({
  title,
  sub,
  subTone,
}: {
  title: string;
  sub?: string;
  subTone?: 'signal' | 'live';
}) {
  return (
    <div className="ferro-title">
      <b className="air-say" data-slot="headerTitle">
        {title}
      </b>
      {sub && (
        <span data-tone={subTone} data-slot="subtitle">
          {sub}
        </span>
      )}
    </div>
  );
}

/** `room`: width of the name's place in px. */
export function FerroNameBlock({
  eyebrow,
  name,
  meta,
  room = 440,
}: {
  eyebrow: string;
  name: string;
  meta?: string;
  room?: number;
}) {
  return (
    <div className="ferro-name">
      <span className="air-note">{eyebrow}</span>
      <DriverName name={name} room={room} size={42} />
      {meta && <span className="air-note">{meta}</span>}
    </div>
  );
}

export function FerroStat({ label, value }: { label: string; value: string }) {
  return (
    <div className="ferro-stat">
      <span className="air-note" data-slot="statLabel">
        {label}
      </span>
      <b className="air-big" data-slot="statValue">
        {value}
      </b>
    </div>
  );
}

/** The word for the safety car, large. */
export function FerroScLabel({ label }: { label: string }) {
  return <b className="air-say ferro-sc">{label}</b>;
}

/** A flag on its pole, in the colour of the panel. */
export function FerroFlagGlyph() {
  return (
    <svg className="ferro-flag" width="66" height="52" viewBox="0 0 66 52" aria-hidden="true">
      <path className="ferro-flag-pole" d="M6 3v46" />
      <path className="ferro-flag-cloth" d="M10 5c9-5 17 4 26 1s17-4 26 0v27c-9-4-17-3-26 0s-17-6-26-1z" />
    </svg>
  );
}
