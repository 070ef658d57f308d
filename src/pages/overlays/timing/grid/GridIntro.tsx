/*
 * Presents the starting grid in pages of a few cards, with the car, the driver, the qualifying
 * time and the gap. GridIntro decides whether it is on, settles the list of cars and lets
 * useIntroPages turn the pages; usePagedGrid makes the entries, from which one slice is shown and
 * the next is loaded ahead. IntroBoard scales the page to its frame and collects the crews, and
 * IntroCard lays out one car. Page numbers count from 0 throughout.
 */
import './gridIntro.css';
import { AnimatePresence } from 'motion/react';
import { type CSSProperties, useMemo } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { lapTimeDecimals } from '#common/domain/scene/features.ts';
import { formatDelta, formatLapTime } from '#common/lib/timeText.ts';
import { headshotUrl } from '../../../core/drivers/headshot.ts';
import { useOverlayName } from '../../../core/drivers/useOverlayName.ts';
import { useForcedShow } from '../../../core/frame/useForcedShow.ts';
import { useHideClass } from '../../../core/frame/useHideClass.ts';
import { useReportShowing } from '../../../core/frame/useReportShowing.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { ClassChip } from '../../kit/ClassChip.tsx';
import { useClassStyle } from '../../kit/classStyle.ts';
import { DriverName } from '../../kit/DriverName.tsx';
import { FittedText } from '../../kit/FittedText.tsx';
import { Flag } from '../../kit/Flag.tsx';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { Picture } from '../../kit/Picture.tsx';
import { useCrewNames } from '../../kit/useCrewNames.ts';
import { useReadableName } from '../../kit/useNameInRoom.ts';
import { useRoom } from '../../kit/useRoom.ts';
import { CarPicture, NextCars } from './CarPicture.tsx';
import { GridBoard } from './GridBoard.tsx';
import { buildGridField, poleKey, qualTimeOf } from './gridField.ts';
import './gridTexts.ts';
import { useFit } from './useFit.ts';
import { useGridFeed } from './useGridFeed.ts';
import { useGridLabels } from './useGridLabels.ts';
import { useIntroPages } from './useIntroPages.ts';
import { type GridEntry, usePagedGrid } from './usePagedGrid.ts';
import { useWithGone } from './useWithGone.ts';

interface Props {
  /** Whether the starting grid is on. Absent: the cards have a switch of their own, and go on until it is off. */
  gridActive?: boolean;
  onFinished?: () => void;
}

/** A few cars at a time, each on its place on the grid. */
export function GridIntro({ gridActive, onFinished }: Props) {
  const ownActive = useSceneValue((config) => config.gridIntro.active);
  const forced = useForcedShow();
  // A gridActive that is given decides alone, even when it is false. Only when it is absent do the
  // own switch and a forced show count.
  const shown = gridActive ?? (ownActive || forced);
  const feed = useGridFeed(shown);
  const { preRace, picked } = feed;
  // The field is built twice. This first pass only gives the order of the cars for useWithGone;
  // the second is made from the list that comes back. Pages and entries have to use the second, or
  // their numbers won't match the cars.
  const order = useMemo(() => buildGridField(feed.cars, preRace).cars, [feed.cars, preRace]);
  const told = useWithGone(order, shown, picked);
  const field = useMemo(() => buildGridField(told, preRace), [told, preRace]);
  const perPage = useSceneValue((config) => config.gridIntro.rows);
  // A last page that isn't full still counts: 25 cars at 4 to a page make 7 pages, the last with
  // one car.
  const count = Math.ceil(field.cars.length / perPage);
  const { page, turn, isLeaving } = useIntroPages({ shown, count, onFinished });
  const entries = usePagedGrid(field, turn, page, perPage, picked);
  // Only reported when it runs as part of the starting grid. Cards that run on their own switch
  // don't report here.
  useReportShowing('grid', gridActive === true && entries.length > 0);

  // With 4 to a page, page 2 shows entries 8 to 11 and loads the pictures of 12 to 15. Slices past
  // the end are just shorter or empty.
  const start = page * perPage;
  return (
    <AnimatePresence>
      {shown && entries.length > 0 && (
        <IntroBoard
          key="intro"
          entries={entries.slice(start, start + perPage)}
          next={entries.slice(start + perPage, start + 2 * perPage).map(({ car }) => car)}
          page={page}
          share={(page + 1) / count}
          hasTimes={entries.some(({ car }) => qualTimeOf(car) !== null)}
          isLeaving={isLeaving}
          picked={picked}
        />
      )}
    </AnimatePresence>
  );
}

interface BoardProps {
  /**
   * Those of this page only, whereas hasTimes is worked out over the whole grid, so the pages
   * don't differ in whether they have a time column.
   */
  entries: readonly GridEntry[];
  next: readonly StandingsCar[];
  page: number;
  /**
   * Counts the page on view as done: the first of 4 gives 0.25, the last 1.
   */
  share: number;
  /** Nobody has one where the grid was drawn by lot. */
  hasTimes: boolean;
  isLeaving: boolean;
  picked: string | null;
}

/**
 * The page element is keyed by the page number, so each page is mounted anew and its entrance can
 * play again. Without the key React would reuse the element.
 */
function IntroBoard({ entries, next, page, share, hasTimes, isLeaving, picked }: BoardProps) {
  const t = useTranslate();
  const { session, series, track } = useGridLabels(picked);
  // Unlike the cards of the whole field this has no lower limit, and it asks for more than 1 where
  // there is room: 900 for a height of 600 gives 1.5.
  const { frame, content, scale } = useFit<HTMLDivElement>((room, height) => room / height);
  const showTeamDrivers = useSceneValue((config) => config.gridIntro.showTeamDrivers);
  // One text per car that has team drivers. A car without any yields an empty list, which flatMap
  // drops, so an empty result means that no crew is shown on this page.
  const crews = showTeamDrivers ? entries.flatMap(({ car }) => car.teamDrivers?.join(' · ') || []) : [];
  return (
    <GridBoard
      className="gi"
      title={t('overlay.gridIntro.startingGrid')}
      details={[session, series, track]}
      share={share}
    >
      <div ref={frame} className="gi-frame">
        <div
          ref={content}
          key={page}
          className={isLeaving ? 'gi-page anim-out' : 'gi-page'}
          data-cars={entries.length}
          style={{ transform: `translateY(-50%) scale(${scale})` }}
        >
          {entries.map((entry, index) => (
            <IntroCard
              key={entry.car.carIdx}
              {...entry}
              page={page}
              index={index}
              hasTimes={hasTimes}
              crews={crews}
            />
          ))}
        </div>
      </div>
      <NextCars cars={next} />
    </GridBoard>
  );
}

/** Letters that the class and its team share; of a longer team so many count. */
const CLASS_AND_TEAM = 27;
/**
 * A team of 8 letters leaves the class chip 19 of the 27, while one of 30 counts as 14 and leaves
 * it 13. Without a team the chip has no limit.
 */
const MOST_OF_TEAM = 14;
/**
 * Crew names are fitted at this size and drawn at it, so both places have to use the same value.
 */
const NAME_SIZE = 54;

interface CardProps extends GridEntry {
  /**
   * Part of the list name given to DriverName, so the cards of one page share a list and those of
   * another page don't.
   */
  page: number;
  /**
   * Place on the page, from 0; the style sheet gets it as --i.
   */
  index: number;
  hasTimes: boolean;
  /** Of the page, where they are shown. */
  crews: readonly string[];
}

/**
 * The time column has three cases: pole gets its words, other cars get the gap, and where nobody
 * has a time the gap stays empty too.
 */
function IntroCard({ car, isPole, place, gapSec, page, index, hasTimes, crews }: CardProps) {
  const t = useTranslate();
  const nameOf = useOverlayName('grid-intro');
  const classStyleOf = useClassStyle();
  const settings = useSceneValue((config) => config.gridIntro);
  const decimals = useSceneValue(lapTimeDecimals);
  const photo = useTopic('session', ({ driverProfiles }) => driverProfiles?.[car.custId]?.photoHash);
  // The class has its chip, unless the operator hides it.
  const hidesClass = useHideClass();
  // When the operator hides the class chip, the class name stands in for a missing team. With
  // showTeam off neither appears here.
  const team = settings.showTeam && (car.team?.trim() || (hidesClass && car.className));
  const headshot = settings.headshots ? headshotUrl(car.custId, photo) : null;
  // The face takes 132 of the width, so the name starts out with 296 and not 428.
  const [who, room] = useRoom(headshot ? 296 : 428);
  // Given the crews of the whole page, not just this car's.
  const crewName = useCrewNames(crews, { themeId: useOverlayThemeId(), room, size: NAME_SIZE });
  // False or undefined when crews are off or this car has none; the card then falls back to the
  // driver's name.
  const crew = crews.length > 0 && car.teamDrivers?.join(' · ');
  return (
    <article
      className={isPole ? 'gi-card is-pole' : 'gi-card'}
      style={{ ...classStyleOf(car.classColor), '--i': index } as CSSProperties}
      data-slot="row"
    >
      <i className="gi-box" />
      <CarPicture car={car} className="gi-car" />
      <div className="air-card air-solid gi-plate">
        <div>
          <div
            className={isPole ? 'air-big air-point gi-pos' : 'air-big air-head gi-pos'}
            data-slot="position"
            data-digits={String(place).length}
          >
            <small>P</small>
            {place}
          </div>
          <NumberPlate carNumber={car.carNumber} />
        </div>
        <div className="gi-who">
          <Picture sources={[headshot]} className="gi-face" data-slot="headshot" />
          <div ref={who}>
            <DriverName
              name={crew ? crewName(crew) : nameOf(car)}
              room={room}
              size={NAME_SIZE}
              list={`page ${page}`}
            />
            <p>
              {settings.showFlag && <Flag country={car.country} slot="flagImage" />}
              <ClassChip
                name={car.className}
                letters={team ? CLASS_AND_TEAM - Math.min(MOST_OF_TEAM, team.length) : undefined}
              />
              {team && <Team name={team} />}
            </p>
          </div>
        </div>
        <div className="gi-time" data-slot="lapTime">
          {hasTimes && (
            <>
              <span className="air-say">{t('overlay.gridIntro.qualifying')}</span>
              <b className="air-big">{formatLapTime(qualTimeOf(car), decimals)}</b>
            </>
          )}
          {isPole ? (
            <div>
              <FittedText text={t(poleKey(place))} room={226} size={23} className="air-say" />
            </div>
          ) : (
            <span className="air-say">{hasTimes && formatGapTo(gapSec)}</span>
          )}
        </div>
      </div>
    </article>
  );
}

/** It has what the class leaves. */
function Team({ name }: { name: string }) {
  const [place, room] = useRoom(270);
  // The name is made readable for the measured room at size 28, the size that FittedText is then
  // given.
  const readable = useReadableName(useOverlayThemeId());
  return (
    <span ref={place} className="air-rest">
      <FittedText text={readable(name, room, 28)} room={room} size={28} className="" slot="teamName" />
    </span>
  );
}

/**
 * No gap gives a dash. A gap of 0 is a real value and is formatted.
 */
const formatGapTo = (gapSec: number | null) => (gapSec === null ? '—' : formatDelta(gapSec, 3));
