/*
 * Turns the race control feed and the repair flags of the standings into single flashes, shown one
 * at a time. New flashes go into a short queue. The render moves the next valid one into `shown`,
 * and a timer clears it after `holdMs`, which lets the next one up. Penalties shown without a
 * reason are remembered, so that a reason that arrives soon after can be shown as a flash of its
 * own.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { PenaltyRecord, RaceControlBlock } from '#common/domain/live/raceRecords.ts';
import { useSessionReset } from '../../../../core/live/sessionHooks.ts';
import { useTopic } from '../../../../core/live/topicHooks.ts';
import { penaltyBySeq, useRaceControlEvents } from '../../../../logic/ferro/useRaceControlEvents.ts';

/** A penalty of race control, or a car that is called in for repairs. */
export interface PenaltyFlash {
  /**
   * Tells one showing from another, as the timer starts anew when it changes: `pen:12`,
   * `pen:12:reason` for the same penalty with its late reason, or `mb:3` for the third repair
   * call.
   */
  readonly key: string;
  readonly carIdx: number;
  /**
   * Null for a repair call, which therefore can't be cleared and has no reason to wait for.
   */
  readonly penalty: PenaltyRecord | null;
}

/**
 * When the queue is full the oldest go: with a, b and c waiting, d leaves b, c and d.
 */
const MOST_WAITING = 3;
/** A reason that comes later is no news any more, ms. */
const REASON_WAIT = 30_000;

/** One after the other, each for `holdMs`; none while `busy`. */
export function usePenaltyFlashes(busy: boolean, holdMs: number): PenaltyFlash | null {
  const feed = useTopic('session', (session) => session.raceControl) ?? null;
  const [waiting, setWaiting] = useState<readonly PenaltyFlash[]>([]);
  const [shown, setShown] = useState<PenaltyFlash | null>(null);
  /** When those without a reason were shown, by number. */
  const unexplained = useRef(new Map<number, number>());
  const add = (...flashes: readonly PenaltyFlash[]) =>
    setWaiting((before) => [...before, ...flashes].slice(-MOST_WAITING));

  useRaceControlEvents(feed, ({ penalties }) => {
    add(...penalties.filter(({ cleared }) => !cleared).map((penalty) => flashOf(penalty)));
  });
  useRepairCalls((carIdx, count) => add({ key: `mb:${count}`, carIdx, penalty: null }));

  const explain = useEffectEvent((block: RaceControlBlock | null) => {
    // Deleting from a Map while walking through it is allowed in JavaScript, so an entry can go as
    // soon as it is settled.
    for (const [seq, at] of unexplained.current) {
      const penalty = penaltyBySeq(block, seq);
      const isOld = Date.now() - at > REASON_WAIT;
      // Still young and still without a reason: it stays for the next change of the feed.
      if (!isOld && !penalty?.reason?.trim()) continue;
      unexplained.current.delete(seq);
      // The one that is up takes the reason in.
      const isUp = shown?.penalty?.seq === seq;
      // One that is up needs no second flash, because the return value below already reads the
      // newest record. The changed key sets the repeat apart from the first showing.
      if (!isOld && !isUp && penalty && !penalty.cleared)
        add({ ...flashOf(penalty), key: `pen:${seq}:reason` });
    }
  });
  useEffect(() => explain(feed), [feed]);

  const isCleared = ({ penalty }: PenaltyFlash) =>
    penalty !== null && (penaltyBySeq(feed, penalty.seq) ?? penalty).cleared;
  const next = waiting.find((flash) => !isCleared(flash));
  // State is set while rendering, so React renders again at once. Each branch makes its own
  // condition false, which ends the loop: clearing `shown` first, then taking the next one in a
  // later pass.
  if (shown && (busy || isCleared(shown))) setShown(null);
  else if (!busy && !shown && next) {
    setShown(next);
    // Drops the chosen one along with the cleared ones that stood before it.
    setWaiting(waiting.slice(waiting.indexOf(next) + 1));
  }

  const shownKey = shown?.key;
  // Reads the latest feed without being a dependency. If the timer effect depended on the feed,
  // each update would start the hold time over.
  const note = useEffectEvent(() => {
    const penalty = shown?.penalty;
    if (penalty && !penaltyBySeq(feed, penalty.seq)?.reason?.trim())
      unexplained.current.set(penalty.seq, Date.now());
  });
  useEffect(() => {
    if (shownKey === undefined) return;
    note();
    // The third argument is passed on, so this calls `setShown(null)`.
    const timer = setTimeout(setShown, holdMs, null);
    return () => clearTimeout(timer);
  }, [shownKey, holdMs]);

  useSessionReset(() => {
    setWaiting([]);
    setShown(null);
    unexplained.current.clear();
  });
  if (!shown?.penalty) return shown;
  // The record is looked up afresh on each render, so a reason that arrives while the flash is up
  // appears in it.
  return { ...shown, penalty: penaltyBySeq(feed, shown.penalty.seq) ?? shown.penalty };
}

function flashOf(penalty: PenaltyRecord): PenaltyFlash {
  return { key: `pen:${penalty.seq}`, carIdx: penalty.carIdx, penalty };
}

/** Cars that had the flag before the page opened are no news. */
function useRepairCalls(onCall: (carIdx: number, count: number) => void): void {
  // Joined to a string so that the effect below compares by content: a new array on each update
  // would set it off each time.
  const called = useTopic('standings', ({ cars }) =>
    cars
      .filter(({ carFlag }) => carFlag === 'meatball')
      .map(({ carIdx }) => carIdx)
      .join(),
  );
  const before = useRef<string>(undefined);
  const count = useRef(0);
  const tell = useEffectEvent(onCall);
  useEffect(() => {
    const known = before.current?.split(',');
    before.current = called;
    // The first known list only becomes the baseline. With "3" at the start and "3,8" next, only
    // car 8 is told. An empty string counts as known, so a first flag after it is told as well.
    if (!known || !called) return;
    for (const carIdx of called.split(',')) {
      if (known.includes(carIdx)) continue;
      // The count makes the key differ when the same car is called in a second time.
      count.current += 1;
      tell(Number(carIdx), count.current);
    }
  }, [called]);
}
