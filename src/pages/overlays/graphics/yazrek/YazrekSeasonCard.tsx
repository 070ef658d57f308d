/*
 * Shows the championship season of the driver whose car the director has in focus. The focused car
 * index leads to a custId through the live standings, and placeInView looks that up among the
 * season's drivers for the row and the place to print. If a step finds nothing, the card gets null
 * children and leaves. As the custId is the identity, a change of focus sends the old driver's
 * card off before the next one enters.
 */
import equal from 'fast-deep-equal';
import {
  yazrekSeasonCard,
  yazrekSeasonStatOrder,
  yazrekStatOn,
} from '#common/domain/scene/yazrek/seasonCard.ts';
import { FrameCover } from '../../../core/frame/FrameCover.tsx';
import { useBoardWidth } from '../../../core/frame/useBoardWidth.ts';
import { useSceneClass } from '../../../core/frame/useSceneClass.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { writeNumber } from '../../../core/texts/numbers.ts';
import { useDecimalComma, useFormatLocale, useTranslate } from '../../../core/texts/useTranslate.ts';
import { ClassChip } from '../../kit/ClassChip.tsx';
import { FittedText } from '../../kit/FittedText.tsx';
import { Flag } from '../../kit/Flag.tsx';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { Picture } from '../../kit/Picture.tsx';
import { RowName } from '../championship/RowName.tsx';
import { useClassColours } from '../championship/useClassColours.ts';
import { placeInView } from './placeInView.ts';
import { YAZREK_SEASON_STAT_KEY } from './seasonStats.ts';
import { useYazrekSeason } from './useYazrekSeason.ts';
import { YazrekCard } from './YazrekCard.tsx';
import { useYazrekCarArt } from './yazrekCarArt.ts';

/** The season of the driver in the picture. */
export function YazrekSeasonCard() {
  useSceneClass();
  const t = useTranslate();
  const comma = useDecimalComma();
  const locale = useFormatLocale();
  const settings = useSceneValue((config) => config.yazrekSeasonCard ?? yazrekSeasonCard.of.fallback, equal);
  const { isActive, name, drivers } = useYazrekSeason();
  const focusedIdx = useTopic('director', ({ focusedCarIdx }) => focusedCarIdx) ?? null;
  // Live standings know the car, season rows know the custId; this is the bridge between them. A
  // focused car that is not in the list gives undefined, and so no card.
  const custId = useTopic(
    'standings',
    ({ cars }) => cars.find(({ carIdx }) => carIdx === focusedIdx)?.custId,
  );
  const classColour = useClassColours();
  const width = useBoardWidth('yazrek-season-card');
  const { textScale } = settings;

  // A custId of 0 counts as no driver. With a class filter the place is counted within the class:
  // the third of its members gets 3, whatever the overall rank. A class that nobody has falls back
  // to the overall rank, but a driver outside an existing class gives null.
  const found = custId ? placeInView(drivers, custId, settings.classFilter) : null;
  // Called above the early return, as hooks must run in the same order on each render; the second
  // argument turns the picture off while there is no driver to show.
  const car = useYazrekCarArt(custId, settings.showCar && found !== null);
  // Returns the same component with null children, not null itself, so that the card already on
  // screen can play its exit.
  if (!isActive || !found) {
    return (
      <YazrekCard identity="none" className="yz-season" textScale={textScale}>
        {null}
      </YazrekCard>
    );
  }
  const { row, place, className } = found;
  // Counts distinct class names and ignores empty ones: "A", "A" and "" are one class, so no chip
  // is needed to tell drivers apart.
  const hasClasses = new Set(drivers.map(({ carClass }) => carClass).filter(Boolean)).size > 1;
  // With a class view the header already bears the class name, and the chip would repeat it.
  const withChip = !className && hasClasses && row.carClass;
  const hasFlag = settings.showFlag && row.country;
  // Goes through the fixed order of figures, not that of the row, so the cells keep their places
  // from driver to driver. Only undefined is dropped: 0 wins is a figure and is shown. An average
  // finish is cut to one decimal when it is drawn, 4.26 becoming 4.3 in the notation of the
  // locale.
  const stats = yazrekSeasonStatOrder.flatMap((stat) => {
    const value = row.stats?.[stat];
    return value !== undefined && yazrekStatOn(stat, settings) ? [{ stat, value }] : [];
  });
  return (
    <YazrekCard identity={row.custId} className="yz-season" width={width} textScale={textScale}>
      <FrameCover overlay="yazrek-season-card" />
      <header className="air-head yz-season-head" data-slot="header">
        <b className="air-big air-point" data-slot="position">
          <small>P</small>
          {place}
        </b>
        <FittedText
          text={className || name || t('overlay.champ.championship')}
          room={width - 130}
          size={18 * textScale}
          className="air-say"
          slot="headerTitle"
        />
      </header>
      <div className="air-solid" style={classColour(row)}>
        {car && (
          <div className="air-livery is-wall yz-bay">
            <Picture sources={[car]} data-slot="carImage" />
          </div>
        )}
        <p className="yz-id">
          {settings.showCarNumber && row.carNumber && <NumberPlate carNumber={row.carNumber} />}
          {hasFlag && <Flag country={row.country} />}
          <RowName name={row.displayName} size={27 * textScale} />
          {withChip && <ClassChip name={row.carClass} />}
        </p>
        {settings.showTeam && row.team && (
          <p className="yz-line">
            <FittedText text={row.team} room={width - 30} size={20 * textScale} slot="teamName" />
          </p>
        )}
        {settings.showClass && row.carClass && (
          <p className="yz-line">
            <FittedText text={row.carClass} room={width - 30} size={20 * textScale} />
          </p>
        )}
      </div>
      <dl className="air-head yz-stats">
        <div data-slot="pointsBlock">
          <dt className="air-say">{t('overlay.yazrek.season.points')}</dt>
          <dd className="air-num" data-slot="points">
            {writeNumber(row.confirmedPoints, comma)}
          </dd>
        </div>
        {stats.map(({ stat, value }) => (
          <div key={stat} data-slot="statCell">
            <dt className="air-say" data-slot="statLabel">
              {t(YAZREK_SEASON_STAT_KEY[stat])}
            </dt>
            <dd className="air-num" data-slot="statValue">
              {stat === 'averageFinish' ? (Math.round(value * 10) / 10).toLocaleString(locale) : value}
            </dd>
          </div>
        ))}
      </dl>
    </YazrekCard>
  );
}
