// What the pit pop-up shows now: the cars in the lane, and the stop that the operator has called up.
import equal from 'fast-deep-equal';
import { use, useEffect, useState } from 'react';
import type { SessionPayload, StandingsCar } from '#common/domain/live/payloads.ts';
import { pitPopupConfig } from '#common/domain/scene/pitPopup.ts';
import { lastPitStop, type PitStop } from '#common/race/cardContent.ts';
import { sessionKey } from '#common/race/sessionKeys.ts';
import { stopCount as countedStops } from '#common/race/stopCount.ts';
import { FullSamplesContext } from '../../../core/frame/FullSamplesContext.ts';
import { useForcedShow } from '../../../core/frame/useForcedShow.ts';
import { useFrameCue } from '../../../core/frame/useOverlayCue.ts';
import { useIsNonRace } from '../../../core/live/sessionHooks.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { pitLaneState } from '../../../logic/race/pitGates.ts';
import { pitDeltas } from '../../../logic/race/places.ts';
import { mostPitCards } from './pitCardLooks.ts';
import type { PitCard } from './pitCards.ts';
import { runOn } from './pitCardText.ts';
import { manySampleCards, samplePitCards, unseenPitCard } from './samplePitCards.ts';
import { usePitCards, useReplayHold } from './usePitCards.ts';

/** In the order of their places, from the top; times as they are at this moment. */
export function usePitPopup(): readonly PitCard[] {
  const forced = useForcedShow();
  const isOn = useSceneValue(({ popups }) => popups.pit);
  const order = useSceneValue(({ pitPopup }) => pitPopup.order);
  // Switched off or forced, the hooks still run, as React needs the same hooks in each render; the
  // flag just tells them not to follow the replay.
  const shown = useTrackedCards(isOn && !forced);
  const cue = useCuedStop(!forced);
  // A list of finished or standing cards needs no ticks, so the interval runs while at least one
  // time does.
  const now = useNow(!forced && shown.some(isRunning));
  const most = useMostCards();
  const isFull = use(FullSamplesContext);
  if (forced) return isFull ? manySampleCards(most) : samplePitCards;

  const tracked = isOn ? shown : [];
  // The larger entry position comes first: cars that came in 12th, 3rd and 7th stand as 12, 7, 3.
  // Equal positions fall back to the smaller key, so that they don't swap between renders. With
  // another order the list stays as usePitCards gave it.
  const sorted =
    order === 'position'
      ? tracked.toSorted((a, b) => b.entryPosition - a.entryPosition || a.key - b.key)
      : tracked;
  // A car with a card of its own doesn't get a second one from the cue. Without a cue this
  // compares with undefined and matches nobody.
  const isDoubled = tracked.some(({ carIdx }) => carIdx === cue?.carIdx);
  return [...sorted.map((card) => atTime(card, now)), ...(cue && !isDoubled ? [cue] : [])];
}

const identityOf = (session: SessionPayload) => ({
  kind: session.sessionKind,
  phase: session.racePhase,
  sessionKey: sessionKey(session),
});
const unknownSession = { kind: 'unknown', phase: 'unknown', sessionKey: null } as const;

/** The operator's choice, as far as the look has room for it. */
function useMostCards(): number {
  // A look without an entry sets no limit: with maxCards 6, a room of 4 gives 4, and no entry
  // gives 6.
  const room = mostPitCards[useOverlayThemeId('pit-popup')] ?? Number.POSITIVE_INFINITY;
  return useSceneValue((config) => Math.min(pitPopupConfig(config).maxCards, room));
}

function useTrackedCards(followsReplay: boolean): readonly PitCard[] {
  const maxCards = useMostCards();
  // The limited maxCards replaces the configured one. The selector builds a new object each time,
  // so it is compared by content.
  const settings = useSceneValue((config) => ({ ...pitPopupConfig(config), maxCards }), equal);
  const cars = useTopic('standings', (standings) => standings.cars);
  const session = useTopic('session', identityOf, equal) ?? unknownSession;
  const { offLive, held } = useReplayHold(followsReplay);
  const lane = pitLaneState(settings.showDuring, session.kind, session.phase);
  const cards = usePitCards({ cars, settings, lane, ...session, held });

  // Cards that aren't cleared yet or still wait in the queue are tracked, but not handed on.
  const ready = cards.filter((card) => card.cleared && !card.queued);
  // What the replay shows is no news: only what stands there already stays, for the first moment.
  const [seen, setSeen] = useState<ReadonlySet<number>>(new Set());
  // Joined into text so that the effect depends on the keys themselves: the array is new in each
  // render and would run it each time.
  const keys = ready.map(({ key }) => key).join();
  useEffect(() => {
    // While off live the set stays as it was at the last live moment. Splitting an empty text
    // would give one part that Number turns into 0, hence the check for no keys.
    if (!offLive) setSeen(new Set(keys ? keys.split(',').map(Number) : []));
  }, [offLive, keys]);
  // Once the hold begins nothing stands any more; before that, off live, the cards already seen
  // may stay.
  if (held) return [];
  return offLive ? ready.filter(({ key }) => seen.has(key)) : ready;
}

/**
 * Both topics are followed just while the cue is on. The stop is a new object for each update, so
 * equal keeps one with the same content from counting as a change.
 */
function useCuedStop(enabled: boolean): PitCard | null {
  const { on, shot } = useFrameCue();
  const isCued = enabled && on;
  const focusedIdx = useTopic('director', (director) => director.focusedCarIdx, Object.is, isCued);
  const byClass = useSceneValue(({ pitPopup }) => pitPopup.positionMode === 'class');
  const stop = useTopic(
    'standings',
    (field) => {
      const last = lastPitStop(field.cars, focusedIdx);
      return last && { ...last, cycleDelta: pitDeltas(last.car, byClass).cycle };
    },
    equal,
    isCued,
  );
  const isNonRace = useIsNonRace();
  return stop ? pitCueCard(stop, shot, isNonRace) : null;
}

/** Another key for each showing, so that it enters anew. */
export function pitCueCard(
  { car, laneSec, boxSec, stopCount, cycleDelta }: PitStop,
  shot: number,
  isNonRace: boolean,
): PitCard {
  // The spread comes first, so that what is known of the stop overrides the defaults. For shot 2
  // and carIdx 15 the key is -(100000 + 2000 + 15) = -102015; a carIdx below 1000 keeps the
  // showings apart. The count includes this stop, so the car entered with one fewer.
  return {
    ...unseenPitCard,
    ...identity(car),
    key: -(100_000 + shot * 1000 + car.carIdx),
    // Laps after the stop nobody knows any more.
    entryPosition: car.pitFrom?.position ?? 0,
    stopCount,
    entryStops: stopCount - 1,
    stopsMissed: countedStops(car, isNonRace) === null,
    laneSec,
    boxSec,
    cycleDelta,
  };
}

function identity(car: StandingsCar) {
  const { carIdx, custId, carNumber, driverName, team, classColor, position, classPosition } = car;
  return { carIdx, custId, carNumber, driverName, team, classColor, position, classPosition };
}

/**
 * A lane time that is held counts as well, as long as the card is live.
 */
function isRunning({ live, laneSec, boxLive }: PitCard): boolean {
  return live && (laneSec !== null || boxLive);
}

/**
 * Works on a copy, so the stored card keeps its seconds and the moment they belong to, and each
 * render reckons from there instead of adding up. A held lane time stands still while the box time
 * may still run.
 */
function atTime(card: PitCard, nowMs: number): PitCard {
  const { live, laneHeld, laneSec, laneAt, boxLive, boxSec, boxAt } = card;
  return {
    ...card,
    laneSec: live && !laneHeld && laneSec !== null ? runOn(laneSec, laneAt, nowMs) : laneSec,
    boxSec: boxLive && boxSec !== null ? runOn(boxSec, boxAt, nowMs) : boxSec,
  };
}

/** The wall clock, ten times a second while somebody needs it. */
function useNow(enabled: boolean): number {
  // The count itself is never read: setting it causes the render that reads the clock anew.
  const [, setTicks] = useState(0);
  useEffect(() => {
    if (!enabled) return;
    const tick = setInterval(() => setTicks((ticks) => ticks + 1), 100);
    return () => clearInterval(tick);
  }, [enabled]);
  return Date.now();
}
