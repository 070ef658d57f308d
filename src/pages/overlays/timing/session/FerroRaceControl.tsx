/*
 * Gathers what race control says from several sources into cards of one shape and draws the newest
 * under a common head. useCards collects the items in force, flag events, the called-up penalty
 * and the announcement; useArrivals remembers lap, flag and order for each card key, which gives
 * the sorting and the lap shown. The keys hold it together: they drop the double of a called-up
 * card, carry its arrival from render to render and let AnimatePresence tell who comes and goes.
 */
import './session.css';
import './penalty.css';
import './ferroRaceControl.css';
import '../../kit/ferro/ferro.css';
import './sessionTexts.ts';
import equal from 'fast-deep-equal';
import { AnimatePresence, motion, type TargetAndTransition } from 'motion/react';
import { type CSSProperties, useState } from 'react';
import type { SimFlag } from '#common/domain/enums.ts';
import { useOverlayName } from '../../../core/drivers/useOverlayName.ts';
import { FrameCover } from '../../../core/frame/FrameCover.tsx';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { motionReduced } from '../../../core/page/pageKind.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { ferroLapOf } from '../../../logic/ferro/ferroLapOf.ts';
import { penaltyBySeq } from '../../../logic/ferro/useRaceControlEvents.ts';
import { lapCountsOf } from '../../../logic/race/lapDisplay.ts';
import { DriverName } from '../../kit/DriverName.tsx';
import { FittedText } from '../../kit/FittedText.tsx';
import { FerroLamps } from '../../kit/ferro/FerroLamps.tsx';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import {
  announcementCard,
  announcementKey,
  flagCard,
  itemCard,
  itemsInForce,
  type RaceControlCard,
} from './ferroRaceControl.ts';
import type { PenaltyLookProps } from './penaltyLooks.ts';
import { StackPlace } from './StackPlace.tsx';
import { useRaceControlItems } from './useRaceControlItems.ts';

/**
 * Cut after sorting. Older cards keep their arrival while out of sight and can return when a newer
 * one goes.
 */
const MOST_CARDS = 3;
/** From head to head. */
const STEP_PX = 68;

/** All that race control says, the newest on top: penalties, flags, the safety car, the pit lane, announcements. */
export function FerroRaceControl(props: PenaltyLookProps) {
  const t = useTranslate();
  const cards = useCards(props);
  return (
    <AnimatePresence>
      {cards.length > 0 && (
        <motion.div
          className="penalties"
          initial={{ opacity: 0 }}
          animate={{ opacity: 1 }}
          exit={{ opacity: 0, transition: { duration: 0.32, delay: 0.2 } }}
          transition={{ duration: 0.32 }}
        >
          <FrameCover overlay="penalty" />
          <div className="air-card">
            <div className="air-head ferro-rc-head">
              <i />
              <b className="air-say" data-slot="headerTitle">
                {t('overlay.penalty.ferro.raceControl')}
              </b>
            </div>
          </div>
          <div className="ferro-rc-cards">
            <AnimatePresence initial={false}>
              {cards.map((card, index) => (
                <StackPlace key={card.key} y={index * STEP_PX} className="penalty-place">
                  <motion.div {...(motionReduced() ? fade : reveal)}>
                    <Card card={card} />
                  </motion.div>
                </StackPlace>
              ))}
            </AnimatePresence>
          </div>
        </motion.div>
      )}
    </AnimatePresence>
  );
}

/**
 * Shared by fade and reveal, so a card leaves the same way however it came.
 */
const exit = { opacity: 0, transition: { duration: 0.3 } };
/**
 * Taken when motion is reduced: opacity only, without the wipe.
 */
const fade = { initial: { opacity: 0 }, animate: { opacity: 1 }, exit };
/** Uncovered from the left. */
const reveal: Record<keyof typeof fade, TargetAndTransition> = {
  initial: { opacity: 1, clipPath: 'inset(0% 100% 0% 0%)' },
  animate: {
    opacity: 1,
    clipPath: 'inset(0% 0% 0% 0%)',
    transition: { duration: 0.48, ease: [0.65, 0, 0.35, 1] },
  },
  exit,
};

/**
 * With a car, name and title stand side by side in 186 and 196 px; without one the title has
 * CALL_PX to itself.
 */
const NAME_PX = 186;
const TITLE_PX = 196;
const CALL_PX = 462;
/** As many as one line holds. */
const TITLE_LETTERS = 40;
/**
 * Measured against lap and detail joined, not the detail alone.
 */
const DETAIL_LETTERS = 62;

function Card({ card: { tone, car, title, detail, lap } }: { card: RaceControlCard }) {
  const t = useTranslate();
  const nameOf = useOverlayName('penalty');
  // A missing lap or an empty detail drops out together with the dot, so a lap alone reads without
  // a separator.
  const about = [lap && t('overlay.penalty.ferro.lap', { n: lap }), detail].filter(Boolean).join(' · ');
  // Only a card without a car can turn long, from 41 letters of title or 63 of the line below. The
  // long form shows title and detail but not the lap.
  const isLong = !car && (title.length > TITLE_LETTERS || about.length > DETAIL_LETTERS);
  return (
    <div className="air-card ferro-rc" data-tone={tone} data-slot="card">
      <div className="air-solid ferro-rc-body">
        <span className="air-head ferro-rc-sign">
          <FerroLamps tone={tone} />
        </span>
        {car && <NumberPlate carNumber={car.carNumber} className="ses-no" />}
        {isLong ? (
          <LongCall title={title} detail={detail} />
        ) : (
          <div className="ferro-rc-words">
            {car ? (
              <DriverName name={nameOf(car)} room={NAME_PX} size={27} />
            ) : (
              <FittedText text={title} room={CALL_PX} size={27} className="air-say" />
            )}
            {about && <FittedText text={about} room={car ? NAME_PX : CALL_PX} size={17} />}
          </div>
        )}
        {car && title && (
          <FittedText
            text={title}
            room={TITLE_PX}
            size={21}
            className="air-say ferro-rc-sanction"
            slot="reason"
          />
        )}
      </div>
    </div>
  );
}

/** What an operator has written at length: in two lines, or as many as it needs. */
function LongCall({ title, detail }: Pick<RaceControlCard, 'title' | 'detail'>) {
  // The stylesheet gets the letters of both parts as --len; the dot between them isn't counted.
  const style = { '--len': title.length + detail.length } as CSSProperties;
  return (
    <p className="ferro-rc-long" style={style}>
      <b>{title}</b>
      {detail && ` · ${detail}`}
    </p>
  );
}

function useCards({ isOn, announces, events, cue, sample }: PenaltyLookProps): readonly RaceControlCard[] {
  const t = useTranslate();
  const nameOf = useOverlayName('penalty');
  const items = useRaceControlItems(isOn);
  const announcement = useTopic('session', (session) => session.announcement?.trim()) ?? '';
  const flag = useTopic('liveData', (live) => live.flag) ?? 'none';
  const lap = useLeadersLap();

  // Race control itself reports all other flags.
  const flags = sample ? [sample] : events.filter((event) => event.flag === 'meatball');
  // While isOn is false no item becomes a card. Items for which itemCard gives nothing vanish in
  // the empty array.
  const news = isOn ? itemsInForce(items).flatMap((item) => itemCard(item, t, nameOf) ?? []) : [];
  // A sample stands in for the cue, as it does for the events. The called-up card replaces a news
  // card of the same key, so that one penalty isn't listed twice.
  const called = useCalledUp(sample ? null : cue);
  const cards = [
    ...news.filter(({ key }) => key !== called?.key),
    ...flags.map((event) => flagCard(event, t)),
    ...(called ? [called] : []),
  ];
  const isAnnounced = announces && announcement !== '';
  // Has to see the announcement's key before that card is built, because the card takes the flag
  // stored at its arrival.
  const arrivals = useArrivals(
    [...cards.map(({ key }) => key), ...(isAnnounced ? [announcementKey(announcement)] : [])],
    { lap, flag },
  );
  if (isAnnounced) {
    // The flag from when the announcement came, so a later change of flag leaves its card as it
    // was.
    const before = arrivals.get(announcementKey(announcement));
    cards.push(announcementCard(announcement, before?.flag ?? flag));
  }
  const orderOf = ({ key }: RaceControlCard) => arrivals.get(key)?.order ?? 0;
  // An undefined lap is filled with the lap of arrival. A null one means that the lap is unknown,
  // and it stays null.
  return cards
    .sort((a, b) => orderOf(b) - orderOf(a))
    .slice(0, MOST_CARDS)
    .map((card) => ({
      ...card,
      lap: card.lap === undefined ? (arrivals.get(card.key)?.lap ?? null) : card.lap,
    }));
}

/** What the operator calls up can be laps old. Of a flag that race control gave no penalty for nobody knows how many. */
function useCalledUp(cue: PenaltyLookProps['cue']): RaceControlCard | null {
  const t = useTranslate();
  const nameOf = useOverlayName('penalty');
  // Hooks must run at every render, so 0 stands in without a cue; the early return below then
  // drops the result.
  const seq = cue?.id ?? 0;
  const penalty = useTopic('session', ({ raceControl }) => penaltyBySeq(raceControl, seq), equal);
  if (!cue) return null;
  const item = penalty && ({ key: `pen:${seq}`, kind: 'penalty', penalty, team: cue.team } as const);
  // Without a penalty, or when itemCard gives nothing for it, the plain flag card is used. Its lap
  // is set to null so that useCards doesn't put the current lap on an old flag.
  return (item && itemCard(item, t, nameOf)) || { ...flagCard(cue, t), lap: null };
}

/** Outside races everybody drives laps of his own. */
function useLeadersLap(): number | null {
  const counts = useTopic(
    'session',
    (session) => (session.sessionKind === 'race' ? lapCountsOf(session) : null),
    equal,
  );
  // Null outside races, and also until standings have come.
  return useTopic('standings', ({ cars }) => (counts ? ferroLapOf(counts, cars).lap : null)) ?? null;
}

interface Moment {
  readonly lap: number | null;
  readonly flag: SimFlag;
}

/** How the race stood when each card came, and which came first. A card that comes back is new. */
function useArrivals(
  keys: readonly string[],
  moment: Moment,
): ReadonlyMap<string, Moment & { readonly order: number }> {
  const [arrivals, setArrivals] = useState<ReadonlyMap<string, Moment & { order: number }>>(new Map());
  // Equal size and every key known means the same set, so the old map is returned and no state is
  // set. This needs unique keys: a double one would keep the sizes apart and set the state at each
  // render without end.
  if (arrivals.size === keys.length && keys.every((key) => arrivals.has(key))) return arrivals;
  let order = Math.max(0, ...[...arrivals.values()].map((arrival) => arrival.order));
  // Known keys keep their moment, missing ones are forgotten, new ones count on from the highest
  // order. If 1 and 3 remain, the next card gets 4. Of several that arrive together, the last in
  // the list ends up on top.
  const next = new Map(keys.map((key) => [key, arrivals.get(key) ?? { ...moment, order: ++order }] as const));
  // Setting state during render makes React render again at once; this pass already works with the
  // new map.
  setArrivals(next);
  return next;
}
