import './ui.css';
import { type ComponentProps, type CSSProperties, type ReactNode, useEffect, useRef, useState } from 'react';
import { serviceNow } from '../live/serviceClock.ts';
import { useTranslate } from '../texts/useTranslate.ts';
import { Badge } from './Badge.tsx';
import { PersonName } from './PersonName.tsx';
import './uiTexts.ts';
import { useArrowKeys } from './useArrowKeys.ts';

interface LogRowProps extends Omit<ComponentProps<'li'>, 'children'> {
  /** "1:41:12". */
  time: string;
  /** "L 62". */
  lap?: string;
  carNumber?: string;
  name: string;
  /** The number of the car that it met. */
  other?: string;
  tag?: string;
  /** A serious one. */
  warn?: boolean;
  /** The second line. */
  what?: ReactNode;
  /** Small buttons. They show with the pointer or the keyboard, and always while the row waits. */
  tools?: ReactNode;
  /** "wait": for the operator; "run": at work; "air": viewers see it; "past": over; "sel": chosen. */
  state?: 'wait' | 'run' | 'air' | 'past' | 'sel';
  /** When it began to wait and when it acts by itself, by the service's clock in ms. */
  runsOut?: { readonly from: number; readonly to: number };
}

/** What happened, in two lines. Goes into a `LogList`. */
export function LogRow(props: LogRowProps) {
  const { time, lap, carNumber, name, other, tag, warn, what, tools, state, runsOut, ...rest } = props;
  return (
    <li {...rest} className={`ui-log ${state ?? ''} ${rest.className ?? ''}`}>
      <LogTime text={time} />
      <span className="ui-log-no">{carNumber && <CarNumber value={carNumber} />}</span>
      <span className="ui-log-name">
        {carNumber ? <PersonName name={name} /> : <span className="ui-cut">{name}</span>}
        {other && (
          <span className="ui-soft">
            ↔ <CarNumber value={other} />
          </span>
        )}
      </span>
      {tag && <Badge tone={warn ? 'warn' : 'plain'}>{tag}</Badge>}
      <span className="ui-log-lap">{lap}</span>
      <span className="ui-log-what ui-cut">{what}</span>
      {tools && <span className="ui-log-tools">{tools}</span>}
      {runsOut && <RunningLine key={runsOut.to} {...runsOut} />}
    </li>
  );
}

interface LogMarkProps {
  time: string;
  lap?: string;
  flag: 'caution' | 'checkered';
  children: ReactNode;
}

/** A caution or the end of a session, between the rows. */
export function LogMark({ time, lap, flag, children }: LogMarkProps) {
  return (
    <li className="ui-log mark">
      <LogTime text={time} />
      <i className={`ui-log-flag ${flag}`} />
      <b className="ui-cut">{children}</b>
      <span className="ui-log-lap">{lap}</span>
    </li>
  );
}

interface LogListProps<R> {
  label: string;
  rows: readonly R[];
  keyOf: (row: R) => string | number;
  /** Comes in although the pointer is over the list: it won't wait. */
  isUrgent?: (row: R) => boolean;
  /** The key of the row that was opened and shows this one below it. */
  partOf?: (row: R) => string | number | undefined;
  children: (row: R) => ReactNode;
}

/** While the pointer is over it, rows keep their places and new ones wait: a press must not hit another row. */
export function LogList<R>(props: LogListProps<R>) {
  const { label, rows, keyOf, partOf = () => undefined, children } = props;
  const [isHeld, hold] = useState(false);
  const places = useRef<readonly Place[]>([]);
  const list = useRef<HTMLUListElement>(null);
  const keys = useArrowKeys(list);
  const shown = isHeld ? inPlace(props, places.current) : rows;
  useEffect(() => {
    places.current = shown.map((row) => ({ key: keyOf(row), of: partOf(row) }));
  });
  return (
    <ul
      ref={list}
      aria-label={label}
      onPointerEnter={() => hold(true)}
      onPointerLeave={() => hold(false)}
      {...keys}
    >
      {shown.map(children)}
      {shown.length < rows.length && <Waiting count={rows.length - shown.length} />}
    </ul>
  );
}

/** Lies over the oldest rows in sight, where it moves none and takes no press. */
function Waiting({ count: n }: { count: number }) {
  const t = useTranslate();
  return (
    <li className="ui-log-waiting">
      <span>↑ {t('ui.log.waiting', { n })}</span>
    </li>
  );
}

interface Place {
  readonly key: string | number;
  readonly of: string | number | undefined;
}

/**
 * Urgent new rows stand below the urgent ones that are there. A row that was just opened shows its parts; those that join them
 * later wait, too.
 */
function inPlace<R>(
  { rows, keyOf, isUrgent = never, partOf = () => undefined }: LogListProps<R>,
  places: readonly Place[],
): readonly R[] {
  function placeOf(row: R): number {
    const own = places.findIndex(({ key }) => key === keyOf(row));
    const whole = partOf(row);
    if (own >= 0 || whole === undefined || places.some(({ of }) => of === whole)) return own;
    return places.findIndex(({ key }) => key === whole);
  }
  const kept = rows.filter((row) => placeOf(row) >= 0).sort((a, b) => placeOf(a) - placeOf(b));
  const news = rows.filter((row) => placeOf(row) < 0 && isUrgent(row));
  return kept.toSpliced(kept.findLastIndex(isUrgent) + 1, 0, ...news);
}

const never = () => false;

/** The hours give way in a narrow panel. */
function LogTime({ text }: { text: string }) {
  const hours = /^\d+:(?=\d+:)/.exec(text)?.[0] ?? '';
  return (
    <time>
      {hours && <span className="ui-log-hours">{hours}</span>}
      {text.slice(hours.length)}
    </time>
  );
}

function CarNumber({ value }: { value: string }) {
  return (
    <>
      <i className="ui-hash">#</i>
      {value}
    </>
  );
}

function RunningLine({ from, to }: { from: number; to: number }) {
  // Drawn again, it goes on where it is.
  const [elapsedMs] = useState(() => serviceNow() - from);
  const style = { '--for': `${to - from}ms`, '--since': `${-elapsedMs}ms` } as CSSProperties;
  return <i className="ui-log-line" style={style} />;
}
