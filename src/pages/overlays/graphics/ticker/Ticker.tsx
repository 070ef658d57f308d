/*
 * Runs the order of the cars along a strip as an endless crawl. useLatchedOrder supplies the
 * orders to draw and the live cars, and useCrawl takes its callbacks and sets the pace and the
 * number of repeats. Which cars run, and in what order, comes from the latched lists, while the
 * words of an entry are looked up among the live cars. The road theme changes the frame, the
 * columns and the logos.
 */
import './ticker.css';
import equal from 'fast-deep-equal';
import { motion } from 'motion/react';
import { type CSSProperties, Fragment, memo, useRef } from 'react';
import { lookupByCar } from '#common/document/lookupByCar.ts';
import { type TickerColumnKey, withTickerCore } from '#common/domain/columns/surfaces.ts';
import { downloadAddress } from '#common/domain/deployment.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { gapDecimals, lapTimeDecimals, towToDnfSeconds } from '#common/domain/scene/features.ts';
import { isDeletedLap } from '#common/race/laps.ts';
import { isNonRace, pitTimingLive } from '#common/race/raceStates.ts';
import { inGapDecimals } from '#common/race/relativeGap.ts';
import { fieldListedAs, rowGaps } from '#common/race/rowGaps.ts';
import { useNamesakes } from '../../../core/drivers/useNamesakes.ts';
import { useOverlayName } from '../../../core/drivers/useOverlayName.ts';
import { useSceneClass } from '../../../core/frame/useSceneClass.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { resolveMediaPath } from '../../../core/server/serverAddress.ts';
import { addTexts } from '../../../core/texts/translate.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { useOwnLaps } from '../../../logic/race/useOwnLaps.ts';
import { columnsOfSession } from '../../../logic/tower/columnsOfSession.ts';
import { BrandMark } from '../../kit/BrandMark.tsx';
import { useClassStyle } from '../../kit/classStyle.ts';
import { useEntrance } from '../../kit/entrance.ts';
import { LapFigure } from '../../kit/LastLap.tsx';
import { cutAfter } from '../../kit/lettersWide.ts';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { longestThatFits, nameForms } from '../../kit/nameForms.ts';
import { Picture } from '../../kit/Picture.tsx';
import texts from './texts.en.json' with { type: 'json' };
import { placeText, type TickerContext, type ValueColumn, valueText } from './tickerTexts.ts';
import { useCrawl } from './useCrawl.ts';
import { useLatchedOrder } from './useLatchedOrder.ts';

addTexts(texts);

/** The running order along the foot of the picture, all the time. */
export function Ticker() {
  useSceneClass();
  const t = useTranslate();
  const entrance = useEntrance('fromBelow');
  const isRoad = useOverlayThemeId('ticker') === 'road';
  const orders = useLatchedOrder();
  // Matches mode=results in the hash only as a whole parameter: a longer value such as
  // mode=results2 doesn't count. It changes the title and not the entries.
  const isOfResults = /[?&]mode=results(&|$)/.test(location.hash);
  return (
    <motion.section
      className="air-solid ticker"
      data-look={isRoad ? 'road' : undefined}
      data-slot="bar"
      {...entrance}
    >
      <header className="ticker-tag" data-slot={isRoad ? 'capsule' : 'header'}>
        <b className="air-say" data-slot="headerTitle">
          {t(isOfResults ? 'overlay.ticker.results' : 'overlay.ticker.standings')}
        </b>
      </header>
      <div className="ticker-track">{orders.shown.length > 0 && <Run {...orders} isRoad={isRoad} />}</div>
      {isRoad && (
        <div className="ticker-cap">
          <BrandMark />
        </div>
      )}
    </motion.section>
  );
}

type RunProps = ReturnType<typeof useLatchedOrder> & { isRoad: boolean };

/** Holds everything twice, so that its end is its beginning. A short field is repeated until it fills the strip. */
function Run({ shown, next, live, isRoad, onBegin, onLook, onPassed }: RunProps) {
  const run = useRef<HTMLDivElement>(null);
  // The crawl measures the run through the ref and needs to know how many cars one round holds. It
  // answers with the seconds for the animation and with how often the cars are repeated within a
  // copy.
  const { firstSec, rounds } = useCrawl(run, shown.length, { onBegin, onLook, onPassed });
  // Made from the live cars, so both copies show figures of the same moment even though their
  // orders may differ.
  const entryOf = useEntries(live, isRoad);
  const isPromoted = useSceneValue(({ qorPromo }) => qorPromo.takeover);
  // The id joins copy, round and car, because the same car stands in the run several times and
  // carIdx alone wouldn't tell its entries apart.
  return (
    <div ref={run} className="ticker-run" style={{ animationDuration: `${firstSec}s` }}>
      {[shown, next].map((cars, copy) => (
        <div key={copy} className="ticker-copy">
          {Array.from({ length: rounds }, (_, round) => (
            <Fragment key={round}>
              {cars.map((car) => (
                <Entry key={car.carIdx} {...entryOf(car)} id={`${copy} ${round} ${car.carIdx}`} />
              ))}
              {isPromoted && <Promo />}
            </Fragment>
          ))}
        </div>
      ))}
    </div>
  );
}

interface EntryCell {
  readonly column: TickerColumnKey;
  readonly text: string;
  /** A lap that was deleted. */
  readonly isStruck: boolean;
}

interface EntryProps {
  id: string;
  cells: readonly EntryCell[];
  classStyle: CSSProperties;
  logo: string | null;
}

/**
 * The cells are built anew on each render, so memo's usual shallow comparison would never find
 * them equal. Comparing by content leaves entries alone whose text hasn't changed.
 */
const Entry = memo(function Entry({ id, cells, classStyle, logo }: EntryProps) {
  return (
    <div className="ticker-entry" style={classStyle} data-entry={id} data-slot="row">
      <i className="ticker-swatch" />
      {cells.map((cell) => (
        <Cell key={cell.column} {...cell} />
      ))}
      {logo && <Picture sources={[logo]} className="ticker-logo" />}
    </div>
  );
}, equal);

function Cell({ column, text, isStruck }: EntryCell) {
  // Place, number and name have their own look; the other columns share one, and an empty text
  // there draws nothing.
  switch (column) {
    case 'pos':
      return (
        <b className="air-big ticker-place" data-slot="position">
          {text}
        </b>
      );
    case 'num':
      return <NumberPlate carNumber={text} />;
    case 'name':
      return (
        <span className="ticker-name" data-slot="driverName">
          {text}
        </span>
      );
    default:
      return (
        text && (
          <span className="air-num ticker-value" data-slot={column === 'gap' ? 'gap' : 'statCell'}>
            <LapFigure isDeleted={isStruck}>{text}</LapFigure>
          </span>
        )
      );
  }
}

/** A longer name would fill the line by itself. */
const MOST_LETTERS = 40;

/** What an entry says, all of it as it is now: a new driver's gap must not stand beside the former one's name. */
function useEntries(
  live: readonly StandingsCar[],
  isRoad: boolean,
): (car: StandingsCar) => Omit<EntryProps, 'id'> {
  const t = useTranslate();
  const nameOf = useOverlayName('ticker');
  const hasNamesake = useNamesakes();
  const withOwnLaps = useOwnLaps();
  const classStyle = useClassStyle();
  const columns = useSceneValue(({ ticker }) => ticker.columns);
  // Before the session is known, the empty object lets both defaults apply, so the code below can
  // rely on having a kind and a phase.
  const { kind = 'unknown', phase = 'unknown' } =
    useTopic('session', ({ sessionKind, racePhase }) => ({ kind: sessionKind, phase: racePhase }), equal) ??
    {};
  const teams = useTopic('session', ({ theme }) => theme?.teamTable, equal);
  // Gathers what the text functions need to know about session and scene, so that they can do
  // without hooks. The useSceneValue calls inside it are hooks and have to run unconditionally.
  const context: TickerContext = {
    t,
    isNonRace: isNonRace(kind),
    isQuali: kind === 'qualifying',
    preGreen: !pitTimingLive(kind, phase),
    gapDecimals: inGapDecimals(isNonRace(kind), useSceneValue(gapDecimals)),
    timeDecimals: useSceneValue(lapTimeDecimals),
    towToDnfSec: useSceneValue(towToDnfSeconds),
    isTerse: isRoad,
  };
  // The session's filter comes first: the road look then picks its two figures from columns that
  // apply, and doesn't waste one on a column that would be dropped.
  const told = columnsOfSession(columns, context.isNonRace);
  const shown = isRoad ? roadColumns(told) : withTickerCore(told);
  // Only a name that is still the driver's own is tried in shorter forms, with regard to
  // namesakes. A name that differs from it is kept as it is and merely cut after 40 letters.
  const shortened = (name: string, { driverName }: StandingsCar) =>
    cutAfter(
      MOST_LETTERS,
      name === driverName.trim() ? longestThatFits(nameForms(name, hasNamesake(name)), MOST_LETTERS) : name,
    );
  // One map for the whole run, because entryOf is called for each car in each round of both
  // copies.
  const byIdx = new Map(live.map((car) => [car.carIdx, car]));

  return (latched) => {
    // A car that has left the live standings stays in the latched order. It keeps its last known
    // data but gets place 0, so that it doesn't claim a place another car may now hold.
    const car = byIdx.get(latched.carIdx) ?? { ...latched, position: 0 };
    const driven = withOwnLaps(car);
    const place = placeText(driven, context);
    const textOf = (column: TickerColumnKey) => {
      // Only a place that begins with a digit gets the letter: "3" becomes "P3", while a word
      // stays as it is. The road look shows the bare figure.
      if (column === 'pos') return !isRoad && /^\d/.test(place) ? `P${place}` : place;
      if (column === 'num') return isRoad ? car.carNumber : `#${car.carNumber}`;
      if (column === 'name') return shortened(nameOf(car), car);
      return valueText(
        column,
        // What stands for a gap is the car's own.
        isLapTime(column) ? driven : car,
        rowGaps(car, live, fieldListedAs(context.isNonRace), context.isNonRace),
        context,
      );
    };
    // Logos belong to the road look only. isRoad is tested first, so the other look skips the
    // lookup.
    const logo = isRoad && lookupByCar(teams, car)?.logo;
    const cells = shown.map((column) => ({
      column,
      text: textOf(column),
      isStruck: isDeletedLap(column, driven),
    }));
    // A car without a lap has no figures yet: dashes would only make the line longer.
    const isUntold = (column: TickerColumnKey) =>
      context.isNonRace || context.preGreen || (isLapTime(column) && car.lapsCompleted === 0);
    // A dash is dropped where it only means that there is nothing to tell yet: outside races,
    // before the green, and for lap times of a car without a completed lap. In a running race the
    // dash of a gap stays.
    return {
      cells: cells.filter(({ column, text }) => text !== '—' || !isUntold(column)),
      classStyle: classStyle(car.classColor),
      logo: logo ? resolveMediaPath(logo) : null,
    };
  };
}

/** Who it is, and two figures at most. */
function roadColumns(columns: readonly TickerColumnKey[]): readonly TickerColumnKey[] {
  // The three that name the car come first whatever the setting says, so pos, name, gap, last,
  // best becomes pos, num, name, gap, last.
  return ['pos', 'num', 'name', ...columns.filter(isValue).slice(0, 2)];
}

/**
 * The type predicate lets filter and valueText see only columns that hold a figure. A new column
 * that isn't one has to be excluded here too.
 */
function isValue(column: TickerColumnKey): column is ValueColumn {
  return column !== 'pos' && column !== 'num' && column !== 'name';
}

const isLapTime = (column: TickerColumnKey) => column === 'last' || column === 'best';

/**
 * Stands once at the end of each round, after the cars. Without a download address only the line
 * of text is shown.
 */
function Promo() {
  const t = useTranslate();
  return (
    <div className="ticker-entry ticker-promo">
      <i className="ticker-dot" />
      <span>{t('overlay.promo.tagline')}</span>
      {downloadAddress && <b>{downloadAddress}</b>}
    </div>
  );
}
