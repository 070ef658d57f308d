/*
 * Sets two title rivals side by side with the points gap between them, and below them further
 * contenders and what is left of the season. titleFight picks the pair from the season's drivers,
 * by pins or by place, along with the pool they came from. That pool then gives the places, the
 * leader's points and the contenders, so all three speak of the same class or of the whole field.
 * Both halves are drawn by Side from one shared set of props, which keeps them level with each
 * other.
 */
import equal from 'fast-deep-equal';
import { yazrekTitleFight } from '#common/domain/scene/yazrek/titleFight.ts';
import { exactPoints } from '#common/league/points/roundScore.ts';
import type { DriverStandingsRow } from '#common/league/points/types.ts';
import { FrameCover } from '../../../core/frame/FrameCover.tsx';
import { useBoardWidth } from '../../../core/frame/useBoardWidth.ts';
import { useSceneClass } from '../../../core/frame/useSceneClass.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { hasDecimalComma, writeNumber } from '../../../core/texts/numbers.ts';
import { useDecimalComma, useLanguage, useTranslate } from '../../../core/texts/useTranslate.ts';
import { pointsGapText } from '../../../logic/race/championshipBubble.ts';
import { ClassChip } from '../../kit/ClassChip.tsx';
import { FittedText } from '../../kit/FittedText.tsx';
import { Flag } from '../../kit/Flag.tsx';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { Picture } from '../../kit/Picture.tsx';
import { RestText } from '../../kit/RestText.tsx';
import { RowName } from '../championship/RowName.tsx';
import { useClassColours } from '../championship/useClassColours.ts';
import { fightFigures, titleFight } from './titleFight.ts';
import { useYazrekSeason } from './useYazrekSeason.ts';
import { YazrekAsOfLabel } from './YazrekAsOfLabel.tsx';
import { YazrekCard } from './YazrekCard.tsx';
import { useYazrekCarArt } from './yazrekCarArt.ts';
import { yazrekProvenance } from './yazrekProvenance.ts';

/** Px between the two. */
const GAP_W = 164;
/** What a side has beside the labels over its figures, in px, and the most that one of their letters needs. */
const FIGURES_EDGE = 168;
const LABEL_LETTER = 9;

/** The two who fight for the title, and what is between them. */
export function YazrekTitleFight() {
  useSceneClass();
  const t = useTranslate();
  const language = useLanguage();
  const settings = useSceneValue((config) => config.yazrekTitleFight ?? yazrekTitleFight.of.fallback, equal);
  const season = useYazrekSeason();
  const { show, staleness } = yazrekProvenance(season, settings.hideWhenBehind);
  // Null when the standings may not be shown, when there are fewer than two drivers, or when
  // nobody in the pool has points. All three end in the empty card below.
  const fight = show ? titleFight(season.drivers, settings) : null;
  // Both pictures are asked for before the early return, with an undefined custId while there is
  // no fight, because hooks may not be skipped between renders.
  const leftCar = useYazrekCarArt(fight?.left.custId, settings.showCars);
  const rightCar = useYazrekCarArt(fight?.right.custId, settings.showCars);
  const { textScale } = settings;
  const width = useBoardWidth('yazrek-title-fight');
  // The card stays mounted with null children, so a pair on screen leaves with its exit motion.
  if (!fight) {
    return (
      <YazrekCard identity="none" className="yz-fight" textScale={textScale}>
        {null}
      </YazrekCard>
    );
  }

  const { left, right, pool, className } = fight;
  // Within a class the rank of the whole field would mislead: members ranked 4 and 7 stand first
  // and second here. The search is by object identity, so it needs rows taken from the pool
  // itself; a copy would come out as place 0.
  const placeOf = (row: DriverStandingsRow) => (className ? pool.indexOf(row) + 1 : row.rank);
  // Both pictures or neither, since a car on one side alone would make the halves unequal.
  const hasCars = leftCar !== null && rightCar !== null;
  // Looks at all drivers of the season, not just the pool. Chips are of use only when the season
  // has two classes or more and the fight is not held within one.
  const hasClasses = new Set(season.drivers.map(({ carClass }) => carClass).filter(Boolean)).size > 1;
  // Signed from the left side: 120 against 112.5 gives 7.5 and a marker to the left. Pinned
  // drivers can stand the other way round, which gives a negative gap and a marker to the right.
  // At 0 the marker is left out, and the number itself is printed without a sign.
  const gap = exactPoints(left.confirmedPoints - right.confirmedPoints);
  // The leader of the pool need not be one of the two, as pins can choose others. Contenders are
  // measured against this leader: 95 points behind 120 make -25.
  const leaderPoints = pool[0]?.confirmedPoints ?? 0;
  // Keeps the order of the pool, so with pins a contender may well stand ahead of the pair. A
  // strip of 0 leaves the list empty, and it is then not drawn.
  const contenders = pool.filter((row) => row !== left && row !== right).slice(0, settings.strip);
  // What both halves must agree on. A board of 1000 px gives each (1000 - 164) / 2 = 418 px. One
  // team is enough to open the team line on both sides; the side without one fills it with a space
  // to hold the height.
  const side = {
    width: (width - GAP_W) / 2,
    hasTeam: Boolean(left.team || right.team),
    withChip: !className && hasClasses,
    showFlag: settings.showFlag,
    textScale,
  };
  return (
    <YazrekCard
      identity={`${left.custId}:${right.custId}`}
      className="yz-fight"
      width={width}
      textScale={textScale}
    >
      <FrameCover overlay="yazrek-title-fight" />
      <header className="air-head yz-head" data-slot="header">
        <FittedText
          text={
            settings.title.trim() ||
            (className && t('overlay.yazrek.tf.classTitle', { cls: className })) ||
            season.name ||
            t('overlay.champ.titleFight')
          }
          room={width - 400}
          size={20 * textScale}
          className="air-say"
          slot="headerTitle"
        />
        <YazrekAsOfLabel meta={season.meta} staleness={staleness} showAsOf={settings.showAsOf} />
      </header>
      <div className="air-solid yz-sides">
        <Side row={left} other={right} place={placeOf(left)} car={hasCars ? leftCar : null} {...side} />
        <div className="yz-gap" data-slot="gapColumn">
          {gap !== 0 && <i data-to={gap > 0 ? 'left' : 'right'} />}
          <b className="air-big" data-slot="gapValue">
            {writeNumber(Math.abs(gap), hasDecimalComma(language))}
          </b>
          <span className="air-say">{t('overlay.yazrek.tf.points')}</span>
        </div>
        <Side row={right} other={left} place={placeOf(right)} car={hasCars ? rightCar : null} {...side} />
      </div>
      {contenders.length > 0 && (
        <ol className="air-solid air-cells yz-contenders">
          {contenders.map((row) => (
            <li key={row.custId} data-slot="row">
              <span className="air-num is-soft">P{placeOf(row)}</span>
              <RowName name={row.displayName} size={21 * textScale} />
              <b className="air-num">{pointsGapText(row.confirmedPoints - leaderPoints, language)}</b>
            </li>
          ))}
        </ol>
      )}
      {settings.showFacts && <Facts provenance={season.meta?.provenance ?? null} />}
    </YazrekCard>
  );
}

interface SideProps {
  row: DriverStandingsRow;
  /**
   * Read only to learn which figures the rival has, so that both sides list the same ones.
   */
  other: DriverStandingsRow;
  place: number;
  /**
   * Null leaves out the picture and lets the name be larger.
   */
  car: string | null;
  /** Px. */
  width: number;
  hasTeam: boolean;
  withChip: boolean;
  showFlag: boolean;
  textScale: number;
}

/**
 * Draws one half: car, place, number, name, team and figures. The name starts from 25 px beside a
 * car and 32 without, times the text scale, up to 34: at 1.2 that is 30 with a car, and 38.4 cut
 * to 34 without.
 */
function Side({ row, other, place, car, width, hasTeam, withChip, showFlag, textScale }: SideProps) {
  const t = useTranslate();
  const comma = useDecimalComma();
  const classColour = useClassColours();
  const hasFlag = showFlag && row.country;
  const chip = withChip && row.carClass;
  // A figure that only the rival has stays in the list with an undefined value, which draws an
  // empty cell and keeps the columns of both sides in line.
  const figures = fightFigures(row, other);
  // Counted on the translated labels, so a language with longer words gets less room for each
  // letter. The label of the points block is not among them.
  const letters = figures.reduce((sum, { key }) => sum + t(key).length, 0);
  // The labels share what is left of the side by length. At 418 px, 250 are left: 40 letters get
  // 6.25 px each and a label of five letters 31.25, while 25 letters would get 10 and are held to
  // 9. Without figures the division by 0 gives infinity, the limit of 9 wins, and no cell uses it.
  const letter = Math.min(LABEL_LETTER, (width - FIGURES_EDGE) / letters);
  return (
    <section style={classColour(row)} data-slot="pane">
      {car && (
        <div className="air-livery is-wall yz-bay">
          <Picture sources={[car]} data-slot="carImage" />
        </div>
      )}
      <div className="yz-driver">
        <b className="air-big" data-slot="position">
          <small>P</small>
          {place}
        </b>
        {row.carNumber && <NumberPlate carNumber={row.carNumber} />}
        <div>
          <p>
            {hasFlag && <Flag country={row.country} />}
            <RowName name={row.displayName} size={Math.min(34, (car ? 25 : 32) * textScale)} />
          </p>
          {(hasTeam || chip) && (
            <p className="yz-team">
              <RestText text={row.team || ' '} size={Math.min(21, 18 * textScale)} slot="teamName" />
              {chip && <ClassChip name={chip} />}
            </p>
          )}
        </div>
      </div>
      <dl className="yz-figures">
        <div>
          <dt className="air-say">{t('overlay.yazrek.tf.points')}</dt>
          <dd className="air-big is-points" data-slot="points">
            {writeNumber(row.confirmedPoints, comma)}
          </dd>
        </div>
        {figures.map(({ key, value }) => (
          <div key={key} data-slot="statCell">
            <dt>
              <FittedText text={t(key)} room={t(key).length * letter} size={16} />
            </dt>
            <dd className="air-num">{value}</dd>
          </div>
        ))}
      </dl>
    </section>
  );
}

function Facts({
  provenance,
}: {
  provenance: { roundsTotal: number; roundsRun: number; maxRoundPoints: number } | null;
}) {
  const t = useTranslate();
  if (!provenance) return null;
  const { roundsTotal, roundsRun, maxRoundPoints } = provenance;
  // Held at 0 where more rounds were run than planned: 8 in total and 3 run leave 5, but 9 run
  // leave 0 and not -1.
  const left = Math.max(0, roundsTotal - roundsRun);
  // An unknown total or maximum, given as 0, yields false and is filtered out. Exactly one round
  // left takes the singular text; 0 takes the plural.
  const facts = [
    roundsTotal > 0 &&
      t(left === 1 ? 'overlay.yazrek.tf.roundLeft' : 'overlay.yazrek.tf.roundsLeft', { n: left }),
    maxRoundPoints > 0 && t('overlay.yazrek.tf.winPts', { n: maxRoundPoints }),
  ].filter((fact) => fact !== false);
  // No facts means no footer, so the card does not end in an empty bar.
  if (facts.length === 0) return null;
  return (
    <footer className="air-solid air-cells yz-fight-facts">
      {facts.map((fact) => (
        <span key={fact} data-slot="fact">
          {fact}
        </span>
      ))}
    </footer>
  );
}
