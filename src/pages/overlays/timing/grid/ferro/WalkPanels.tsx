/*
 * Draws the two panels around the walk: the front row with the race facts before it, and the
 * summary of the field after it. Both take the cars from `field`, the facts from the session topic
 * through `useFacts`, and names, colours and laps from `useWalkCars`. Missing values travel as
 * null or an empty string and are filtered out just before they are drawn, so that no label or
 * separator is left without its value. `WalkFinal` only gathers the values; `Panel` lays them out
 * and drops the empty rows.
 */
import equal from 'fast-deep-equal';
import { motion, type TargetAndTransition } from 'motion/react';
import type { CSSProperties, ReactNode } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { useTopic } from '../../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { useTheme } from '../../../../core/theme/useTheme.ts';
import { DriverName } from '../../../kit/DriverName.tsx';
import { FittedText } from '../../../kit/FittedText.tsx';
import { NumberPlate } from '../../../kit/NumberPlate.tsx';
import { useRoom } from '../../../kit/useRoom.ts';
import { CarPicture } from '../CarPicture.tsx';
import { carsOfRow, type GridField, timesWithin } from '../gridField.ts';
import type { GridLabels } from '../useGridLabels.ts';
import { useWalkCars } from './useWalkCars.ts';
import { signedGap, type WalkFacts, walkFacts } from './walkFacts.ts';

interface Props {
  field: GridField;
  labels: GridLabels;
}

/** Before the walk: the front row, and what kind of race it will be. */
export function WalkTitle({ field }: Pick<Props, 'field'>) {
  const t = useTranslate();
  // Each fact may be an empty string; the filter below drops it, so no stray dot is left between
  // the others.
  const { distance, start, conditions } = useFacts();
  const [front] = field.rows;
  if (!front) return null;
  return (
    <motion.article {...panelMove} className="air-card fw-panel fw-front">
      <header className="air-head">
        <h1 className="air-say" data-slot="headerTitle">
          {t('overlay.gridScreen.title')}
        </h1>
        <FactLine text={[distance, start, conditions].filter(Boolean).join(' · ')} size={28} />
      </header>
      {carsOfRow(front).map((car) => (
        <FrontCar key={car.carIdx} car={car} place={field.overallPosOf(car)} />
      ))}
    </motion.article>
  );
}

/** On one line, in what the words beside it leave. */
function FactLine({ text, size }: { text: string; size: number }) {
  const [place, room] = useRoom(600);
  return (
    <p ref={place} className="air-rest fw-facts">
      <FittedText text={text} room={room} size={size} className="" />
    </p>
  );
}

/**
 * `place` is the position in the whole field: only 1 gets the words for the pole, other cars get
 * the grid label with their number. `lead` is the part of the name before the surname and has its
 * own line only where there is one.
 */
function FrontCar({ car, place }: { car: StandingsCar; place: number }) {
  const t = useTranslate();
  const { lapOf, splitNameOf, styleOf } = useWalkCars();
  const { lead, surname } = splitNameOf(car);
  return (
    <section className="air-solid air-livery" style={styleOf(car)} data-slot="slot">
      <div>
        <p className="air-say" data-slot="position">
          {place === 1
            ? t('overlay.grid.ferro.polePosition')
            : `${t('overlay.grid.ferro.gridLabel')} P${place}`}
        </p>
        <span className="fw-who">
          <NumberPlate carNumber={car.carNumber} />
          <span>
            {lead && (
              <em>
                <FittedText text={lead} room={400} size={24} className="" />
              </em>
            )}
            <DriverName name={surname} room={400} size={50} />
          </span>
        </span>
        <b className="air-big" data-slot="lapTime">
          {lapOf(car)}
        </b>
      </div>
      <CarPicture car={car} className="fw-front-car" />
    </section>
  );
}

/** After the last row: how close the field is. */
export function WalkFinal({ field, labels }: Props) {
  const t = useTranslate();
  const facts = useFacts();
  const { lapOf } = useWalkCars();
  const { cars, multiClass, qualGapOf } = field;
  // The first two cars count as pole and second, so this relies on `field.cars` being in grid
  // order.
  const [pole, second] = cars;
  if (!pole) return null;
  // The time that holds the first `count` cars, or null where it would say nothing true: with
  // several classes, or with fewer cars than asked for. With 8 cars, `within(10)` is null and its
  // row falls out, while `within(cars.length)` still covers all 8.
  const within = (count: number) => {
    const sec = multiClass || cars.length < count ? null : timesWithin(cars.slice(0, count));
    return sec === null ? null : signedGap(sec);
  };
  // Undefined without a second car, null without a gap. The check for a number further down lets a
  // gap of 0 through, which a plain truth test would drop.
  const secondGap = second && qualGapOf(second);
  return (
    <Panel
      kicker={[labels.session, labels.track]}
      lines={[t('overlay.grid.ferro.final.l1'), t('overlay.grid.ferro.final.l2')]}
      ghost={String(cars.length)}
      meta={[
        [t('overlay.grid.ferro.pole'), <Car key="pole" car={pole} value={lapOf(pole)} />],
        [
          t('overlay.grid.ferro.frontRow'),
          second && (
            <Car
              key="second"
              car={second}
              value={typeof secondGap === 'number' ? signedGap(secondGap) : null}
            />
          ),
        ],
        [t('overlay.grid.ferro.top10'), within(10)],
        [t('overlay.grid.ferro.fullField'), within(cars.length)],
        [t('overlay.grid.ferro.start'), [facts.start, facts.distance].filter(Boolean).join(' · ')],
      ]}
    >
      <b className="air-big">{t('overlay.grid.ferro.starters', { n: cars.length })}</b>
      <span>{labels.track}</span>
      <FactLine text={facts.conditions} size={24} />
    </Panel>
  );
}

/**
 * A `value` of null renders nothing, so the car then stands there with plate and name alone.
 */
function Car({ car, value }: { car: StandingsCar; value: string | null }) {
  const { nameOf, styleOf } = useWalkCars();
  return (
    <span className="fw-who" style={styleOf(car)}>
      <NumberPlate carNumber={car.carNumber} />
      <DriverName name={nameOf(car)} room={400} size={32} />
      {value}
    </span>
  );
}

/**
 * Stands in until the session topic has a value. Its empty strings fall out of the joined lines
 * just like a fact that is missing.
 */
const noFacts: WalkFacts = { conditions: '', distance: '', start: '' };

function useFacts(): WalkFacts {
  const t = useTranslate();
  const imperial = useSceneValue((config) => config.units === 'imperial');
  // `equal` compares the facts by their content, so a new object with the same texts counts as
  // unchanged while the session keeps sending.
  return useTopic('session', (session) => walkFacts(session, imperial, t), equal) ?? noFacts;
}

/**
 * The labels in `meta` are also the React keys of the rows, so they have to differ from each
 * other.
 */
interface PanelProps {
  kicker: readonly (string | null)[];
  lines: readonly [string, string];
  /** Large behind the words. */
  ghost: string | null;
  /** Rows without a value fall out. */
  meta: readonly (readonly [label: string, value: ReactNode])[];
  /** The tray below. */
  children: ReactNode;
}

/**
 * In characters. A line of 9 still counts as short; one of 10 marks the panel as long, even if the
 * other line is short.
 */
const LONG_LINE = 9;

/**
 * Empty rows are dropped before the delays are counted, so the rest come in at 500, 560, 620 ms
 * without a pause where one is missing. An element such as `Car` counts as a value whatever it
 * renders; null, undefined and an empty string do not.
 */
function Panel({ kicker, lines, ghost, meta, children }: PanelProps) {
  const leagueName = useTheme().theme.brand.leagueName?.trim();
  const isLong = lines.some((line) => line.length > LONG_LINE);
  return (
    <motion.article {...panelMove} className="air-card fw-panel" data-long={isLong ? '' : undefined}>
      <div className="air-solid fw-panel-main">
        <p className="fw-kicker">
          {leagueName && <b>{leagueName}</b>}
          {kicker.filter(Boolean).join(' · ')}
        </p>
        <h1 className="air-say" data-slot="headerTitle">
          <span>{lines[0]}</span>
          <span>{lines[1]}</span>
        </h1>
        <b className="fw-ghost" aria-hidden="true">
          {ghost}
        </b>
        <dl>
          {meta
            .filter(([, value]) => value)
            .map(([label, value], index) => (
              <div key={label} style={{ animationDelay: `${500 + 60 * index}ms` } as CSSProperties}>
                <dt className="air-note">{label}</dt>
                <dd>{value}</dd>
              </div>
            ))}
        </dl>
      </div>
      <footer className="air-head fw-tray">{children}</footer>
    </motion.article>
  );
}

/**
 * On the way out the opacity has its own, shorter time: the panel is invisible after 0.18 s
 * although it moves for 0.36 s. The entrance waits 0.15 s, so the new panel starts when the old
 * one is nearly gone.
 */
const panelMove: Record<'initial' | 'animate' | 'exit', TargetAndTransition> = {
  initial: { opacity: 0, y: 28 },
  animate: { opacity: 1, y: 0, transition: { duration: 0.5, ease: [0.16, 1, 0.3, 1], delay: 0.15 } },
  exit: {
    opacity: 0,
    y: 28,
    transition: { duration: 0.36, ease: 'easeIn', opacity: { duration: 0.18 } },
  },
};
