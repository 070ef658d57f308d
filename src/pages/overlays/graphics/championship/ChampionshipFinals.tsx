/*
 * Shows the drivers of a playoff as a card of one or more columns, with a cut entry between those
 * above the cut and those below it. Standings and settings come from useChampionship; the drivers
 * and the cut become one flat list, which is sized, split into columns and drawn line by line.
 * Once somebody is through or out, FinalsTag adds a word at the end of the driver rows. The hooks
 * stand above the early return, since React needs the same hooks in the same order on each render.
 */
import { hasPlayoff } from '#common/league/points/ranking.ts';
import type { DriverStandingsRow } from '#common/league/points/types.ts';
import { useBoardWidth } from '../../../core/frame/useBoardWidth.ts';
import { useForcedShow } from '../../../core/frame/useForcedShow.ts';
import { useSceneClass } from '../../../core/frame/useSceneClass.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { useNumberArt } from '../../kit/useNumberArt.ts';
import { ChampionshipCard } from './ChampionshipCard.tsx';
import { ChampionshipRow } from './ChampionshipRow.tsx';
import { columnWidth, headRoom, listColumns, listSizes, listStyle } from './cardLayout.ts';
import { CardHead, ChampionshipMetaLine, cutWords, Pill } from './pieces.tsx';
import { useChampionship } from './useChampionship.ts';
import { useClassColours } from './useClassColours.ts';

/** The field of the playoffs: who goes on, who is out. */
export function ChampionshipFinals() {
  useSceneClass();
  const t = useTranslate();
  const forced = useForcedShow();
  const { standings, settings, pointsOf } = useChampionship();
  const classColour = useClassColours();
  const artOf = useNumberArt({ withBuiltIn: true, enabled: settings.numberArt });
  const chosenWidth = useBoardWidth('championship-finals');
  // Being forced stands in for a missing playoff but not for missing drivers: with an empty list
  // the card stays without content.
  const isOn = standings && (hasPlayoff(standings) || forced) && standings.drivers.length > 0;
  if (!isOn) return <ChampionshipCard overlay="championship-finals">{null}</ChampionshipCard>;

  const { drivers, cutLine } = standings;
  // A cut at 0 or at the last place divides nobody and gets no line. With 16 drivers a cutLine of
  // 8 counts, while 16 doesn't.
  const hasCut = cutLine !== null && cutLine > 0 && cutLine < drivers.length;
  // The cut is an entry of its own, so sizes and columns make room for it: 16 drivers cut at 8
  // give 17 lines, with the cut at index 8.
  const lines: (DriverStandingsRow | 'cut')[] = hasCut
    ? [...drivers.slice(0, cutLine), 'cut', ...drivers.slice(cutLine)]
    : [...drivers];
  // Until somebody is through or out names have their room.
  const isDecided = drivers.some(({ advancing, eliminated }) => advancing || eliminated);
  const sizes = listSizes(lines.length, {
    height: 672,
    tallest: 36,
    width: chosenWidth,
    textScale: settings.textScale,
  });
  // This is the width of one column; the card and its head take it times the number of columns
  // that listColumns returns.
  const width = columnWidth(chosenWidth, sizes.columns);
  const columns = listColumns(lines, sizes.columns, () => false);
  return (
    <ChampionshipCard overlay="championship-finals" width={width * columns.length} style={listStyle(sizes)}>
      <CardHead
        room={headRoom(width * columns.length)}
        title={t(standings.phase === 'complete' ? 'overlay.champ.champion' : 'overlay.champ.playoffs')}
        subtitle={standings.currentStageLabel}
      >
        {standings.projected && <Pill isLive>{t('overlay.champ.live')}</Pill>}
      </CardHead>
      <ChampionshipMetaLine width={width} />
      <div className="cho-columns">
        {columns.map((column, at) => (
          <ol key={at} className="air-rows cho-rows">
            {column.map((line) =>
              line === 'cut' ? (
                // It closes the places above it: as a heading it would speak of those below.
                <li key="cut" className="air-say cho-cut" data-slot="bandHeader">
                  {cutWords('cutLineAdvance', cutLine, t)} ▲
                </li>
              ) : (
                <ChampionshipRow
                  key={line.custId}
                  row={line}
                  points={pointsOf(line)}
                  cells={{ number: settings.showCarNumber }}
                  art={artOf(line)}
                  style={classColour(line)}
                  nameSize={sizes.type}
                >
                  {isDecided && <FinalsTag row={line} />}
                </ChampionshipRow>
              ),
            )}
          </ol>
        ))}
      </div>
    </ChampionshipCard>
  );
}

/**
 * The outer span is there also for a driver without a state, so that each row has the same cells
 * once tags are shown.
 */
function FinalsTag({ row }: { row: DriverStandingsRow }) {
  const t = useTranslate();
  // Gives 'in', 'out' or a falsy value that draws no word. Advancing is asked first, so it wins if
  // both are set. The state is also the end of the text key, so a new one needs its own text.
  const state = row.advancing ? 'in' : row.eliminated && 'out';
  return (
    <span className="cho-tag">
      {state && (
        <b data-state={state}>
          <FittedText
            text={t(`overlay.champ.finals.${state}`)}
            room={50}
            size={13}
            className="air-say"
            slot="tag"
          />
        </b>
      )}
    </span>
  );
}
