/*
 * Draws a result as a podium of up to three slots above a paged list that starts with the fourth
 * car. Both halves get their contents from cellsOf, which counts cars from the top of the whole
 * board, so a row of a page is first turned into that index. Column widths come from all cars and
 * the operator's switches, not from the page on show, so they hold still while pages turn.
 */
import './cards.css';
import equal from 'fast-deep-equal';
import { AnimatePresence, motion } from 'motion/react';
import type { ResultPart } from '#common/domain/scene/results.ts';
import { pageCount } from '#common/lib/pages.ts';
import { useSceneClass } from '../../../core/frame/useSceneClass.ts';
import { motionReduced } from '../../../core/page/pageKind.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { TakeoverBoard } from '../../kit/TakeoverBoard.tsx';
import { useClassWord } from '../../kit/useClassWord.ts';
import type { ResultsLookProps } from './contracts.ts';
import { heroPlace, ResultsHeroSlot } from './ResultsHeroSlot.tsx';
import { ResultsLap } from './ResultsLap.tsx';
import { layoutStyle, ResultsRow } from './ResultsRow.tsx';
import { classLeaders } from './resultsOrder.ts';
import { nameLetters, resultsGapText, resultsPositionText } from './resultsText.ts';
import { classLetters, namePlace, rowLayout } from './rowLayout.ts';
import { useListPages } from './useListPages.ts';
import { useResultsNames } from './useResultsNames.ts';

/** On the steps of the podium, from left to right. */
const SLOTS = [1, 0, 2];

/** The first three with their cars, and the others below them, page by page. */
export function ResultsCards({ view }: ResultsLookProps) {
  useSceneClass('results-cards-scene');
  const t = useTranslate();
  const settings = useSceneValue((config) => config.results, equal);
  const { cars, byBest, timeDecimals } = view;
  // Only an explicit false hides a part; one that is missing from the settings counts as shown.
  const isShown = (part: ResultPart) => settings.show[part] !== false;
  const headings = settings.headings;
  const rest = cars.slice(3);
  const pages = pageCount(rest.length, settings.pageSize);
  const page = useListPages(pages, settings);
  // Pages count from 0. With 11 cars and a pageSize of 4, rest holds 8; page 1 starts at 4 and
  // lists rest[4] to rest[7], which are cars[7] to cars[10].
  const start = page * settings.pageSize;
  const listed = rest.slice(start, start + settings.pageSize);
  const withTeam = view.showTeam && isShown('team') && cars.some((car) => car.team?.trim());
  // ResultsRow picks its class word by the columns and teams of the layout. The values given here
  // have to match those, or the column is measured for other words than the rows draw.
  const classWord = useClassWord(classLetters(2, withTeam));
  // A page is split over two columns, rounded up: a pageSize of 7 gives 4 rows each. The 0 in
  // Math.max covers a board without cars, where the maximum of nothing would be -Infinity.
  const layout = rowLayout(2, Math.ceil(settings.pageSize / 2), {
    nameLetters: nameLetters(cars, view),
    classLetters: isShown('class') ? Math.max(0, ...cars.map((car) => classWord(car.className).length)) : 0,
    division: isShown('division') && cars.some((car) => car.division),
    lap: isShown('lap'),
    gap: isShown('gap'),
    team: withTeam,
  });
  // Names are chosen twice because the podium and the rows have different room. The second call
  // has to come after the layout, which decides how wide a name in the list may be.
  const heroName = useResultsNames(view, cars.slice(0, SLOTS.length), heroPlace);
  const nameOf = useResultsNames(view, rest, namePlace(layout));
  const leaders = classLeaders(view);
  // The index runs over the whole board from 0, not over a page. Null tells the podium that fewer
  // than three cars are there.
  const cellsOf = (index: number) => {
    const car = cars[index];
    if (!car) return null;
    return {
      car,
      place: resultsPositionText(car, view.aheadOf(index), view.lossOf(car)),
      name: (index < SLOTS.length ? heroName : nameOf)(car),
      team: withTeam ? car.team : null,
      lap: <ResultsLap car={car} view={view} />,
      gap: resultsGapText(car, index, view, t),
    };
  };
  // The place comes from the cars ahead, not from the row, so hidden cars can count. On a page
  // with start 4, row 0 asks for aheadOf(7); 7 cars ahead make it P8.
  const placeOf = (row: number) => view.aheadOf(3 + start + row) + 1;
  const mark = headings.mark?.trim();
  // With reduced motion a leaving page only fades and doesn't slide.
  const away = { opacity: 0, ...(!motionReduced() && { x: 30 }) };

  return (
    <TakeoverBoard
      title={headings.title?.trim() || view.title}
      detail={view.detail}
      mark={mark && <FittedText text={mark} room={420} size={44} className="air-say" slot="brandMark" />}
    >
      {cars.length === 0 && <p className="rs-waiting">{t('overlay.waiting.results')}</p>}
      {cars.length > 0 && (
        <div className="rc-hero" data-car={settings.showCar ? '' : undefined} data-slot="heroBand">
          {SLOTS.map((index) => {
            // The order is second, first, third. With two cars, index 2 has no cells and an empty
            // div takes its slot, so the first car keeps its place in the middle.
            const cells = cellsOf(index);
            return cells ? (
              <ResultsHeroSlot
                key={cells.car.carIdx}
                {...cells}
                index={index}
                label={
                  byBest
                    ? headings.pole?.trim() || view.fastestWord
                    : view.hasWinner
                      ? headings.winner?.trim() || t('overlay.podium.winner')
                      : t('overlay.podium.leader')
                }
                timeDecimals={timeDecimals}
              />
            ) : (
              <div key={index} className="rc-slot" />
            );
          })}
        </div>
      )}
      <div className="rc-list" data-car={settings.showCar ? '' : undefined}>
        <AnimatePresence mode="wait">
          <motion.ol
            key={page}
            className="rs-list"
            style={{ ...layoutStyle(layout), gridTemplateRows: `repeat(${layout.perColumn}, auto)` }}
            data-slot="rowArea"
            initial={{ opacity: 0 }}
            animate={{ opacity: 1 }}
            exit={away}
            transition={{ duration: 0.22 }}
          >
            {listed.map((car, row) => {
              // listed[row] is the same car as cars[3 + start + row], as rest leaves out the first
              // three and the page skips start more.
              const cells = cellsOf(3 + start + row);
              return (
                cells && (
                  <ResultsRow
                    key={car.carIdx}
                    {...cells}
                    leadsClass={leaders.has(car)}
                    layout={layout}
                    from={{ x: -30, duration: 0.34, delay: row * 0.04 }}
                  />
                )
              );
            })}
          </motion.ol>
        </AnimatePresence>
      </div>
      {pages > 1 && isShown('footer') && (
        <footer className="rc-foot" data-slot="footer">
          <span data-slot="pageRange">
            P{placeOf(0)} - P{placeOf(listed.length - 1)}{' '}
            <i>{t('overlay.results.ofTotal', { n: cars.length })}</i>
          </span>
          <PageDots count={pages} current={page} />
        </footer>
      )}
    </TakeoverBoard>
  );
}

/**
 * data-on is an empty string or undefined, because React leaves an undefined attribute out and
 * styles can then select by its presence.
 */
function PageDots({ count, current }: { count: number; current: number }) {
  return (
    <span className="rc-dots" data-slot="pageDots">
      {Array.from({ length: count }, (_, page) => (
        <i key={page} data-slot="pageDot" data-on={page === current ? '' : undefined} />
      ))}
    </span>
  );
}
