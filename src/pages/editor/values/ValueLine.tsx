import type { CSSProperties, ReactNode } from 'react';
import type { Sample } from './samples.ts';
import './values.css';

interface Props {
  name: string;
  /** Whose it is, where lines of several stand together. */
  note?: string | undefined;
  /** What the value is now. It never moves, whatever comes before it. */
  sample: Sample;
  /** Badges and keys between the two. */
  children?: ReactNode;
}

/** What stands in the line of one live value; the line itself is a `ui-row`. */
export function ValueLine({ name, note, sample, children }: Props) {
  const { text, picture, colour } = sample;
  return (
    <>
      <span className="ui-row-text" title={name}>
        {name}
        {note && <small className="val-note">{note}</small>}
      </span>
      {children}
      {colour && <i className="ui-swatch" style={{ '--swatch': colour } as CSSProperties} />}
      {picture ? (
        <img className="val-picture" src={picture} alt={text} />
      ) : (
        <span className="val-sample">{text}</span>
      )}
    </>
  );
}
