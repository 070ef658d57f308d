/*
 * Shows one grid row as two large cards between a bar with the row's title and a bar with the cars
 * of the next row. `WalkRow` looks the row up by its index and sets the delays; each `CarCard`
 * then gathers name, lap, gap and tray for its own car. Positions come in two kinds that must not
 * be mixed up: `overallPosOf` is the number printed on the card, while `boxPosOf` is the one that
 * decides who is on pole, also within a class. Values that are missing leave out their line or
 * cell rather than show an empty one.
 */
import { motion, type TargetAndTransition } from 'motion/react';
import { countryAlpha3 } from '#common/domain/countries.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { useSceneValue } from '../../../../core/scene/useSceneValue.ts';
import { formatFixed, formatLicence } from '../../../../core/texts/locale.ts';
import { useFormatLocale, useTranslate } from '../../../../core/texts/useTranslate.ts';
import { DriverName } from '../../../kit/DriverName.tsx';
import { FittedText } from '../../../kit/FittedText.tsx';
import { NumberPlate } from '../../../kit/NumberPlate.tsx';
import { useRoom } from '../../../kit/useRoom.ts';
import { CarPicture } from '../CarPicture.tsx';
import { carsOfRow, type GridField } from '../gridField.ts';
import { useWalkCars } from './useWalkCars.ts';
import { signedGap } from './walkFacts.ts';

interface Props {
  field: GridField;
  index: number;
}

/**
 * Seconds until the second car's card comes in; later rows wait a little longer, as the row before
 * them is still leaving.
 */
const SECOND_DELAY = { first: 0.15, later: 0.2 };
/**
 * Added for the pole car, so the better place comes last: 0.15 s and then 0.33 s in the front row,
 * 0.2 s and then 0.38 s in later ones.
 */
const POLE_LATER = 0.18;
/** For a value in the tray below a car, by the width of its place. */
const TRAY_PX = 155;

/** The two cars of a row, and who stands behind them. */
export function WalkRow({ field, index }: Props) {
  const t = useTranslate();
  const row = field.rows[index];
  // The field can change while the walk is on, so the index may point past its end.
  if (!row) return null;
  // `second` is missing where a row has one car; the row then has a single card and a single
  // place. The title goes by `boxPosOf(pole)` and not by the index, so with several classes each
  // row that starts with a class pole is called the front row.
  const { pole, second, className } = row;
  const places = carsOfRow(row).map((car) => `P${field.overallPosOf(car)}`);
  const delay = index === 0 ? SECOND_DELAY.first : SECOND_DELAY.later;
  // Three evenly spaced keyframes keep the row fully visible for the first half of the 0.42 s and
  // fade it in the second. A plain fade from the start would cover up the exits of the bars and
  // cards inside.
  return (
    <motion.div className="fw-row" exit={{ opacity: [1, 1, 0], transition: { duration: 0.42 } }}>
      <motion.header {...barMove} className="air-card">
        <div className="air-head fw-bar">
          <span>
            {t('overlay.gridScreen.title')}
            {field.multiClass && className && ` · ${className}`}
          </span>
          <b className="air-say" data-slot="headerTitle">
            {field.boxPosOf(pole) === 1
              ? t('overlay.grid.ferro.frontRow')
              : t('overlay.grid.row', { n: index + 1 })}
          </b>
          <span className="fw-places">
            {t('overlay.grid.ferro.gridLabel')} <b>{places.join(' · ')}</b>
          </span>
        </div>
      </motion.header>
      <CarCard car={pole} field={field} delay={delay + POLE_LATER} />
      {second && <CarCard car={second} field={field} delay={delay} />}
      <NextBar field={field} index={index + 1} />
    </motion.div>
  );
}

/**
 * One car with everything known about it. The lap line, with its gap, is there only if `lapOf`
 * gives a text, and the tray only if at least one of its cells has a value.
 */
function CarCard({ car, field, delay }: { car: StandingsCar; field: GridField; delay: number }) {
  const t = useTranslate();
  const locale = useFormatLocale();
  const { styleOf, splitNameOf, lapOf } = useWalkCars();
  const tune = useSceneValue((config) => config.grid.asphaltTune);
  const scale = useSceneValue((config) => config.grid.asphaltScale);
  // First in its box but not in the whole field means pole of a class: a car with box position 1
  // and place 7 gets the words for the class pole, one with place 1 those for the pole position.
  const isPole = field.boxPosOf(car) === 1;
  const place = field.overallPosOf(car);
  const { lead, surname } = splitNameOf(car);
  const lap = lapOf(car);
  // `width` is used twice and has to fit both: as the share of the grid column and, times
  // `TRAY_PX`, as the room for the text. The team gets 1.4 × 155 = 217 px, the others 116.25 px
  // each. Cells without a value are dropped first, so the remaining columns spread over the whole
  // tray. An iRating of 0 or null counts as no value.
  const tray = [
    { label: t('overlay.grid.ferro.team'), value: car.team?.trim().toUpperCase(), width: 1.4 },
    {
      label: t('overlay.grid.ferro.irating'),
      value: car.iRating !== null && car.iRating > 0 && formatFixed(locale, car.iRating),
      width: 0.75,
    },
    { label: t('overlay.grid.ferro.licence'), value: formatLicence(locale, car.licString), width: 0.75 },
  ].filter(({ value }) => value);
  // The operator's tuning reaches the sheet as custom properties. A `carW` of 1060 at scale 1
  // gives a picture 420 px wide, and other values change it in proportion; the offsets are added
  // to a base of 145 and 36 px.
  return (
    <motion.article
      {...cardMove(delay)}
      className="air-card fw-card"
      data-slot="slot"
      style={
        {
          ...styleOf(car),
          '--ferro-gw-car-w': `${(420 * tune.carW * scale) / 1060}px`,
          '--ferro-gw-car-x': `${tune.carX + 145}px`,
          '--ferro-gw-car-y': `${tune.carY + 36}px`,
        } as Record<string, string>
      }
    >
      <div className="air-solid air-livery fw-card-main">
        <b className="fw-ghost" aria-hidden="true">
          {car.carNumber}
        </b>
        <p className="air-say fw-place" data-slot="position">
          {isPole ? (
            t(place > 1 ? 'overlay.gridIntro.classPole' : 'overlay.grid.ferro.polePosition')
          ) : (
            <>
              {t('overlay.grid.ferro.gridLabel')} P{place}
            </>
          )}
        </p>
        <CarPicture car={car} className="fw-car" />
        <div className="fw-name">
          <NumberPlate carNumber={car.carNumber} />
          <div>
            <p className="air-note">
              <FittedText
                text={[lead.toUpperCase(), countryAlpha3(car.country)].filter(Boolean).join(' · ')}
                room={430}
                size={24}
                className=""
              />
            </p>
            <DriverName name={surname.toUpperCase()} room={430} size={50} />
          </div>
        </div>
        {lap && (
          <p className="fw-lap" data-slot="lapTime">
            <span className="air-note">{t('overlay.grid.ferro.qualifying')}</span>
            <b className="air-big">{lap}</b>
            <Gap car={car} field={field} isPole={isPole} />
          </p>
        )}
      </div>
      {tray.length > 0 && (
        <footer
          className="air-head air-cells fw-tray"
          style={{ gridTemplateColumns: tray.map(({ width }) => `minmax(0, ${width}fr)`).join(' ') }}
        >
          {tray.map(({ label, value, width }) => (
            <div key={label}>
              <span className="air-note">{label}</span>
              <b>
                <FittedText text={value || ''} room={TRAY_PX * width} size={24} className="" />
              </b>
            </div>
          ))}
        </footer>
      )}
    </motion.article>
  );
}

/**
 * The pole car shows its lead over the next one, other cars their gap to the pole. The outer span
 * is rendered even without a text, because its `ref` is what `useRoom` measures.
 */
function Gap({ car, field, isPole }: { car: StandingsCar; field: GridField; isPole: boolean }) {
  const t = useTranslate();
  const [place, room] = useRoom(220);
  const [figure, words] = isPole ? poleLead(car, field, t) : gapToPole(car, field, t);
  // The joined text is the same words as the children below it, and has to stay so: it is the
  // string handed over for fitting, while the children only add the bold figure.
  const text = [figure, words].filter(Boolean).join(' ');
  return (
    <span ref={place} className="air-rest">
      {text && (
        <FittedText text={text} room={room} size={24} className="">
          <b>{figure}</b> {words}
        </FittedText>
      )}
    </span>
  );
}

/**
 * `figure` is set in bold, `words` follow it. Either may be empty, and with both empty no text is
 * drawn.
 */
type GapWords = readonly [figure: string, words: string];

function poleLead(car: StandingsCar, field: GridField, t: Translate): GapWords {
  // The class has to match as well, since each class has its own second place.
  const chaser = field.cars.find((one) => one.classId === car.classId && field.boxPosOf(one) === 2);
  // No second car and a second car without a gap both end as 0, and so does a gap of exactly 0.
  // The pole word then stands alone, without a lead of 0.000.
  const lead = chaser ? (field.qualGapOf(chaser) ?? 0) : 0;
  const by = lead > 0 ? t('overlay.grid.ferro.poleBy', { gap: lead.toFixed(3) }) : '';
  return [t('overlay.grid.ferro.pole'), by];
}

function gapToPole(car: StandingsCar, field: GridField, t: Translate): GapWords {
  const gap = field.qualGapOf(car);
  // Only null means that there is no gap; 0 is a real one and is shown.
  if (gap === null) return ['', ''];
  const pole = field.cars.find((one) => one.classId === car.classId && field.boxPosOf(one) === 1);
  // Decides between the words for the class pole and the pole: a gap measured in a class whose
  // first car starts at place 7 must not read as one to the overall pole. If no such car is found,
  // the plain words are used.
  const isClassPole = pole !== undefined && field.overallPosOf(pole) > 1;
  return [signedGap(gap), t(isClassPole ? 'overlay.grid.ferro.toClassPole' : 'overlay.grid.ferro.toPole')];
}

/**
 * `index` is already that of the next row: with row index 3 on air it is 4, and the bar announces
 * row 5. Past the last row the lookup gives undefined, and the bar says that this was the final
 * row, with the size of the field; a field of one row gets only the number of cars, in singular or
 * plural.
 */
function NextBar({ field, index }: { field: GridField; index: number }) {
  const t = useTranslate();
  const { styleOf, nameOf } = useWalkCars();
  const next = field.rows[index];
  const cars = next ? carsOfRow(next) : [];
  return (
    <motion.footer {...barMove} className="air-card fw-next">
      <div className="air-head fw-bar">
        {next ? (
          <>
            <span>{t('overlay.grid.ferro.next')}</span>
            <b className="air-say">{t('overlay.grid.row', { n: index + 1 })}</b>
            {cars.map((car) => (
              <span key={car.carIdx} className="fw-who" style={styleOf(car)}>
                P{field.overallPosOf(car)}
                <NumberPlate carNumber={car.carNumber} />
                <DriverName name={nameOf(car).toUpperCase()} room={300} size={24} list="next" />
              </span>
            ))}
          </>
        ) : (
          <>
            <b className="air-say">{t('overlay.grid.ferro.finalRow')}</b>
            <span>
              {field.rows.length > 1
                ? t('overlay.grid.ferro.fieldRows', { cars: field.cars.length, rows: field.rows.length })
                : t(field.cars.length === 1 ? 'overlay.cars.one' : 'overlay.cars.other', {
                    n: field.cars.length,
                  })}
            </span>
          </>
        )}
      </div>
    </motion.footer>
  );
}

/**
 * A cubic Bézier curve that starts fast and settles slowly. `as const` keeps it a tuple of four
 * numbers, and the spread gives each move its own copy.
 */
const ease = [0.16, 1, 0.3, 1] as const;
type Move = Record<'initial' | 'animate' | 'exit', TargetAndTransition>;

/**
 * Shared by the bars above and below the cards. They start after 0.12 s, before either card, so
 * the row is named before its cars appear.
 */
const barMove: Move = {
  initial: { opacity: 0, x: -24 },
  animate: { opacity: 1, x: 0, transition: { duration: 0.45, ease: [...ease], delay: 0.12 } },
  exit: { opacity: 0, x: -24, transition: { duration: 0.42, ease: 'easeIn', opacity: { duration: 0.18 } } },
};

/**
 * A function because each card has its own delay. It applies to the entrance only; both cards of a
 * row leave together, invisible after 0.18 s and at rest after 0.36 s, within the 0.42 s that the
 * row itself takes.
 */
const cardMove = (delay: number): Move => ({
  initial: { opacity: 0, y: 28 },
  animate: { opacity: 1, y: 0, transition: { duration: 0.5, ease: [...ease], delay } },
  exit: { opacity: 0, y: 28, transition: { duration: 0.36, ease: 'easeIn', opacity: { duration: 0.18 } } },
});
