// The status strip in its seven styles. They say the same, and leave out what isn't there.
import type { ReactNode } from 'react';
import type { StatusStrip } from '#common/domain/scene/statusStrip.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { metaOf, type StatusCells } from './statusCells.ts';

type Drawing = (props: { cells: StatusCells }) => ReactNode;

/**
 * Keyed by the style setting, so a new style doesn't compile until it has a drawing. FlagCell,
 * Clock and Notes draw nothing when they have nothing to say and can stand unguarded; Info can't,
 * so its callers ask infoOf first.
 */
export const statusStyles: Readonly<Record<StatusStrip['style'], Drawing>> = {
  // Sets session, split and track apart instead of joining them through metaOf. The wrapper goes
  // when both track and weather are missing.
  classic: ({ cells }) => (
    <div className="air-card air-solid air-cells status-strip" data-slot="strip">
      <FlagCell cells={cells} />
      {cells.session && <span data-slot="sessionName">{cells.session}</span>}
      {cells.split && <span>{cells.split}</span>}
      <Clock cells={cells} />
      {(cells.track || cells.weather.length > 0) && (
        <div className="status-rest">
          {cells.track && <span>{cells.track}</span>}
          {cells.weather.length > 0 && <Weather cells={cells} />}
        </div>
      )}
    </div>
  ),

  // An empty string sets data-few, undefined leaves the attribute out. It marks a head that has a
  // label but no time.
  tower: ({ cells }) => (
    <div className="air-card air-solid status-blocks" data-slot="strip">
      {hasHead(cells) && (
        <div className="status-tower" data-few={cells.timeMain === null ? '' : undefined}>
          <FlagCell cells={cells} />
          <Clock cells={cells} />
        </div>
      )}
      <Notes cells={cells} />
    </div>
  ),

  monument: ({ cells }) => (
    <div className="air-card air-solid status-blocks" data-slot="strip">
      <FlagCell cells={cells} />
      <Clock cells={cells} />
      <Notes cells={cells} />
    </div>
  ),

  bookends: ({ cells }) => {
    const hasInfo = infoOf(cells);
    // The label's plate is the 1. With a time and info the sum is 3 and data-few stays off; a
    // label and info without a time make 2 and set it.
    const plates = 1 + Number(cells.timeMain !== null) + Number(hasInfo);
    return (
      <div className="status-plates" data-few={plates < 3 ? '' : undefined} data-slot="strip">
        <FlagCell cells={cells} />
        <Clock cells={cells} />
        {hasInfo && <Info cells={cells} />}
      </div>
    );
  },

  // The time leads, with the label and the info line stacked beside it.
  tag: ({ cells }) => (
    <div className="air-card air-solid status-blocks" data-slot="strip">
      <i className="status-bar" />
      <Clock cells={cells} />
      <div className="status-lines">
        <FlagCell cells={cells} />
        {infoOf(cells) && <Info cells={cells} />}
      </div>
    </div>
  ),

  // The guard keeps an empty box from standing where the tower beside it tells both session and
  // time.
  ticket: ({ cells }) => (
    <div className="air-solid status-ticket" data-slot="strip">
      {hasHead(cells) && (
        <div>
          <FlagCell cells={cells} />
          <Clock cells={cells} />
        </div>
      )}
      {infoOf(cells) && <Info cells={cells} />}
    </div>
  ),

  // A pathLength of 1 makes dashes count as shares of the ring, whatever its drawn size: a dash of
  // 0.25 covers a quarter.
  dial: ({ cells }) => (
    <div className="status-plates" data-slot="strip">
      {hasHead(cells) && (
        <div className="air-solid status-dial">
          <svg aria-hidden="true">
            <rect className="status-ring" />
            <rect className="status-ring is-left" pathLength={1} />
          </svg>
          <FlagCell cells={cells} />
          <Clock cells={cells} />
        </div>
      )}
      {infoOf(cells) && <Info cells={cells} />}
    </div>
  ),
};

function FlagCell({ cells }: { cells: StatusCells }) {
  // The label is empty beside a tower that already names the session while no flag is out. Without
  // this the marker would stand alone.
  if (!cells.label) return null;
  return (
    <span className="air-say status-flag" data-slot="flagBar">
      <i />
      {cells.label}
    </span>
  );
}

/** Figures are large, words are not. */
function Clock({ cells: { timeMain, timeSub } }: { cells: StatusCells }) {
  // The hook has to run before the early return, as React needs the same hooks on each render.
  const t = useTranslate();
  if (timeMain === null) return null;
  // The cells hold finished text, not keys, so the sub line can only be recognised by its
  // translation.
  const isLap = timeSub === t('overlay.progress.lapShort');
  // A colon tells time from laps, as in cellsBesideTower: "12:34" becomes a clock, "9/16" a lap
  // value. A text without any digit gets the style for words.
  const isClock = timeMain.includes(':');
  const isWords = !/\d/.test(timeMain);
  return (
    <span className="status-time" data-lap={isLap ? '' : undefined}>
      <b className={isWords ? 'air-say' : 'air-big'} data-slot={isClock ? 'clock' : 'lapValue'}>
        {timeMain}
      </b>
      {timeSub && <small data-slot="lapTotal">{timeSub}</small>}
    </span>
  );
}

function Weather({ cells }: { cells: StatusCells }) {
  // The state of the track has no label, so 'state' is its key. The dot goes before a cell, never
  // after, so a single cell has none.
  return (
    <span className="status-weather">
      {cells.weather.map(({ label, value, isWet }, index) => (
        <span key={label ?? 'state'} data-slot="statCell">
          {index > 0 && ' · '}
          {label && <span data-slot="statLabel">{label} </span>}
          <span className={isWet ? 'is-wet' : undefined} data-slot="statValue">
            {value}
          </span>
        </span>
      ))}
    </span>
  );
}

/** Weather over the rest, each on a line of its own. */
function Notes({ cells }: { cells: StatusCells }) {
  const meta = metaOf(cells).join(' · ');
  // Checked here, so tower and monument can place Notes without asking.
  if (!infoOf(cells)) return null;
  return (
    <div className="status-lines">
      {cells.weather.length > 0 && <Weather cells={cells} />}
      {meta && <span data-slot="sessionName">{meta}</span>}
    </div>
  );
}

/** All of it on one line. */
function Info({ cells }: { cells: StatusCells }) {
  const meta = metaOf(cells).join(' · ');
  // Draws its box even when empty. The dot needs text on both sides, so weather alone or names
  // alone have none.
  return (
    <span className="air-solid status-info">
      {cells.weather.length > 0 && <Weather cells={cells} />}
      {cells.weather.length > 0 && meta && <span className="status-dot"> · </span>}
      {meta && <span data-slot="sessionName">{meta}</span>}
    </span>
  );
}

/**
 * The two are empty in different ways: a label is '', a time is null. This has to match when
 * FlagCell and Clock return null, or an empty head is drawn.
 */
function hasHead({ label, timeMain }: StatusCells): boolean {
  return label !== '' || timeMain !== null;
}

/**
 * Looks at the same two sources that Notes and Info print, so a new kind of text there belongs in
 * this test too.
 */
function infoOf(cells: StatusCells): boolean {
  return cells.weather.length > 0 || metaOf(cells).length > 0;
}
