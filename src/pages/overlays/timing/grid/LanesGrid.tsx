/*
 * Draws the starting grid as two lanes, pole on the inside and second on the outside, one page of
 * rows at a time. LanesGrid takes the cars from the feed, pairs them into rows and lets
 * useGridSteps count through the pages; the panel cuts out the rows of the current page. It also
 * measures the names of that page, as the longest sets their common size. Durations and sizes go
 * to the style sheet as custom properties, so a change here also moves what is animated there.
 */
import './lanesGrid.css';
import equal from 'fast-deep-equal';
import { AnimatePresence, motion, type Transition } from 'motion/react';
import { type CSSProperties, useMemo } from 'react';
import { lookupByCar } from '#common/document/lookupByCar.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { headshotUrl } from '../../../core/drivers/headshot.ts';
import { carMakeFromPath, surnameInField } from '../../../core/drivers/names.ts';
import { useNamesakes } from '../../../core/drivers/useNamesakes.ts';
import { useReportShowing } from '../../../core/frame/useReportShowing.ts';
import { useSceneClass } from '../../../core/frame/useSceneClass.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { type PartnerMark, partnerMarks } from '../../../core/logos/partnerMarks.ts';
import { motionReduced } from '../../../core/page/pageKind.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { resolveMediaPath } from '../../../core/server/serverAddress.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { useSceneMotion } from '../../../core/theme/useSceneMotion.ts';
import { useTheme } from '../../../core/theme/useTheme.ts';
import { CarMfrLogo } from '../../kit/CarMfrLogo.tsx';
import { ClassChip } from '../../kit/ClassChip.tsx';
import { useClassStyle } from '../../kit/classStyle.ts';
import { inOwnDirection } from '../../kit/inOwnDirection.tsx';
import { hasSquareLetters } from '../../kit/lettersWide.ts';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { Picture } from '../../kit/Picture.tsx';
import { LETTERS_BY_NAME } from '../../kit/useClassWord.ts';
import { useHasMakes } from '../../kit/useHasMakes.ts';
import { useNameRuler } from '../../kit/useNameInRoom.ts';
import { useNumberArt } from '../../kit/useNumberArt.ts';
import { useRaceFlag } from '../../kit/useRaceFlag.ts';
import { GridWaiting } from './GridWaiting.tsx';
import { buildGridField, type GridField } from './gridField.ts';
import { type LaneParts, laneParts } from './laneParts.ts';
import { type SurnameFit, surnameFit } from './surnameFit.ts';
import { useGridFeed } from './useGridFeed.ts';
import { useGridLabels } from './useGridLabels.ts';
import { useGridSteps } from './useGridSteps.ts';

const ENTER_SEC = 0.45;
/**
 * Each row enters this much after the one before it. The hold time below adds the delays up, so a
 * page with many rows doesn't lose reading time.
 */
const ROW_DELAY_SEC = 0.07;
/**
 * Surnames are fitted for this width; the width that the operator sets counts as a factor of it.
 */
const USUAL_WIDTH = defaultSceneConfig.grid.lanes.panelWidth;

/** The two lanes of the grid, some rows at a time. */
export function LanesGrid() {
  useSceneClass('grid-scene');
  const feed = useGridFeed();
  const { cars, preRace, isOn, picked } = feed;
  const field = useMemo(() => buildGridField(cars, preRace), [cars, preRace]);
  const { rows } = field;
  // Compared by content, as the selector hands out an object: an equal one after some other change
  // then causes no new render.
  const { rowsPerPage, pageSec } = useSceneValue((config) => config.grid.lanes, equal);
  useReportShowing('grid', isOn && rows.length > 0);
  const pages = Math.ceil(rows.length / rowsPerPage);
  const step = useGridSteps({
    count: pages,
    // The reading time starts once the last row has come in: six rows and 8 seconds give 450 + 5 ×
    // 70 + 8000 = 8800 ms.
    holdMs: () => Math.round((ENTER_SEC + (rowsPerPage - 1) * ROW_DELAY_SEC + pageSec) * 1000),
  });
  // The field can shrink while the grid is up, so the page is held to the last there is. Without
  // rows this gives -1, which never reaches the panel, as it isn't drawn then.
  const page = Math.min(step, pages - 1);
  return (
    <>
      <GridWaiting feed={feed} count={rows.length} />
      <AnimatePresence>
        {isOn && rows.length > 0 && <LanesPanel field={field} page={page} pages={pages} picked={picked} />}
      </AnimatePresence>
    </>
  );
}

interface PanelProps {
  field: GridField;
  page: number;
  pages: number;
  picked: string | null;
}

function LanesPanel({ field, page, pages, picked }: PanelProps) {
  const t = useTranslate();
  const { session } = useGridLabels(picked);
  const raceFlag = useRaceFlag();
  const scene = useSceneMotion();
  const classStyleOf = useClassStyle();
  const lanes = useSceneValue((config) => config.grid.lanes, equal);
  const partners = useSceneValue((config) => config.partners, equal);
  const transitionKind = useSceneValue((config) => config.grid.transition);
  const { rows } = field;
  const [partner] = partnerMarks(lanes.partnerId ? [lanes.partnerId] : [], partners);
  const first = page * lanes.rowsPerPage;
  const shown = rows.slice(first, first + lanes.rowsPerPage);
  // Asked over the whole field and not the page, so that the make logos don't come and go as the
  // pages turn.
  const hasMakes = useHasMakes(rows.map(({ pole }) => pole));
  const parts = laneParts(lanes, hasMakes);
  const nameOf = useLaneNames(parts.headshots);
  // A row can lack its second car, and nameOf needs a car to work on.
  const cars = shown.flatMap(({ pole, second }) => (second ? [pole, second] : [pole]));
  // Names in square letters have length 0 and so don't make the others smaller.
  const names = { field, nameOf, parts, longest: Math.max(...cars.map((car) => nameOf(car).length)) };
  // Where the panel comes from and goes to: 56 pixels to the left for a slide. With other
  // transitions or reduced motion it stays in place and only its opacity changes.
  const away = { opacity: 0, x: transitionKind === 'slide' && !motionReduced() ? -56 : 0 };
  const isCut = transitionKind === 'cut';
  // The section stays while the pages turn, but the rows are keyed by page and so mount anew,
  // which lets their entrance start again. --rows counts a full page even where the last one has
  // fewer: with 5 rows by 4, page 2 still gets 4.
  return (
    <div className="gl-home">
      <motion.section
        className="air-card gl"
        initial={away}
        animate={{ opacity: 1, x: 0 }}
        exit={away}
        transition={scene.transition<Transition>({
          duration: isCut ? 0 : ENTER_SEC,
          ease: [0.16, 1, 0.3, 1],
        })}
        style={
          {
            '--gl-w': `${lanes.panelWidth}px`,
            '--rows': Math.min(rows.length, lanes.rowsPerPage),
            '--enter': `${isCut ? 0 : scene.ms(ENTER_SEC * 1000)}ms`,
            '--next': `${isCut ? 0 : scene.stagger(ROW_DELAY_SEC)}s`,
          } as Record<string, string | number>
        }
        data-page={page + 1}
        data-pages={pages}
        data-slot="board"
        data-race-flag={raceFlag}
      >
        <header className="air-head gl-head" data-slot="header">
          <h1 className="air-say" data-slot="headerTitle">
            {lanes.title.trim() || t('overlay.gridScreen.title')}
          </h1>
          <span className="air-note">{session}</span>
          {partner && <Partner mark={partner} />}
        </header>
        <div className="air-line" style={{ '--v': (page + 1) / pages } as CSSProperties}>
          <i />
        </div>
        <div className="air-head gl-lanes" data-slot="classHeader">
          <b className="air-say">{t('overlay.gridLanes.inside')}</b>
          <b className="air-say">{t('overlay.gridLanes.outside')}</b>
        </div>
        <div key={page} className="air-solid gl-rows">
          {shown.map(({ pole, second, className, classColor }, index) => (
            <div
              key={pole.carIdx}
              className="gl-row"
              data-row={first + index + 1}
              data-slot="pane"
              style={{ '--i': index } as CSSProperties}
            >
              <Card car={pole} lane="inside" {...names} />
              <small className="air-note" style={classStyleOf(classColor)}>
                {t('overlay.grid.row', { n: first + index + 1 })}
                <ClassChip name={className} letters={LETTERS_BY_NAME} />
              </small>
              <Card car={second} lane="outside" {...names} />
            </div>
          ))}
        </div>
      </motion.section>
    </div>
  );
}

/**
 * A scale of 1 sets no variable and leaves the size to the style sheet.
 */
function Partner({ mark }: { mark: PartnerMark }) {
  return (
    <Picture
      sources={[mark.logo && resolveMediaPath(mark.logo)]}
      className={mark.knockout ? 'gl-partner is-knockout' : 'gl-partner'}
      style={mark.scale === 1 ? undefined : ({ '--gl-partner-scale': mark.scale } as CSSProperties)}
      data-slot="logo"
    />
  );
}

/**
 * A car of null is an empty place beside a pole. Field, nameOf, parts and longest are the same for
 * all cards of a page.
 */
interface CardProps {
  car: StandingsCar | null;
  lane: 'inside' | 'outside';
  field: GridField;
  nameOf: (car: StandingsCar) => LaneName;
  parts: LaneParts;
  /** Letters of the longest name beside it: all have one size. */
  longest: number;
}

interface LaneName extends SurnameFit {
  surname: string;
  /** Of a name that has a size of its own, in usual letters. */
  own?: number;
}

/**
 * Returns a function rather than a name, as hooks can't be called in a loop over the cars. The
 * panel measures with it and the cards print with it, so both work from the same text.
 */
function useLaneNames(headshots: boolean): (car: StandingsCar) => LaneName {
  const hasNamesake = useNamesakes();
  const panelWidth = useSceneValue((config) => config.grid.lanes.panelWidth);
  const wide = useNameRuler(useOverlayThemeId('grid'));
  return ({ driverName }) => {
    const surname = surnameInField(driverName, hasNamesake).toUpperCase();
    // The others needn't get smaller for it.
    if (hasSquareLetters(surname)) return { surname, wraps: false, length: 0, own: wide(surname) };
    // A panel of half the usual width passes 0.5 here.
    return { surname, ...surnameFit(surname, panelWidth / USUAL_WIDTH, headshots) };
  };
}

function Card({ car, lane, field, nameOf, parts, longest }: CardProps) {
  const classStyleOf = useClassStyle();
  const artOf = useNumberArt({ withBuiltIn: true });
  const { teamTable } = useTheme().theme;
  const { headshots, showMfr, room } = parts;
  // Selects nothing but this driver's photo, so that other news in the session doesn't by itself
  // draw the card again.
  const photo = useTopic(
    'session',
    ({ driverProfiles }) => car && driverProfiles?.[car.custId]?.photoHash,
    Object.is,
    headshots,
  );
  // This has to come after the hooks, which must run in the same order on each render. The empty
  // card keeps the lane's place in the row.
  if (!car) return <article className="gl-card" data-lane={lane} />;

  const position = field.overallPosOf(car);
  // own is 0 for names that share the common size. Otherwise the larger number counts: with a
  // longest of 7 and an own of 12 this card is set for 12 while its neighbours stay at 7, and an
  // own of 5 still takes 7.
  const { surname, wraps, own = 0 } = nameOf(car);
  return (
    <article
      className="gl-card"
      data-lane={lane}
      data-pos={position}
      data-slot="slot"
      style={
        {
          ...classStyleOf(car.classColor),
          '--team': lookupByCar(teamTable, car)?.color,
        } as CSSProperties
      }
    >
      <b className={position === 1 ? 'air-big air-point' : 'air-big'} data-slot="position">
        {position}
      </b>
      <NumberPlate carNumber={car.carNumber} art={artOf(car)} />
      {headshots && (
        <span className="gl-face">
          <Picture sources={[headshotUrl(car.custId, photo)]} data-slot="headshot" />
        </span>
      )}
      <span className="gl-name" data-wrap={wraps ? '' : undefined}>
        <span
          className="air-name"
          data-slot="driverName"
          style={{ '--len': Math.max(longest, own), '--room': room, '--size': 38 } as CSSProperties}
        >
          {inOwnDirection(surname)}
        </span>
      </span>
      {showMfr && (
        <span className="gl-mfr">
          <CarMfrLogo
            carId={car.carId}
            fallback={carMakeFromPath(car.carPath)}
            imgClass="gl-mfr-logo"
            slot="manufacturerLogo"
          />
        </span>
      )}
    </article>
  );
}
