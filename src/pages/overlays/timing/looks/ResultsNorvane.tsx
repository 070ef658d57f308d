/*
 * Draws a full-screen result table that turns through the cars in pages. The view brings the cars
 * and the rules for places and gaps, while the scene settings decide how pages turn and which
 * parts are shown. The board works out once which columns exist and hands that to the heads and
 * the rows, which must agree on it. A row derives its place first, since the position, the arrow
 * and the gap all follow from it. The session topic adds the distance, the team colours and the
 * winner's time.
 */
import './resultsNorvane.css';
import equal from 'fast-deep-equal';
import { motion, type Transition } from 'motion/react';
import type { CSSProperties } from 'react';
import { isPlaced } from '#common/domain/enums.ts';
import type { SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import { pageCount } from '#common/lib/pages.ts';
import { fastestCar } from '#common/race/carTables.ts';
import { coDrivers } from '#common/race/driverNames.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useSceneMotion } from '../../../core/theme/useSceneMotion.ts';
import { winnerRaceTimeText } from '../../../logic/ferro/raceTimeText.ts';
import { raceDistanceOf, scheduledLapsTotal } from '../../../logic/race/lapDisplay.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { NvStopwatchIcon, NvTriangle } from '../../kit/norvane/NvIcons.tsx';
import { NvTopoRings } from '../../kit/norvane/NvTopoRings.tsx';
import { nvBackdropUrl, nvLogoUrl } from '../../kit/norvane/nvPictures.ts';
import { nvLapText, splitNvName } from '../../kit/norvane/nvText.ts';
import { norvaneSeriesText } from '../../kit/norvane/seriesText.ts';
import { teamColour } from '../../kit/norvane/teamColour.ts';
import { type HasPart, useCardParts } from '../../kit/norvane/useCardParts.ts';
import { useRoundTitle } from '../../kit/norvane/useRoundTitle.ts';
import { RestText } from '../../kit/RestText.tsx';
import type { ResultsLookProps, ResultsView } from '../results/contracts.ts';
import { useListPages } from '../results/useListPages.ts';
import { resultGapText, resultPlace, resultPositionText } from './resultCells.ts';

type Has = HasPart<'results'>;

/**
 * Also the cycle of --row, which starts again at 0 on a new page.
 */
const PAGE_ROWS = 10;

/** The result of the race over the whole picture, ten cars at a time. */
export function ResultsNorvane({ view }: ResultsLookProps) {
  const { manual, step, pageSec } = useSceneValue((config) => config.results, equal);
  const { cars } = view;
  const page = useListPages(pageCount(cars.length, PAGE_ROWS), { manual, step, pageSec });
  const hasPart = useCardParts('results');
  // Of an earlier session nobody knows where the cars started.
  const has: Has = (part) =>
    hasPart(part) && (part !== 'changes' || cars.some(({ startPosition }) => isPlaced(startPosition)));
  // One car with a team opens the column for the whole list; a name of blanks doesn't count.
  const hasTeams = view.showTeam && cars.some(({ team }) => team?.trim());
  // The order must match the heads and the cells of Row, or the cells slip into the wrong tracks.
  // Parts that are off leave false here, which is filtered out: without changes and teams the
  // tracks are 84px, 124px, the flexible one and 230px.
  const columns = [
    '84px',
    has('changes') && '92px',
    has('number') && '124px',
    'minmax(0, 1fr)',
    hasTeams && '400px',
    has('gap') && '230px',
  ];
  // A single provisional finish marks the whole result, though the note needs the footer to be on.
  const isProvisional = cars.some(({ finish }) => finish?.source === 'provisional');
  // Pages count from 0, so page 2 starts at index 20 and holds the cars up to index 29. Rows get
  // this index in the whole list, not the one on the page.
  const start = page * PAGE_ROWS;
  return (
    <motion.section
      className="nv-rs"
      style={{ '--tracks': columns.filter(Boolean).join(' ') } as Record<string, string>}
      data-slot="board"
      initial={{ opacity: 0 }}
      animate={{ opacity: 1 }}
      exit={{ opacity: 0 }}
      transition={useSceneMotion().transition<Transition>({ duration: 0.3 })}
    >
      <img className="nv-rs-ground" src={nvBackdropUrl()} alt="" draggable={false} />
      <svg
        className="nv-rs-ground"
        viewBox="0 0 1400 1000"
        preserveAspectRatio="xMidYMid slice"
        aria-hidden="true"
      >
        <NvTopoRings cx={820} cy={400} n={26} step={24} seed={0.9} sx={1.4} w={1.2} opacity={0.28} />
      </svg>
      <header data-slot="header">
        <div>
          {has('kicker') && <Kicker view={view} />}
          <h1 data-slot="headerTitle">
            Race <em>result</em>
          </h1>
        </div>
        {has('logo') && <img src={nvLogoUrl()} alt="Norvane" draggable={false} />}
      </header>
      <div className="nv-rs-heads" data-slot="columnHeader">
        <span>POS</span>
        {has('changes') && <span>+/−</span>}
        {has('number') && <span>CAR</span>}
        <span className="is-text">DRIVERS</span>
        {hasTeams && <span className="is-text">TEAM</span>}
        {has('gap') && <span className="is-value">GAP</span>}
      </div>
      <ol key={page} data-slot="rows">
        {cars.slice(start, start + PAGE_ROWS).map((car, row) => (
          <Row key={car.carIdx} car={car} index={start + row} view={view} has={has} hasTeams={hasTeams} />
        ))}
      </ol>
      {has('footer') && (
        <footer>
          {has('changes') && <span>+/− = places gained from the grid</span>}
          {isProvisional && <span className="is-value">Provisional · subject to stewards</span>}
        </footer>
      )}
    </motion.section>
  );
}

/**
 * Joins the series, the round and the distance with dots; an empty piece is dropped together with
 * its dot.
 */
function Kicker({ view: { live, cars, trackName } }: { view: ResultsView }) {
  const series = useSceneValue((config) => config.norvaneSeries);
  // selectLaps returns a new object at every call, hence the comparison by content.
  const session = useTopic('session', selectLaps, equal);
  const round = useRoundTitle(session?.trackId ?? 0, trackName);
  // The session topic tells of the current session, so for an earlier one the laps of the first
  // car in the list are taken. A result of 0 leaves the laps out.
  const laps = live ? (session?.laps ?? 0) : (cars[0]?.lapsCompleted ?? 0);
  const parts = [norvaneSeriesText(series), round, laps > 0 && `${laps} laps`].filter(Boolean);
  return <p>{parts.join(' · ')}</p>;
}

/** Overtime makes a race longer than it was to be. */
function selectLaps(session: SessionPayload) {
  // The completed distance wins when there is one; 0 or null falls through to the scheduled total.
  const { raceDistanceCompleted, lapsScheduled, lapsTotal } = raceDistanceOf(session);
  return {
    trackId: session.trackId,
    laps: raceDistanceCompleted || scheduledLapsTotal(lapsScheduled, lapsTotal),
  };
}

interface RowProps {
  car: StandingsCar;
  /** In the whole list, from 0. */
  index: number;
  view: ResultsView;
  has: Has;
  hasTeams: boolean;
}

/** For a surname with nothing beside it, and with the drivers who share the car and the tags, px. */
const NAME_PX = { alone: 420, shared: 380 } as const;

/**
 * Works out the place and the tags before drawing, because the room for the surname depends on
 * whether anything stands beside it.
 */
function Row({ car, index, view, has, hasTeams }: RowProps) {
  const teams = useTopic('session', ({ theme }) => theme?.teamTable);
  // True as soon as one car in the list is of another class than this one.
  const hasClasses = view.cars.some(({ classId }) => classId !== car.classId);
  // aheadOf turns the index in the list into the one to count from, and resultPlace adds 1: 0
  // becomes place 1. Null for a car that isn't classified or is lost as dnf or dsq; such a car
  // gets no arrow and no gap.
  const place = resultPlace(car, view.aheadOf(index), view);
  // Compares the objects themselves, so the rows must be drawn from the same car objects as
  // view.cars holds; a copy would lose the tag.
  const isFastest = has('fastestTag') && fastestCar(view.cars) === car;
  const isPole = has('poleTag') && car.startPosition === 1;
  // With the part switched off the list is empty, so the room and the tags need no check of their
  // own.
  const others = has('coDrivers') ? coDrivers(car) : [];
  const { first, last } = splitNvName(car.driverName);
  // The same condition opens the tags below. Change both together, or a surname is fitted to 420px
  // while tags stand beside it.
  const room = others.length > 0 || isPole || isFastest ? NAME_PX.shared : NAME_PX.alone;
  return (
    <li
      style={{ '--tc': teamColour(teams, car, hasClasses), '--row': index % PAGE_ROWS } as CSSProperties}
      data-place={place !== null && place <= 3 ? place : undefined}
      data-slot="row"
    >
      <b className="nv-rs-place" data-slot="position">
        {resultPositionText(car, place, view)}
      </b>
      {has('changes') && (
        <span className="nv-rs-change">
          <PlacesChangeArrow from={car.startPosition} to={place} />
        </span>
      )}
      {has('number') && (
        <span>
          <b className="nv-rs-number" data-slot="carNumber">
            {car.carNumber}
          </b>
        </span>
      )}
      <span className="nv-rs-who">
        <span>
          {first && <small>{first}</small>}
          <FittedText text={last} room={room} size={32} className="nv-rs-last" slot="driverName" />
        </span>
        {(others.length > 0 || isPole || isFastest) && (
          <span className="nv-rs-tags">
            {others.length > 0 && <RestText text={`& ${others.join(' & ')}`} size={19} />}
            {isPole && <b>POLE{car.bestQualLapTimeSec ? ` ${nvLapText(car.bestQualLapTimeSec)}` : ''}</b>}
            {isFastest && car.bestLapTimeSec && (
              <b data-tone="best">
                <NvStopwatchIcon /> FASTEST LAP {nvLapText(car.bestLapTimeSec)}
              </b>
            )}
          </span>
        )}
      </span>
      {hasTeams && (
        <span className="is-text">
          {car.team && <FittedText text={car.team} room={380} size={23} slot="teamName" />}
        </span>
      )}
      {has('gap') && (
        <b className="is-value" data-slot="gap">
          {index === 0 && place !== null ? (
            <WinnerTime car={car} live={view.live} />
          ) : (
            resultGapText(car, place, view)
          )}
        </b>
      )}
    </li>
  );
}

/**
 * From 5 to 2 is a gain of 3, from 2 to 5 a loss of 3, and an unchanged place gives a dash.
 * Without a start position of at least 1, or without a place in the result, the cell stays empty.
 */
function PlacesChangeArrow({ from, to }: { from: number | null; to: number | null }) {
  if (!from || from < 1 || to === null) return null;
  if (from === to) return '–';
  return (
    <b data-tone={from > to ? 'gain' : 'loss'}>
      <NvTriangle up={from > to} large />
      {Math.abs(from - to)}
    </b>
  );
}

/** Known only of the race that has just been run. */
function WinnerTime({ car, live }: { car: StandingsCar; live: boolean }) {
  // A hook has to run at every render, so live is handed to useTopic instead of deciding whether
  // to call it. Without a time the cell stays empty.
  return (
    useTopic('session', ({ raceControl }) => winnerRaceTimeText(raceControl, car.carIdx), equal, live) ?? null
  );
}
