/*
 * Draws the card of one car on its lap: a header with signs and label, a middle part with picture,
 * number, name and figures, and the readout of the lap below. Cards get new props far more often
 * than their content changes, so a comparison of what is shown decides whether one is drawn again.
 * Picture and figures are looked up by the car, and both are left out on a compact card.
 */
import equal from 'fast-deep-equal';
import { type CSSProperties, memo } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { lapTimeDecimals } from '#common/domain/scene/features.ts';
import type { QualifyingSettings } from '#common/domain/scene/showcaller.ts';
import { BLANK_IMAGE, carAssetUrl, carImageKey } from '../../../core/cars/carImage.ts';
import { useStableCarImage } from '../../../core/cars/useStableCarImage.ts';
import { headshotUrl } from '../../../core/drivers/headshot.ts';
import { useOverlayName } from '../../../core/drivers/useOverlayName.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useFormatLocale, useTranslate } from '../../../core/texts/useTranslate.ts';
import { useDriverStanding } from '../../graphics/championship/useDriverStanding.ts';
import { AlikeDriverName } from '../../kit/AlikeDriverName.tsx';
import { useClassStyle } from '../../kit/classStyle.ts';
import { Flag } from '../../kit/Flag.tsx';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { markPictureFailed, useFirstPicture } from '../../kit/pictures.ts';
import type { HotLapCard } from './callHotLaps.ts';
import { HotLapReadout } from './HotLapReadout.tsx';
import { hotLapFigures } from './hotLapStats.ts';

interface Props {
  card: HotLapCard;
  /** Px. */
  width: number;
  /**
   * Drops the picture and the figures, which leaves number, name and readout.
   */
  compact: boolean;
  settings: Pick<QualifyingSettings, 'picture' | 'stats'>;
  /**
   * Handed on to the readout untouched. It is part of the comparison, so a new value redraws the
   * card.
   */
  sampleTime: number | null;
}

/** From here on a card has room for whole words. */
const WIDE_PX = 470;
const NAME_TYPE = 27;

/** One car on its lap. */
export const HotLapCardView = memo(function HotLapCardView(props: Props) {
  // The width decides more than the size of the box. Below 470 px the sign for the next car uses
  // the short text. At 470 px the name has 470 - 172 - 14 = 284 px beside a picture and 344 px
  // without one.
  const { card, width, compact, settings, sampleTime } = props;
  const { car, label, tone, phase, onAir, next } = card;
  const t = useTranslate();
  const classStyle = useClassStyle();
  // A compact card asks for `none` instead of skipping the call, as hooks have to run on each
  // render. A picture that fails to load is reported by the `onError` below.
  const picture = useFirstPicture(usePictures(car, compact ? 'none' : settings.picture));
  // Beside a picture the number stands with the name.
  const room = width - (picture ? 172 : 112) - 14;
  const nameOf = useOverlayName('hot-lap-cards');
  return (
    <article
      className="air-card hlc-card"
      style={{ ...classStyle(car.classColor), width } as CSSProperties}
      data-tone={tone}
      data-phase={phase}
      data-slot="card"
    >
      <header className="air-head hlc-head">
        {onAir && <b className="air-say air-point hlc-sign">{t('overlay.hotLapCards.onAir')}</b>}
        {next && (
          <b className="air-say hlc-sign is-next">
            {t(width < WIDE_PX ? 'overlay.hotLapCards.next' : 'overlay.hotLapCards.nextToLine')}
          </b>
        )}
        <b className="air-say hlc-label" data-slot="headerTitle">
          {t(`overlay.hotLapCards.label.${label}`)}
        </b>
      </header>
      <div className={picture ? 'air-solid air-livery hlc-who' : 'air-solid hlc-who'}>
        {picture && (
          <img
            src={picture}
            alt=""
            draggable={false}
            data-slot="headshot"
            onError={() => markPictureFailed(picture)}
          />
        )}
        <NumberPlate carNumber={car.carNumber} className={picture ? 'is-small' : undefined} />
        {/* Only cards of one width have names alike: the large one of some looks keeps its letters. */}
        <AlikeDriverName
          of={`hot laps ${width}`}
          car={car}
          chosen={nameOf(car)}
          room={room}
          size={NAME_TYPE}
        />
        {!compact && <Figures car={car} stats={settings.stats} room={width - 118} />}
      </div>
      <HotLapReadout card={card} sampleTime={sampleTime} />
    </article>
  );
}, sameOnCard);

/**
 * The line of small facts under the name, scaled to fill the room it is given.
 */
function Figures({
  car,
  stats,
  room,
}: {
  car: StandingsCar;
  stats: QualifyingSettings['stats'];
  room: number;
}) {
  const t = useTranslate();
  const locale = useFormatLocale();
  const timeDecimals = useSceneValue(lapTimeDecimals);
  // Looked up even when no figure asks for it, since a hook can't depend on the settings.
  const standing = useDriverStanding(car.custId);
  const figures = hotLapFigures(stats, car, {
    locale,
    timeDecimals,
    // A rank of 0 and a driver without a standing both become null.
    rankOf: () => standing?.row.rank || null,
  });
  // Besides drawing no empty line, this keeps the division by `letters` below from meeting a zero.
  if (figures.length === 0) return null;
  // Counts the characters of all labels and texts, plus two for the space around each figure. A
  // label of 2 and a text of 4 count as 8. A flag counts by the length of its country text, not by
  // the width of its image.
  const letters = figures
    .map(({ labelKey, text }) => `${labelKey ? t(labelKey) : ''}  ${text}`)
    .join('').length;
  // The share of the room for one character: 352 px for 16 of them gives 22 px each, from which
  // the sheet can size the type.
  return (
    <div className="hlc-stats" style={{ '--each': room / letters } as CSSProperties}>
      {figures.map(({ stat, labelKey, text }) => (
        <span key={stat} data-slot="statCell">
          {stat === 'flag' ? (
            <Flag country={text} />
          ) : (
            <>
              {labelKey && <small>{t(labelKey)} </small>}
              {text}
            </>
          )}
        </span>
      ))}
    </div>
  );
}

/** The driver, else the car; the number stands for them where there is neither. */
function usePictures(car: StandingsCar, wanted: QualifyingSettings['picture']): readonly (string | null)[] {
  const overrides = useSceneValue(({ carRenderOverrides }) => carRenderOverrides);
  const photo = useTopic('session', ({ driverProfiles }) => driverProfiles?.[car.custId]?.photoHash);
  // With no picture wanted there is no address either, but the image hook after it still has to be
  // called.
  const carUrl = wanted === 'none' ? null : carAssetUrl({ carRenderOverrides: overrides }, car);
  const carImage = useStableCarImage(carUrl, carImageKey(car));
  // Can't move further up, as the hooks above must run first.
  if (wanted === 'none') return [];
  // The order is the preference. The blank image counts as no car picture, so that it does not
  // take the place of the number.
  return [
    wanted === 'photo' ? headshotUrl(car.custId, photo) : null,
    carImage === BLANK_IMAGE ? null : carImage,
  ];
}

/** Rows change with every frame; a card shows little of them. */
function sameOnCard(a: Props, b: Props): boolean {
  // Compares by content, as the objects for card and settings may be new ones with the same
  // values.
  return equal(shownOf(a), shownOf(b));
}

/**
 * Swaps the whole car for the fields listed here and keeps everything else of the card and props.
 * A change in another field of the car does not redraw the card through its props, so a field that
 * the card is to follow has to be added here.
 */
function shownOf({ card: { car, ...card }, ...props }: Props) {
  const { carNumber, driverName, team, classColor, country, iRating, licString, paintUrl } = car;
  const { bestLapTimeSec, lapsCompleted } = car;
  const shown = { carNumber, driverName, team, classColor, country, iRating, licString, paintUrl };
  return { ...props, card, shown, bestLapTimeSec, lapsCompleted };
}
