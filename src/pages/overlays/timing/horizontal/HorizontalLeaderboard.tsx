/*
 * Draws the running order as a strip: two rows of cars between a cap with the progress of the
 * session and one with the name of the event. The cars of the standings topic are split into those
 * that stay and pages of the others, and a rotating page number picks the lower row. For each car
 * the metric is turned into a finished text up here, so that the memoized cells get ready strings
 * and need no knowledge of the field. The progress cap reads the session for itself and settles on
 * the first message that applies: waiting for data, end of session, then laps or clock.
 */
import './horizontal.css';
import equal from 'fast-deep-equal';
import { type CSSProperties, memo, use } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { gapDecimals, lapTimeDecimals, towToDnfSeconds } from '#common/domain/scene/features.ts';
import { isDeletedLap, leaderLap } from '#common/race/laps.ts';
import { finishSeen, isFinalLapNow, isNonRace, pitTimingLive } from '#common/race/raceStates.ts';
import { placeBesideGap } from '#common/race/rowGaps.ts';
import { isTimedFinalLap } from '#common/race/timedFinalLap.ts';
import { useOverlayName } from '../../../core/drivers/useOverlayName.ts';
import { useCoverReport } from '../../../core/frame/covers.tsx';
import { FrameRootContext } from '../../../core/frame/frameContexts.ts';
import { useIsNonRace } from '../../../core/live/sessionHooks.ts';
import { useTopic, useTopicPayload } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { addTexts } from '../../../core/texts/translate.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { asCounted } from '../../../logic/race/countdown.ts';
import { finishedRaceLaps } from '../../../logic/race/lapDisplay.ts';
import { placesGained } from '../../../logic/race/places.ts';
import { positionText } from '../../../logic/race/positionText.ts';
import { endOfSessionLabel } from '../../../logic/race/sessionEnd.ts';
import { hasBestLap } from '../../../logic/tower/untimedCars.ts';
import { AlikeDriverName } from '../../kit/AlikeDriverName.tsx';
import { BrandMark } from '../../kit/BrandMark.tsx';
import { useClassStyle } from '../../kit/classStyle.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { LapFigure } from '../../kit/LastLap.tsx';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { useWordRuler } from '../../kit/useNameInRoom.ts';
import { useRaceFlag } from '../../kit/useRaceFlag.ts';
import { useTowerPageRotation } from '../tower/useTowerPageRotation.ts';
import { type HlbMetric, type HlbMetricContext, hlbMetricText } from './hlbMetricText.ts';
import { hlbProgress } from './hlbProgress.ts';
import { horizontalRows } from './horizontalRows.ts';
import texts from './texts.en.json' with { type: 'json' };

// Runs as the module loads, so the keys of the strip are known before its first render.
addTexts(texts);

/**
 * Interval, gap and none have no entry: the cap then shows the event name alone.
 */
const tags: Readonly<Partial<Record<HlbMetric, string>>> = {
  last: 'overlay.hlb.tag.last',
  best: 'overlay.hlb.tag.best',
  avg: 'overlay.hlb.tag.avg',
  gained: 'overlay.hlb.tag.gained',
};

/** Between the caps, px. */
const ROW_PX = 1424;
/** Of the cap that tells how far the session has come, for its words. */
const CAP_PX = 140;
/** Of a cell, beside the name. */
const PLACE_PX = 68;
/** With more of them in a row, the name has a line of its own. */
const WIDE_CELLS = 6;
/**
 * One shared list, so that renders without standings all work on the same empty array instead of a
 * new one each time.
 */
const noCars: readonly StandingsCar[] = [];
/** The running order along the foot of the picture: the first cars stay, the others take turns below them. */
export function HorizontalLeaderboard() {
  const t = useTranslate();
  const settings = useSceneValue((config) => config.horizontalLeaderboard, equal);
  const cars = useTopic('standings', (standings) => standings.cars) ?? noCars;
  const focusedIdx = useTopic('director', (director) => director.focusedCarIdx);
  const raceFlag = useRaceFlag();
  const metricOf = useMetric(cars, settings.metric);
  const isTimed = useIsNonRace();
  // In timed sessions cars without a lap go last here, and their cells below get a dash in place
  // of a number. Both depend on the same `isTimed`, so the order and the figures agree.
  const { top, pages } = horizontalRows(cars, settings, isTimed);
  const page = useTowerPageRotation(pages.length, settings.cyclePageMs, false);
  // The page number can lie past the last page after cars have left: number 2 with two pages shows
  // page 0. With no pages the divisor is 1 instead of 0, and the missing page becomes an empty
  // row.
  const bottom = pages[page % Math.max(1, pages.length)] ?? [];
  const tag = tags[settings.metric];
  useCoverReport('horizontal-leaderboard', use(FrameRootContext), true);
  // The upper row is divided by the cars it has, the lower one by the configured size, so a short
  // last page keeps the cell width of a full one. The lower bound of 1 is the same as in
  // `horizontalRows`, so a page never has more cars than `count` and the number of ghosts can't be
  // negative.
  const rows = [
    { key: 'top', shown: top, count: top.length },
    // Another page is another row, which comes in as a whole.
    { key: `page ${page}`, shown: bottom, count: Math.max(1, settings.bottomCount) },
  ];
  // The room for a name follows from the cells in the row. With 5 cells it is 1424 / 5 - 68 =
  // 216.8 px beside the place. With 10 cells the name has its own line and gets 1424 / 10 - 14 =
  // 128.4 px. A row without cars draws no cell, so the division by its `count` of 0 is never
  // reached.
  return (
    <section className="air-card hlb" data-slot="bar" data-race-flag={raceFlag}>
      <div className="air-head hlb-cap">
        <Progress cars={cars} />
      </div>
      <div className="air-solid hlb-rows" data-slot="rows">
        {rows.map(({ key, shown, count }) => (
          <div
            key={key}
            className={key === 'top' ? 'hlb-row' : 'hlb-row is-page'}
            style={{ '--cells': Math.max(1, count) } as CSSProperties}
            data-narrow={count > WIDE_CELLS ? '' : undefined}
          >
            {shown.map((car) => (
              <Cell
                key={car.carIdx}
                position={positionText(isTimed && !hasBestLap(car) ? null : placeBesideGap(car, isTimed))}
                carNumber={car.carNumber}
                driverName={car.driverName}
                team={car.team}
                classColor={car.classColor}
                metric={metricOf(car)}
                isStruck={isDeletedLap(settings.metric, car)}
                isFollowed={car.carIdx === focusedIdx}
                room={ROW_PX / count - (count > WIDE_CELLS ? 14 : PLACE_PX)}
              />
            ))}
            {Array.from({ length: count - shown.length }, (_, ghost) => (
              <i key={`ghost-${ghost}`} aria-hidden="true" />
            ))}
          </div>
        ))}
      </div>
      <div className="air-head hlb-cap hlb-event" data-slot="header">
        <EventName tag={tag && t(tag)} />
        <BrandMark className="hlb-mark" />
      </div>
    </section>
  );
}

/**
 * Just the fields that a cell shows, not the whole car: `memo` compares props by identity, and a
 * new car object would redraw the cell even when its figures are the same.
 */
interface CellProps extends Pick<StandingsCar, 'carNumber' | 'driverName' | 'team' | 'classColor'> {
  /**
   * Ready to show, with the dash for a car without a place already in it.
   */
  position: string;
  /**
   * Ready to show; an empty text leaves the figure out altogether.
   */
  metric: string;
  /** It is a lap that was deleted. */
  isStruck: boolean;
  isFollowed: boolean;
  /** For the name, px. */
  room: number;
}

/**
 * The rest of the props is gathered as `car`, which is what the name, number and class colour are
 * read from.
 */
const Cell = memo(function Cell({ position, metric, isStruck, isFollowed, room, ...car }: CellProps) {
  const nameOf = useOverlayName('horizontal-leaderboard');
  const classStyle = useClassStyle();
  // The direction is read from the first character of the text, so a metric whose text begins with
  // neither arrow has none. Changing the arrows of the gain text means changing them here too.
  const dir = metric.startsWith('▲') ? 'up' : metric.startsWith('▼') ? 'down' : undefined;
  return (
    <div
      className={isFollowed ? 'air-row hlb-cell is-followed' : 'air-row hlb-cell'}
      style={classStyle(car.classColor)}
      data-slot="row"
    >
      <span className="air-pos" data-slot="position">
        <b>{position}</b>
      </span>
      <NumberPlate carNumber={car.carNumber} />
      <AlikeDriverName of="strip" car={car} chosen={nameOf(car)} room={room} size={24} />
      {metric && (
        <span className="air-num" data-dir={dir} data-slot="gap">
          <LapFigure isDeleted={isStruck}>{metric}</LapFigure>
        </span>
      )}
    </div>
  );
});

/**
 * Gives a function for the cars of this render. It is a new one each time, which does no harm to
 * the memoized cells, as they receive its text and not the function. Until the session arrives,
 * kind and phase are both `unknown`. The selector builds a new object on each call, hence the
 * comparison by content.
 */
function useMetric(cars: readonly StandingsCar[], metric: HlbMetric): (car: StandingsCar) => string {
  const t = useTranslate();
  const { kind = 'unknown', phase = 'unknown' } =
    useTopic('session', ({ sessionKind, racePhase }) => ({ kind: sessionKind, phase: racePhase }), equal) ??
    {};
  // Some entries come from hooks, so the object is built on every render whatever the metric is.
  // `field` has to be all cars and not the shown page, or a gap would be measured against the
  // wrong ones.
  const context: HlbMetricContext = {
    t,
    gapDecimals: useSceneValue(gapDecimals),
    timeDecimals: useSceneValue(lapTimeDecimals),
    towToDnfSec: useSceneValue(towToDnfSeconds),
    isNonRace: isNonRace(kind),
    isQuali: kind === 'qualifying',
    preGreen: !pitTimingLive(kind, phase),
    gained: placesGained(cars, kind, phase, false),
    field: cars,
  };
  return (car) => hlbMetricText(car, metric, context);
}

/**
 * All hooks stand before the first return, as React needs them in the same order on each render.
 */
function Progress({ cars }: { cars: readonly StandingsCar[] }) {
  const t = useTranslate();
  const session = useTopicPayload('session');
  const flag = useTopic('liveData', (live) => live.flag) ?? 'none';
  const lapsToGoFrom = useSceneValue((config) => config.sessionLapsToGoFrom);
  const mode = useSceneValue((config) => config.sessionCountdownMode);
  const timedFinalLap = isTimedFinalLap(session);
  // A session without cars counts as not yet synced, so nothing below has to deal with an empty
  // field.
  if (!session || cars.length === 0) return <b className="air-say">{t('overlay.leaderboard.sync')}</b>;

  const { sessionKind, racePhase } = session;
  // The end of the session outranks laps and clock, which could otherwise go on showing their last
  // figures.
  const end = endOfSessionLabel(sessionKind, racePhase, flag);
  if (end)
    return (
      <FittedText text={t(end)} room={CAP_PX} lines={2} size={22} className="air-say" slot="headerTitle" />
    );
  // The overall leader, also in a field of several classes. There may be none, in which case
  // `leaderLap` is asked without a lap.
  const leader = cars.find(({ position }) => position === 1);
  // `asCounted` applies the operator's choice of laps or clock first; `hlbProgress` then goes by
  // whichever figures it finds in the session.
  const progress = hlbProgress(
    asCounted(session, mode),
    leaderLap(session, leader?.lap),
    lapsToGoFrom,
    t,
    finishedRaceLaps(session, cars),
    isFinalLapNow(sessionKind, racePhase, flag, finishSeen(cars), timedFinalLap),
  );
  // The cap stays in place but empty while there is nothing to tell.
  if (!progress) return null;
  // A value with a digit in it, such as 12/40 or 10:05, is set large. One of words alone, as in
  // the final lap, takes the smaller type.
  return (
    <>
      <FittedText text={progress.label} room={CAP_PX} className="air-say" slot="headerTitle" />
      <b className={/\d/.test(progress.value) ? 'air-big' : 'air-say'} data-slot="lapValue">
        {progress.value}
      </b>
    </>
  );
}

/** What is raced, and what the figures of the cars mean. */
function EventName({ tag }: { tag: string | undefined }) {
  // An empty series name falls back to the track as a missing one does, which `??` would not do.
  const name = useTopic('session', ({ seriesName, trackName }) => seriesName || trackName) ?? '';
  // The name is measured for the current theme and the result handed to the sheet as `--len`, at
  // least 1 even for a very short name.
  const wide = useWordRuler(useOverlayThemeId());
  return (
    <span className="hlb-name">
      {name && (
        <b style={{ '--len': Math.max(1, wide(name)) } as CSSProperties} data-slot="headerTitle">
          {name}
        </b>
      )}
      {tag && <small className="air-say">{tag}</small>}
    </span>
  );
}
