/*
 * Shows the championship by distance to the cut, as a full card with all bands or as a short list
 * for a tower's dock. Both hand the standings to `championshipBands` and draw its entries with the
 * same row and band pieces. The full card mixes band heads and drivers in one list, then sizes it
 * and splits it into columns. The docked list keeps only drivers near the cut and tightens its
 * names when the figures beside them get long.
 */
import equal from 'fast-deep-equal';
import { exactPoints } from '#common/league/points/roundScore.ts';
import { useCommonMost } from '../../../core/frame/CommonMost.tsx';
import { useBoardWidth } from '../../../core/frame/useBoardWidth.ts';
import { useSceneClass } from '../../../core/frame/useSceneClass.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import {
  type BubbleBand,
  championshipBands,
  lastInsideRank,
} from '../../../logic/race/championshipBubble.ts';
import { surnamesAmong } from '../../kit/surnamesAmong.ts';
import { useNumberArt } from '../../kit/useNumberArt.ts';
import { ChampionshipCard } from './ChampionshipCard.tsx';
import { ChampionshipRow } from './ChampionshipRow.tsx';
import { columnWidth, DOCKED_NAME, headRoom, listColumns, listSizes, listStyle } from './cardLayout.ts';
import { BandHeader, bandLabeller, CardHead, ChampionshipMetaLine, StandingsPill } from './pieces.tsx';
import { useChampionship } from './useChampionship.ts';
import { useClassColours } from './useClassColours.ts';

/**
 * The order of the bands on the card, from the top down.
 */
const bandOrder: readonly BubbleBand[] = ['in', 'bubble', 'out'];

/** Everybody by their way to the cut: through, close to it, out. */
export function ChampionshipBubble() {
  useSceneClass();
  const t = useTranslate();
  const { standings, settings, pointsOf } = useChampionship();
  const classColour = useClassColours();
  const artOf = useNumberArt({ withBuiltIn: true, enabled: settings.numberArt });
  const chosenWidth = useBoardWidth('championship-bubble');
  const { bubble, showCarNumber, textScale } = settings;
  const model =
    standings &&
    championshipBands({
      rows: standings.drivers,
      cutLine: standings.cutLine,
      bubbleSize: bubble.bubbleSize,
      pointsOf,
    });
  // The card is still rendered, with null as its content, so that one already on screen can play
  // its exit.
  if (!standings || !model) return <ChampionshipCard overlay="championship-bubble">{null}</ChampionshipCard>;

  const label = bandLabeller(bubble, t);
  const cutRank = lastInsideRank(model);
  // Heads are plain strings between the entries, which is how the code below tells them apart. A
  // band without drivers gets no head: 10 in, 4 on the bubble and none out make 16 lines.
  const lines = bandOrder.flatMap((band) => {
    const rows = model.rows.filter((entry) => entry.band === band);
    return rows.length > 0 ? [band, ...rows] : [];
  });
  // Heads count as lines here, since they take up height like the rows.
  const sizes = listSizes(lines.length, {
    height: 472,
    most: 732,
    tallest: 28,
    width: chosenWidth,
    textScale,
  });
  // This is the width of one column; the card and its head get it times the number of columns that
  // were really filled.
  const width = columnWidth(chosenWidth, sizes.columns);
  // The last argument marks the band heads for the split.
  const columns = listColumns(lines, sizes.columns, (line) => typeof line === 'string');
  // The caption for the gap to the cut stands only over the first head, whichever band that is.
  // `isCut` marks the row whose rank is the last one inside.
  return (
    <ChampionshipCard overlay="championship-bubble" width={width * columns.length} style={listStyle(sizes)}>
      <CardHead
        room={headRoom(width * columns.length)}
        title={standings.name || t('overlay.champ.championship')}
        subtitle={standings.currentStageLabel || t('overlay.champ.topN', { n: model.cutLine })}
      >
        <StandingsPill standings={standings} />
      </CardHead>
      <ChampionshipMetaLine width={width} />
      <div className="cho-columns">
        {columns.map((column, at) => (
          <ol key={at} className="air-rows cho-rows is-bubble">
            {column.map((line) =>
              typeof line === 'string' ? (
                <BandHeader
                  key={line}
                  band={line}
                  label={label(line)}
                  caption={bubble.showToCut && line === lines[0] ? t('overlay.champ.bubble.toCut') : null}
                />
              ) : (
                <ChampionshipRow
                  key={line.row.custId}
                  row={line.row}
                  points={pointsOf(line.row)}
                  cells={{ number: showCarNumber }}
                  art={artOf(line.row)}
                  style={classColour(line.row)}
                  band={line.band}
                  toCut={bubble.showToCut ? line.toCut : undefined}
                  isCut={line.row.rank === cutRank}
                  nameSize={sizes.type}
                />
              ),
            )}
          </ol>
        ))}
      </div>
    </ChampionshipCard>
  );
}

/** Points and the gap to the cut, beside which a row has room for names of the usual size. */
const MOST_DOCKED_FIGURES = 7;
/**
 * The name size beside long figures, in place of `DOCKED_NAME`.
 */
const TIGHT_NAME = 18;

/** Those around the cut, in the dock of a tower. */
export function ChampionshipBubbleDocked() {
  const t = useTranslate();
  const { standings, settings, pointsOf } = useChampionship();
  const dock = useSceneValue((config) => config.championshipOverlay.bubbleDock, equal);
  const classColour = useClassColours();
  const artOf = useNumberArt({ withBuiltIn: true, enabled: settings.numberArt });
  const { bubble, showCarNumber } = settings;
  // The bands are worked out for the whole field and narrowed afterwards: with the cut at 12 and a
  // bubble size of 4, bubble drivers down to rank 16 are kept.
  const model =
    standings &&
    championshipBands({
      rows: standings.drivers,
      cutLine: standings.cutLine,
      bubbleSize: bubble.bubbleSize,
      pointsOf,
    });
  // Its room is for those next to the cut, not for all who can still get there.
  const rows =
    model?.rows.filter(
      ({ row, band }) => band === 'bubble' && row.rank <= model.cutLine + Math.round(bubble.bubbleSize),
    ) ?? [];
  // Only digits are counted, not signs or separators. 1234 points with a gap of 56 make six digits
  // and keep the usual size; 12345 with a gap of 678 make eight and are tight. When the gap is
  // hidden, the points count alone.
  const figures = rows.map(({ row, toCut }) =>
    [pointsOf(row), bubble.showToCut ? exactPoints(toCut) : ''].join('').replace(/\D/g, ''),
  );
  // The hook has to run before the early return below, also when there are no rows; it is then
  // given 0. The answer may be 1 although this list's own figures are short, so use `isTight` and
  // not the figures.
  const isTight =
    useCommonMost('figures', figures.some(({ length }) => length > MOST_DOCKED_FIGURES) ? 1 : 0) === 1;
  if (!standings || !model || rows.length === 0) return null;
  // Surnames are compared among the rows in the dock only, not with the rest of the field.
  const surnameOf = surnamesAmong(rows.map(({ row }) => row));
  // A title of the operator's own stands alone. When it is blank, the championship's name takes
  // its place, and the stage or the number that goes through appears below it.
  const title = dock.title.trim();
  // Null equals no rank, so with the setting off no row is marked as the cut.
  const cutRank = dock.showCutLine ? lastInsideRank(model, ['bubble']) : null;
  return (
    <div
      className="cho-dock"
      data-to-cut={bubble.showToCut ? '' : undefined}
      data-tight={isTight ? '' : undefined}
    >
      <CardHead
        title={title || standings.name || t('overlay.champ.championship')}
        subtitle={title ? null : standings.currentStageLabel || t('overlay.champ.topN', { n: model.cutLine })}
        room={190}
        isDocked
      >
        <StandingsPill standings={standings} />
      </CardHead>
      <ol className="air-rows cho-rows is-bubble">
        <BandHeader
          label={bandLabeller(bubble, t)('bubble')}
          caption={bubble.showToCut ? t('overlay.champ.bubble.toCut') : null}
        />
        {rows.map(({ row, toCut }) => (
          <ChampionshipRow
            key={row.custId}
            row={row}
            points={pointsOf(row)}
            cells={{ number: showCarNumber }}
            art={artOf(row)}
            style={classColour(row)}
            band="bubble"
            toCut={bubble.showToCut ? toCut : undefined}
            isCut={row.rank === cutRank}
            nameSize={isTight ? TIGHT_NAME : DOCKED_NAME}
            shortName={surnameOf(row)}
          />
        ))}
      </ol>
    </div>
  );
}
