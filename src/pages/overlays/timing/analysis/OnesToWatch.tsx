/*
 * Shows a few chosen drivers with the figures that speak for them, either as a board of cells that
 * turns its pages or as a spotlight card loaded on demand. A hook supplies the picks, and another
 * builds one reader that turns a stat and a pick into its value; both go to whichever view the
 * style asks for. The board holds a ranking for as long as a page stands, cuts the page out of it,
 * and orders that page anew. The docked variant takes the same path with its style and count
 * fixed.
 */
import './analysisTexts.ts';
import './onesToWatch.css';
import equal from 'fast-deep-equal';
import { AnimatePresence, motion } from 'motion/react';
import { useCallback, useMemo, useState } from 'react';
import { gapDecimals, lapTimeDecimals } from '#common/domain/scene/features.ts';
import type { OnesToWatch as OnesToWatchSettings } from '#common/domain/scene/onesToWatch.ts';
import { pageCount, pageOf } from '#common/lib/pages.ts';
import { isNonRace } from '#common/race/raceStates.ts';
import { inGapDecimals } from '#common/race/relativeGap.ts';
import { carImageUrl } from '../../../core/cars/carImage.ts';
import { useOverlayName } from '../../../core/drivers/useOverlayName.ts';
import { FrameCover } from '../../../core/frame/FrameCover.tsx';
import { useBoardWidth } from '../../../core/frame/useBoardWidth.ts';
import { useSceneClass } from '../../../core/frame/useSceneClass.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { lazyPage } from '../../../core/page/lazyPage.ts';
import { motionReduced } from '../../../core/page/pageKind.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useFormatLocale, useTranslate } from '../../../core/texts/useTranslate.ts';
import { useSceneMotion } from '../../../core/theme/useSceneMotion.ts';
import { inOrder, offeredStats, type WatchPick } from '../../../logic/boards/onesToWatchPicks.ts';
import { classGridRanks } from '../../../logic/race/places.ts';
import { firstWord } from '../../../logic/race/statusGapText.ts';
import { useOwnLaps } from '../../../logic/race/useOwnLaps.ts';
import { usePlacesInClass } from '../../../logic/tower/shownPlaces.ts';
import { useEntrance } from '../../kit/entrance.ts';
import { LayoutMoves } from '../../kit/LayoutMoves.tsx';
import { useNumberArt } from '../../kit/useNumberArt.ts';
import { statColumns } from './statColumns.ts';
import { useAccent } from './useAccent.ts';
import { useTurningPages } from './useTurningPages.ts';
import { useWatchPicks, type WatchPicks } from './useWatchPicks.ts';
import { WatchCell } from './WatchCell.tsx';
import { WatchTitle } from './WatchTitle.tsx';
import { type StatReader, statValue } from './watchStats.ts';

const GAP = 10;

/** Fewer don't get wider. */
const MOST_WIDE_CELLS = 3;

/**
 * Kept outside the components so that each render hands lazyPage the same function; an arrow
 * written inline would be a new one every time.
 */
const spotlightCard = () => import('./SpotlightCard.tsx').then((m) => m.SpotlightCard);

/** Drivers worth watching: their cars, and the figures that tell why. */
export function OnesToWatch() {
  useSceneClass();
  const watch = useSceneValue((config) => config.onesToWatch, equal);
  const picks = useWatchPicks(watch);
  const statOf = useStatValue(picks);
  const Watch = watch.style === 'feature' ? lazyPage(spotlightCard) : WatchBoard;
  return <Watch watch={watch} picks={picks} statOf={statOf} />;
}

/** The card of a single driver, in the dock of a tower. */
export function SpotlightDocked() {
  const settings = useSceneValue((config) => config.onesToWatch, equal);
  // Style and count overrule the scene, so the dock gets one driver even where the board is set to
  // show several. The other settings stay as they are.
  const watch: OnesToWatchSettings = { ...settings, style: 'feature', count: 1 };
  const picks = useWatchPicks(watch);
  const Spotlight = lazyPage(spotlightCard);
  return <Spotlight watch={watch} picks={picks} statOf={useStatValue(picks)} isDocked />;
}

/**
 * Gathers once what all figures share, such as locale, decimals and grid ranks, and returns a
 * reader for single values. The reader keeps its identity until one of these changes.
 */
function useStatValue({ cars }: WatchPicks): StatReader {
  const t = useTranslate();
  const locale = useFormatLocale();
  const lapTime = useSceneValue(lapTimeDecimals);
  const gap = useSceneValue(gapDecimals);
  const inClass = usePlacesInClass();
  const gridRanks = useMemo(() => classGridRanks(cars), [cars]);
  // Until the session arrives the kind is 'unknown', which goes through the same checks as a real
  // one.
  const kind = useTopic('session', ({ sessionKind }) => sessionKind) ?? 'unknown';
  const isQuiet = isNonRace(kind);
  const withOwnLap = useOwnLaps();
  return useCallback(
    (stat, pick) => {
      const facts = {
        locale,
        cars,
        lapTimeDecimals: lapTime,
        gapDecimals: inGapDecimals(isQuiet, gap),
        isNonRace: isQuiet,
        gridRanks,
        inClass,
      };
      // The figures are read from the car as withOwnLap returns it, while the status word still
      // comes from the car as picked.
      return statValue(
        stat,
        { ...pick, car: withOwnLap(pick.car) },
        facts,
        firstWord(t, pick.car, kind === 'qualifying'),
      );
    },
    [locale, cars, withOwnLap, lapTime, gap, isQuiet, gridRanks, inClass, t, kind],
  );
}

interface BoardProps {
  watch: OnesToWatchSettings;
  /**
   * The whole result of the hook: the list itself is the picks inside it, next to the race
   * stories.
   */
  picks: WatchPicks;
  statOf: StatReader;
}

/**
 * Order matters here: the page number is needed for the held ranking, the ranking for the cut, and
 * the cut for the cell width and the columns.
 */
function WatchBoard({ watch, picks: { picks, raceStories }, statOf }: BoardProps) {
  const t = useTranslate();
  const entrance = useEntrance('board');
  const boardW = useBoardWidth('ones-to-watch');
  const moves = useCellMoves();
  const accentOf = useAccent(watch);
  const nameOf = useOverlayName('ones-to-watch');
  const artOf = useNumberArt({ withBuiltIn: true, enabled: watch.showNumberArt });
  const { source, count, pool } = watch;
  const pages = pageCount(picks.length, count);
  // Pages count from 0. A cell's rank is page * count + index + 1, so with 4 to a page the second
  // page starts at rank 5.
  const page = useTurningPages(pages, watch.rotateSec, `${source} ${count} ${pool}`);
  // One that never turns stands as long as the list does, and the operator's own list is as he orders it.
  const isTurned = watch.rotateSec > 0 && source !== 'manual';
  // While pages turn, the moment is the page number, so a ranking is held until the next turn.
  // Otherwise it is the car indexes in their present order, such as 4,12,7: any swap makes a new
  // moment, and the ranking follows at once.
  const moment = isTurned ? page : picks.map(({ car }) => car.carIdx).join();
  // The held ranking decides who is on which page. With 3 to a page and A B C D held, D may
  // overtake C but waits for the next page.
  const ranking = useRankingOfPage(inOrder(source, picks), `${source} ${moment}`);
  // The places won beside their names go on changing, and viewers read a ranking.
  const shown = inOrder(source, pageOf(ranking, page, count));
  // Without a first pick the board leaves. With one, its car also sets the accent of the whole
  // board.
  const [first] = shown;

  // One or two drivers get cells as wide as three would: on a board of 1000 px that is (1000 - 20)
  // / 3, about 327. Four share it at (1000 - 30) / 4 = 242.5.
  const cells = Math.max(MOST_WIDE_CELLS, shown.length);
  const width = (boardW - GAP * (cells - 1)) / cells;
  // Worked out from the values of all cells shown, not cell by cell, so that every cell gets the
  // same columns.
  const columns = statColumns(
    offeredStats(watch.stats, raceStories),
    (stat) => shown.map((pick) => statOf(stat, pick)),
    width,
  );
  return (
    <AnimatePresence>
      {first && (
        <motion.section
          className="otw"
          data-style={watch.style}
          data-corner={watch.corner}
          data-density={watch.density}
          data-accent={watch.accent}
          data-n={shown.length}
          style={accentOf(first.car)}
          {...entrance}
        >
          <FrameCover overlay="ones-to-watch" />
          {watch.showTitle && (
            <WatchTitle
              title={watch.title.trim() || t(`overlay.otw.title.${source}`)}
              subtitle={watch.subtitle}
              pages={pages}
              page={page}
            />
          )}
          <AnimatePresence mode="wait" initial={false}>
            <motion.div key={`${source} ${page}`} {...moves.board}>
              <LayoutMoves className="otw-cells">
                {shown.map((pick, index) => (
                  <motion.div
                    key={pick.car.carIdx}
                    layout="position"
                    layoutDependency={index}
                    {...moves.cell(index)}
                  >
                    <WatchCell
                      pick={pick}
                      name={nameOf(pick.car)}
                      list={`watch ${page}`}
                      width={width}
                      watch={watch}
                      columns={columns}
                      statOf={statOf}
                      art={artOf(pick.car)}
                      carSrc={watch.showCar ? carImageUrl(pick.car) : null}
                      {...(watch.showRank && { rank: page * count + index + 1 })}
                    />
                  </motion.div>
                ))}
              </LayoutMoves>
            </motion.div>
          </AnimatePresence>
        </motion.section>
      )}
    </AnimatePresence>
  );
}

/** As it was when the page came up: who is on it stays there until the next `moment`, unless others come into the list. */
function useRankingOfPage(ranked: readonly WatchPick[], moment: string): readonly WatchPick[] {
  const ids = ranked.map(({ car }) => car.carIdx);
  // The indexes are sorted by number, so a mere change of rank leaves the key as it is, while a
  // car that comes or goes changes it. Ranks 7,4,12 and 4,12,7 both give 4,7,12.
  const key = `${moment} ${ids.toSorted((a, b) => a - b)}`;
  const [held, setHeld] = useState({ key, ids });
  // Set during render: React renders again at once with the new state, and the condition then
  // fails, which ends the loop. An effect would first show the old order.
  if (held.key !== key) setHeld({ key, ids });
  // The state set above isn't in held yet, so this pass takes the fresh order itself.
  const order = held.key === key ? held.ids : ids;
  // Sorts the present picks by the held order instead of keeping old picks, so their figures stay
  // current. Equal keys mean equal sets of cars, hence each one is found in the order.
  return ranked.toSorted((a, b) => order.indexOf(a.car.carIdx) - order.indexOf(b.car.carIdx));
}

const ease = [0.16, 1, 0.3, 1] as const;

/** A page leaves upwards before the next one comes from below, cell by cell. */
function useCellMoves() {
  const scene = useSceneMotion();
  const isReduced = motionReduced();
  // With reduced motion there is no y at all, neither here nor in the target, so cells and boards
  // only fade.
  const from = (y: number) => ({ opacity: 0, ...(!isReduced && { y }) });
  const to = { opacity: 1, ...(!isReduced && { y: 0 }) };
  // Reduced motion also drops the delay: all cells fade together in 0.12 s.
  const timing = (duration: number, delay = 0) =>
    isReduced ? { duration: 0.12 } : { ...scene.transition({ duration, ease }), delay: scene.stagger(delay) };
  // Only the board has an exit. The cells leave with it as one, though they come in one by one.
  return {
    board: { initial: from(14), animate: to, exit: from(-10), transition: timing(0.32) },
    // Each cell asks for 0.07 s more than the one before: the fourth, index 3, for 0.21 s. The
    // scene's stagger has the last word on the delay.
    cell: (index: number) => ({ initial: from(22), animate: to, transition: timing(0.4, index * 0.07) }),
  };
}
