/*
 * Draws a stack of pit cards, each with the driver, the time in the lane and the places in and
 * out. The stack reads the standings once, finds the car of each card by its index and hands both
 * down; the car can be null, and the card then does without a driver change or a projected place.
 * The typical lane time feeds the text under the time, the bar and the projection. While card.live
 * holds, a card speaks of a stop under way, afterwards of its total and outcome.
 */
import './norvanePit.css';
import { AnimatePresence, motion } from 'motion/react';
import type { CSSProperties } from 'react';
import { isCautionFlag, isPlaced } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { clockText } from '#common/lib/timeText.ts';
import { carByIdx } from '#common/race/carTables.ts';
import { useNamesakes } from '../../../core/drivers/useNamesakes.ts';
import { FrameCover } from '../../../core/frame/FrameCover.tsx';
import { fieldFacts } from '../../../core/frame/fieldFacts.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { useEntrance } from '../../kit/entrance.ts';
import { longestThatFits, nameForms } from '../../kit/nameForms.ts';
import { NvName } from '../../kit/norvane/NvName.tsx';
import { splitNvName } from '../../kit/norvane/nvText.ts';
import { teamColour } from '../../kit/norvane/teamColour.ts';
import { useCardParts } from '../../kit/norvane/useCardParts.ts';
import { RestText } from '../../kit/RestText.tsx';
import { useEasyLetters, useNameRuler } from '../../kit/useNameInRoom.ts';
import { useRoom } from '../../kit/useRoom.ts';
import { rejoinPosition, typicalLaneSec } from './norvanePit.ts';
import type { PitCardLookProps, ShownPitCard } from './pitCardLooks.ts';
import { StackPlace } from './StackPlace.tsx';
import { usePitLift } from './usePitLift.ts';

/**
 * Cards grow upwards, hence the minus: with a lift of 0 the third one stands at -328 px.
 */
const STEP_PX = 164;
/**
 * One shared list, so that cars doesn't change identity at each render before standings come.
 */
const noCars: readonly StandingsCar[] = [];

/** Each stop against the usual time, and the place in which the car comes out. The words of this league are fixed. */
export function NorvanePitCards({ cards }: PitCardLookProps) {
  const cars = useTopic('standings', (standings) => standings.cars) ?? noCars;
  const isMultiClass = useTopic('standings', (field) => !fieldFacts(field).isSingleClass) ?? false;
  const teams = useTopic('session', ({ theme }) => theme?.teamTable);
  const entrance = useEntrance('pit');
  const lift = usePitLift();
  return (
    <div className="nv-pits">
      <AnimatePresence>
        {cards.map((card, index) => {
          const car = carByIdx(cars, card.carIdx);
          return (
            <StackPlace key={card.key} y={-index * STEP_PX - lift} className="nv-pit-place">
              <FrameCover overlay="pit-popup" />
              <motion.div
                className="nv-pit"
                style={{ '--tc': teamColour(teams, car, isMultiClass) } as CSSProperties}
                hidden={card.leavesAtOnce}
                data-slot="card"
                {...entrance}
              >
                <NorvanePitCard card={card} car={car} cars={cars} />
              </motion.div>
            </StackPlace>
          );
        })}
      </AnimatePresence>
    </div>
  );
}

interface CardProps {
  card: ShownPitCard;
  car: StandingsCar | null;
  cars: readonly StandingsCar[];
}

function NorvanePitCard({ card, car, cars }: CardProps) {
  // Tells which parts of the card are to be drawn; the tab, the name and the time don't depend on
  // it.
  const has = useCardParts('pitStop');
  const { live, laneSec } = card;
  const typical = typicalLaneSec(cars, card.carIdx);
  // A change is claimed only when both ids are above 0 and differ, so a missing id doesn't read as
  // another driver.
  const isOtherDriver = car !== null && car.custId > 0 && card.custId > 0 && car.custId !== card.custId;
  const team = [card.team?.trim(), isOtherDriver && 'Driver change'].filter(Boolean).join(' · ');
  return (
    <>
      <div className="nv-pit-tab">
        {live ? 'PIT' : 'OUT'}
        <small>{stopText(card)}</small>
      </div>
      <div className="nv-pit-who">
        {has('number') && <b>{card.carNumber}</b>}
        <div>
          <PitName name={card.driverName} />
          {has('teamLine') && team && <RestText text={team} className="nv-pit-team" />}
        </div>
      </div>
      <div className="nv-pit-time">
        <span>{live ? 'PIT LANE' : 'TOTAL'}</span>
        <b>
          {laneSec === null ? '–' : laneText(laneSec)}
          {laneSec !== null && laneSec < CLOCK_SEC && <i>s</i>}
        </b>
        {has('typical') && typical !== null && (
          <RestText text={`TYPICAL ${typical.toFixed(1)} s`} className="" />
        )}
      </div>
      {(has('inPos') || has('bar') || has('outPos')) && (
        <div className="nv-pit-places">
          {has('inPos') && (
            <span>
              IN <b>{placeText(card.entryPosition)}</b>
            </span>
          )}
          {has('bar') && <LaneBar laneSec={laneSec} typical={typical} />}
          {has('outPos') && <OutPlace card={card} car={car} cars={cars} typical={typical} />}
        </div>
      )}
    </>
  );
}

/** From here on the time reads as a clock: a car that is repaired can stand for an hour. */
const CLOCK_SEC = 100;

/**
 * 23.46 gives 23.5, and the card sets an s after it. From CLOCK_SEC on the s is left out.
 */
function laneText(sec: number): string {
  return sec < CLOCK_SEC ? sec.toFixed(1) : clockText(sec);
}

/** Of the surname's size. */
const FIRST_NAME = 0.62;
const NAME_SIZE = 26;

/** A first name gives way to its initial, then to the surname, before that gets smaller. */
function PitName({ name }: { name: string }) {
  const [place, room] = useRoom(200);
  const themeId = useOverlayThemeId();
  const easy = useEasyLetters(themeId)(room, NAME_SIZE);
  const wide = useNameRuler(themeId);
  // Width of a form as it is drawn, with the first name at its smaller size: 5 wide before a
  // surname of 8 counts 0.62 * 5 + 8 = 11.1.
  const lettersOf = (form: string) => {
    const { first, last } = splitNvName(form);
    return (first ? FIRST_NAME * wide(first) : 0) + wide(last);
  };
  // Namesakes go into the forms, so the choice depends on who else is in the field as well as on
  // the room.
  const forms = nameForms(name, useNamesakes()(name));
  const shown = longestThatFits(forms, easy, easy, lettersOf);
  return (
    <span
      ref={place}
      className="nv-pit-name"
      style={{ '--len': lettersOf(shown), '--room': room } as CSSProperties}
    >
      <NvName name={shown} />
    </span>
  );
}

/**
 * Compares the stops now with those at pit entry. Entered with 1, a live card says STOP 2, and so
 * does a finished one whose count has risen to 2. If the count hasn't risen, served decides
 * between PIT LANE and DRIVE THRU.
 */
function stopText({ live, stopCount, entryStops, stopsMissed, served }: ShownPitCard): string {
  // With stops missed no number is given. A car that left without a new stop still falls through
  // to the last line.
  if (stopsMissed && (live || stopCount > entryStops)) return 'PIT LANE';
  if (live) return `STOP ${entryStops + 1}`;
  if (stopCount > entryStops) return `STOP ${stopCount}`;
  return served ? 'PIT LANE' : 'DRIVE THRU';
}

/** Without a usual time. */
const USUAL_LANE_SEC = 30;

/**
 * With a typical time the bar ends 20% beyond it: 25 s makes a whole of 30 s, the typical mark
 * lies at 0.8333 and 15 s fill half. Longer times stay at 1, and a laneSec of null draws an empty
 * bar.
 */
function LaneBar({ laneSec, typical }: { laneSec: number | null; typical: number | null }) {
  const whole = typical === null ? USUAL_LANE_SEC : typical * 1.2;
  const share = (sec: number) => Math.min(1, sec / whole).toFixed(4);
  const style = { '--v': share(laneSec ?? 0), '--t': typical === null ? undefined : share(typical) };
  return (
    <span
      className="nv-pit-bar"
      style={style as CSSProperties}
      data-typical={typical === null ? undefined : ''}
    >
      <i />
    </span>
  );
}

/** A car that has no time yet has no place either. */
function placeText(place: number): string {
  return isPlaced(place) ? `P${place}` : '–';
}

/**
 * Shows a projection while the car is in, and afterwards the place it has with what it won or
 * lost.
 */
function OutPlace({ card, car, cars, typical }: CardProps & { typical: number | null }) {
  const isCaution = useTopic('liveData', ({ flag }) => isCautionFlag(flag)) ?? false;
  if (card.live) {
    // Under caution most of the others follow it in: until it stands, nobody knows how many.
    const isEarly = isCaution && card.boxSec === null;
    // Needs the car, a typical time and, under caution, a car that already has a box time.
    // Otherwise the span stays empty.
    const place = car && typical !== null && !isEarly ? rejoinPosition(cars, car, typical) : null;
    return place === null ? (
      <span />
    ) : (
      <span>
        REJOIN <b>P{place}</b> PROJ.
      </span>
    );
  }
  const place = card.position;
  // In as 8th and out as 5th gives 3 and ▲3; the other way round gives -3 and ▼3. If either place
  // is missing it is 0 and no arrow is drawn.
  const won = isPlaced(place) && isPlaced(card.entryPosition) ? card.entryPosition - place : 0;
  return (
    <span>
      OUT <b>{placeText(place)}</b>
      {won !== 0 && <b data-won={won > 0 ? '' : undefined}>{won > 0 ? `▲${won}` : `▼${-won}`}</b>}
    </span>
  );
}
