/*
 * Draws all cars of the view at once, without pages. The field is measured as a whole,
 * classicLayout turns that into columns and widths, and each column takes its slice of the one
 * ordered list. The operator's part switches aren't read here: lap and gap are fixed on, while
 * class, division and team depend on the cars and the view. Headings and rows share one layout,
 * which keeps them in line.
 */
import './results.css';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { TakeoverBoard } from '../../kit/TakeoverBoard.tsx';
import { useClassWord } from '../../kit/useClassWord.ts';
import type { ResultsLookProps } from './contracts.ts';
import { ResultsLap } from './ResultsLap.tsx';
import { layoutStyle, ResultsRow } from './ResultsRow.tsx';
import { classLeaders } from './resultsOrder.ts';
import { nameLetters, resultsGapText, resultsPositionText } from './resultsText.ts';
import { classicLayout, classLetters, columnsFor, namePlace, type RowLayout } from './rowLayout.ts';
import { useResultsNames } from './useResultsNames.ts';

/** The whole field at once, in one column or two. */
export function ResultsClassic({ view }: ResultsLookProps) {
  const t = useTranslate();
  const { cars, byBest } = view;
  // One car with a team name that isn't blank is enough to make room for teams.
  const team = view.showTeam && cars.some((car) => car.team?.trim());
  // The number of columns is asked for ahead of the layout, because the length of the class words
  // goes into that layout and itself depends on the columns.
  const classWord = useClassWord(classLetters(columnsFor(cars.length), team));
  const layout = classicLayout(cars.length, {
    nameLetters: nameLetters(cars, view),
    classLetters: Math.max(0, ...cars.map((car) => classWord(car.className).length)),
    division: cars.some((car) => car.division),
    lap: true,
    gap: true,
    team,
  });
  // Needs the finished layout, as the room for a name is what the other columns leave.
  const nameOf = useResultsNames(view, cars, namePlace(layout));
  const leaders = classLeaders(view);
  // Holds the index of the first car of each column: 26 cars make two columns of 13, so 0 and 13.
  // Adding the row gives the index in the whole board, by which places, gaps and the delay of the
  // entrance count. That delay stops growing at 1.2 s, from index 35 on.
  const columns = Array.from({ length: layout.columns }, (_, column) => column * layout.perColumn);
  return (
    <TakeoverBoard title={view.title} detail={view.detail}>
      {cars.length === 0 && <p className="rs-waiting">{t('overlay.waiting.results')}</p>}
      {cars.length > 0 && (
        <div className="rs-columns" style={layoutStyle(layout)}>
          {columns.map((start) => (
            <section key={start}>
              <ColumnHeads layout={layout} byBest={byBest} />
              <ol data-slot="rows">
                {cars.slice(start, start + layout.perColumn).map((car, row) => (
                  <ResultsRow
                    key={car.carIdx}
                    car={car}
                    place={resultsPositionText(car, view.aheadOf(start + row), view.lossOf(car))}
                    name={nameOf(car)}
                    team={view.showTeam ? car.team : null}
                    lap={<ResultsLap car={car} view={view} />}
                    gap={resultsGapText(car, start + row, view, t)}
                    leadsClass={leaders.has(car)}
                    layout={layout}
                    from={{ x: -24, duration: 0.4, delay: Math.min((start + row) * 0.035, 1.2) }}
                  />
                ))}
              </ol>
            </section>
          ))}
        </div>
      )}
    </TakeoverBoard>
  );
}

/** Times stand at the right of their column: a word before it may go on into what is free there, px. */
const BESIDE_TIMES = 28;

/**
 * The cells have to follow the order of the widths in layoutStyle. A team column gets an empty
 * span, since without it the headings after it would each move one column to the left.
 */
function ColumnHeads({ layout, byBest }: { layout: RowLayout; byBest: boolean }) {
  const t = useTranslate();
  // Only without a division column does the class heading stand right before the lap heading. A
  // class column of 80 px then gives its heading 108, and a lap column of 120 gives up half of the
  // 28 and keeps 106.
  const besidePx = layout.classW > 0 && layout.division === 0 ? BESIDE_TIMES : 0;
  return (
    <header className="rs-heads" data-slot="columnHeader">
      <Head text={t('overlay.results.pos')} room={layout.place} />
      <Head text="#" room={layout.plate} />
      <Head text={t('overlay.results.driver')} room={layout.name} />
      {layout.team > 0 && <span />}
      {layout.classW > 0 && <Head text={t('overlay.results.class')} room={layout.classW + besidePx} />}
      {layout.division > 0 && <Head text={t('overlay.results.div')} room={layout.division} />}
      <Head
        text={t(byBest ? 'overlay.results.best' : 'overlay.results.last')}
        room={layout.lap - besidePx / 2}
        isValue
      />
      <Head text={t('overlay.results.gap')} room={layout.gap} isValue />
    </header>
  );
}

/**
 * Takes 10 px off the room, so that a heading that fills its column doesn't touch the next one.
 */
function Head({ text, room, isValue = false }: { text: string; room: number; isValue?: boolean }) {
  return (
    <span className={isValue ? 'is-value' : undefined}>
      <FittedText text={text} room={room - 10} size={17} className="air-say" />
    </span>
  );
}
