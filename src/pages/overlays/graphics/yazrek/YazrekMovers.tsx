/*
 * Draws the drivers who gained and who lost places with the last scored round, as one or two lists
 * side by side. The season's rows go through moversOf, which drops those without a change, sorts
 * the rest by size and splits them by sign; each list that is not empty becomes a Pane. The main
 * component settles whether the card is up and how wide it is. Its identity is the last scored
 * round, so a newly scored round replaces the whole card instead of changing rows under the
 * viewer's eyes.
 */
import equal from 'fast-deep-equal';
import { yazrekMovers } from '#common/domain/scene/yazrek/movers.ts';
import { FrameCover } from '../../../core/frame/FrameCover.tsx';
import { useBoardWidth } from '../../../core/frame/useBoardWidth.ts';
import { useHideFlags } from '../../../core/frame/useHideFlags.ts';
import { useSceneClass } from '../../../core/frame/useSceneClass.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { writeNumber } from '../../../core/texts/numbers.ts';
import { useDecimalComma, useTranslate } from '../../../core/texts/useTranslate.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { Flag } from '../../kit/Flag.tsx';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { RowName } from '../championship/RowName.tsx';
import { useClassColours } from '../championship/useClassColours.ts';
import { type Mover, moversOf } from './moversOf.ts';
import { useYazrekSeason } from './useYazrekSeason.ts';
import { YazrekAsOfLabel } from './YazrekAsOfLabel.tsx';
import { YazrekCard } from './YazrekCard.tsx';
import { yazrekProvenance } from './yazrekProvenance.ts';

/** Of the board's width, for a list that stands alone. */
const ONE_SHARE = 420 / 780;

/** Who climbs and who falls in the championship since the last scored round. */
export function YazrekMovers() {
  useSceneClass();
  const t = useTranslate();
  const settings = useSceneValue((config) => config.yazrekMovers ?? yazrekMovers.of.fallback, equal);
  const season = useYazrekSeason();
  const boardW = useBoardWidth('yazrek-movers');
  const { show, staleness } = yazrekProvenance(season, settings.hideWhenBehind);
  // The limit in settings.rows holds for each list by itself, so 5 can mean ten drivers. Mode
  // "gains" or "losses" leaves the other list empty, which makes the narrow card below.
  const { gained, lost } = moversOf(season.drivers, settings);
  const provenance = season.meta?.provenance;
  // A change of place needs a standing before it, hence two scored rounds; missing provenance
  // counts as 0 of them. False here becomes the card's children, and that makes it leave.
  const isShown = show && (provenance?.roundsScored ?? 0) >= 2 && gained.length + lost.length > 0;
  // Also true with both lists empty, but then isShown is false and nothing is drawn.
  const isOne = gained.length === 0 || lost.length === 0;
  // On a board of 780 px a lone list makes a card of 420 px, while two lists take the full 780.
  const paneW = Math.round(boardW * (isOne ? ONE_SHARE : 0.5));
  const width = isOne ? paneW : boardW;
  return (
    <YazrekCard
      identity={provenance?.lastScoredRound ?? 'none'}
      className={isOne ? 'yz-movers is-one' : 'yz-movers'}
      width={width}
      textScale={settings.textScale}
    >
      {isShown && (
        <>
          <FrameCover overlay="yazrek-movers" />
          <header className="air-head yz-head" data-slot="header">
            <FittedText
              text={settings.headline.trim() || season.name || t('overlay.yazrek.movers.title')}
              room={isOne ? width - 30 : width - 360}
              size={18}
              className="air-say"
              slot="headerTitle"
            />
            <YazrekAsOfLabel meta={season.meta} staleness={staleness} showAsOf={settings.showAsOf} />
          </header>
          <div className="air-solid yz-panes">
            {gained.length > 0 && (
              <Pane title={t('overlay.movers.gained')} rows={gained} settings={settings} />
            )}
            {lost.length > 0 && <Pane title={t('overlay.movers.lost')} rows={lost} settings={settings} />}
          </div>
        </>
      )}
    </YazrekCard>
  );
}

interface PaneProps {
  title: string;
  /**
   * At most one row for each custId, which is the React key; a change of 0 does not occur here, as
   * moversOf filters it out.
   */
  rows: readonly Mover[];
  settings: { showFlag: boolean; showPoints: boolean; textScale: number };
}

/**
 * Writes one list in the order it is given. A gain gets its plus sign here, a loss brings its own
 * minus: 3 reads "+3" and -2 reads "-2", with data-way 1 and -1 for the style sheet.
 */
function Pane({ title, rows, settings }: PaneProps) {
  const comma = useDecimalComma();
  const classColour = useClassColours();
  // The hook stands first in the chain because && would otherwise skip it on some renders and
  // upset the order of hooks. One row with a country is enough to give every row the flag cell,
  // also those without one.
  const withFlags = !useHideFlags() && settings.showFlag && rows.some(({ country }) => country);
  return (
    <section data-slot="pane">
      <h2 className="air-head air-say" data-slot="caption">
        {title}
      </h2>
      <ol>
        {rows.map((row) => (
          <li key={row.custId} style={classColour(row)} data-slot="row">
            <b className="air-big yz-change" data-way={Math.sign(row.standingsChange)} data-slot="movement">
              {row.standingsChange > 0 ? `+${row.standingsChange}` : row.standingsChange}
            </b>
            {row.carNumber && <NumberPlate carNumber={row.carNumber} />}
            {withFlags && (
              <span className="yz-flag">
                <Flag country={row.country} />
              </span>
            )}
            <RowName name={row.displayName} size={21 * settings.textScale} of="movers" className="yz-who" />
            <span className="air-num is-soft" data-slot="position">
              P{row.rank}
            </span>
            {settings.showPoints && (
              <span className="air-num yz-points" data-slot="points">
                {writeNumber(row.confirmedPoints, comma)}
              </span>
            )}
          </li>
        ))}
      </ol>
    </section>
  );
}
