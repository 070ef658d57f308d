/*
 * Gathers what race control and the pit lane have to tell into one short-lived list. New cues and
 * penalties come through `useRaceControlEvents`, changed penalties through an effect on the feed,
 * and pit lane changes through an effect of their own. All three hand their items to the same
 * `add`, and the hook returns the list behind it. `isOn` holds back fresh news and pit lane
 * changes.
 */
import equal from 'fast-deep-equal';
import { useEffect, useEffectEvent, useRef } from 'react';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import type { RaceControlBlock } from '#common/domain/live/raceRecords.ts';
import { carByIdx } from '#common/race/carTables.ts';
import type { RaceControlNews } from '#common/race/raceControlFeed.ts';
import { lastTopicPayload, useTopic } from '../../../core/live/topicHooks.ts';
import { localYellowAt } from '../../../logic/ferro/localYellows.ts';
import { penaltyBySeq, useRaceControlEvents } from '../../../logic/ferro/useRaceControlEvents.ts';
import type { RaceControlItem } from './ferroRaceControl.ts';
import { useBriefList } from './useBriefList.ts';

const HOLD_MS = 10_000;
const MOST_ITEMS = 6;

/** What race control has said in the last seconds, the newest last. A changed penalty is news again. */
export function useRaceControlItems(isOn: boolean): readonly RaceControlItem[] {
  const feed = useTopic('session', ({ raceControl }) => raceControl, equal);
  const [items, add] = useBriefList<RaceControlItem>(HOLD_MS, MOST_ITEMS);
  useRaceControlEvents(feed, (news) => {
    if (isOn) add(itemsOf(news, feed));
  });

  // If an item shows revision 1 of a penalty and the feed now has revision 2 under the same `seq`,
  // the item is added again with its old key and team. Cues, unchanged penalties and those no
  // longer found add nothing.
  const renew = useEffectEvent(() => {
    add(
      items.flatMap((item) => {
        const penalty = item.kind === 'penalty' ? penaltyBySeq(feed, item.penalty.seq) : null;
        const isChanged = item.kind === 'penalty' && penalty && penalty.revision !== item.penalty.revision;
        return isChanged ? [{ ...item, penalty }] : [];
      }),
    );
  });
  useEffect(() => void (feed && renew()), [feed]);

  const pitLane = useTopic('session', ({ pitLane }: SessionPayload) => pitLane?.state ?? null);
  const isRace = useTopic('session', ({ sessionKind }) => sessionKind === 'race') === true;
  const known = useRef(pitLane);
  const changes = useRef(0);
  // The new state is noted before the checks, so a change while off or outside a race is not told
  // later. `undefined` before means no session was known yet, so the first state is no news.
  const tellPits = useEffectEvent((state: typeof pitLane) => {
    const before = known.current;
    known.current = state;
    if (!state || before === undefined || before === state || !isOn || !isRace) return;
    // The count keeps keys apart when the same state comes back: `pits:1`, then `pits:2`.
    changes.current += 1;
    add([{ key: `pits:${changes.current}`, kind: 'pits', state }]);
  });
  useEffect(() => tellPits(pitLane), [pitLane]);
  return items;
}

function itemsOf(
  { cues, penalties }: Pick<RaceControlNews, 'cues' | 'penalties'>,
  feed: RaceControlBlock | null | undefined,
): RaceControlItem[] {
  const field = lastTopicPayload('standings')?.cars ?? [];
  const teamOf = (carIdx: number) => carByIdx(field, carIdx)?.team ?? null;
  const said = [
    ...penalties.map((penalty) => {
      const team = teamOf(penalty.carIdx);
      return {
        seq: penalty.seq,
        item: { key: `pen:${penalty.seq}`, kind: 'penalty', penalty, team } as const,
      };
    }),
    ...cues.map((cue) => {
      const slow = cue.kind === 'localYellow' ? (localYellowAt(feed, cue.sector)?.cars ?? []) : [];
      const cars = slow.map((car) => ({ ...car, team: teamOf(car.carIdx) }));
      return { seq: cue.seq, item: { key: `cue:${cue.seq}`, kind: 'cue', cue, cars } as const };
    }),
  ];
  // Cues and penalties are put in one order: penalty 7 with cues 6 and 8 gives 6, 7, 8.
  return said.sort((a, b) => a.seq - b.seq).map(({ item }) => item);
}
