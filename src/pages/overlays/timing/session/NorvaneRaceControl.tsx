/*
 * Puts race control on air as a single card. useCard chooses what it says, in this order: the
 * sample, the cue, the front of the queue in usePost, and last the session's announcement. News
 * from the feed become posts in postsOf, lose the calls that a newer one replaces, and leave after
 * HOLD_MS. A post keeps the penalty as it arrived, but the record is looked up in the feed again
 * on each render, so a card follows later changes and goes when its penalty is cleared.
 */
import './norvaneRaceControl.css';
import equal from 'fast-deep-equal';
import { AnimatePresence, motion } from 'motion/react';
import { type CSSProperties, type ReactNode, useEffect, useState } from 'react';
import type { PenaltyRecord, RaceControlBlock } from '#common/domain/live/raceRecords.ts';
import { carByCustId, carByNumber } from '#common/race/carTables.ts';
import type { RaceControlNews } from '#common/race/raceControlFeed.ts';
import { FrameCover } from '../../../core/frame/FrameCover.tsx';
import { fieldFacts } from '../../../core/frame/fieldFacts.ts';
import { useSessionReset } from '../../../core/live/sessionHooks.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { usePausableTimers } from '../../../core/timers/usePausableTimers.ts';
import { leadingCar } from '../../../logic/ferro/ferroLapOf.ts';
import { ferroReasonLabel } from '../../../logic/ferro/penaltyLabels.ts';
import { penaltyBySeq, useRaceControlEvents } from '../../../logic/ferro/useRaceControlEvents.ts';
import { useEntrance } from '../../kit/entrance.ts';
import { lapClock } from '../../kit/norvane/lapClock.ts';
import { NvFlagIcon, NvWarningIcon } from '../../kit/norvane/NvIcons.tsx';
import { NvName } from '../../kit/norvane/NvName.tsx';
import { teamColour } from '../../kit/norvane/teamColour.ts';
import { useCardParts } from '../../kit/norvane/useCardParts.ts';
import { useNameRuler } from '../../kit/useNameInRoom.ts';
import { type Call, cueCall, flagTitle, penaltyTitle, safetyCarWhere } from './norvaneRaceControl.ts';
import type { PenaltyLookProps } from './penaltyLooks.ts';
import { splitAnnouncement } from './splitAnnouncement.ts';

/** Longer ones are an operator's whole message. */
const TITLE_LETTERS = 22;

/**
 * The lead is left out because useCard folds it into the detail, where the place of the safety car
 * can follow it.
 */
interface Card extends Omit<Call, 'lead'> {
  /** Another one brings a new card in. */
  readonly key: string;
  readonly detail: ReactNode;
  /**
   * Null leaves out the lap box; a lap of 0 would still be drawn.
   */
  readonly lap: number | null;
}

/** One card at a time: penalties, the safety car, red flags and restarts, else what the operator announces. */
export function NorvaneRaceControl(props: PenaltyLookProps) {
  const card = useCard(props);
  const entrance = useEntrance('penalty');
  const has = useCardParts('raceControl');
  return (
    <AnimatePresence mode="wait">
      {card && (
        <motion.div key={card.key} className="air-card nv-rc" data-kind={card.kind} {...entrance}>
          <FrameCover overlay="penalty" />
          {has('tab') && (
            <div className="nv-rc-tab">
              {card.tab === 'safetyCar' ? (
                <b>SC</b>
              ) : card.tab === 'flag' ? (
                <NvFlagIcon />
              ) : (
                <NvWarningIcon />
              )}
            </div>
          )}
          <div className="nv-rc-body">
            {has('label') && <small>RACE CONTROL</small>}
            <b className="nv-rc-title" data-long={card.title.length > TITLE_LETTERS ? '' : undefined}>
              {card.title}
            </b>
            {has('detail') && card.detail && <span className="nv-rc-detail">{card.detail}</span>}
          </div>
          {has('lap') && card.lap !== null && (
            <div className="nv-rc-lap">
              <small>LAP</small>
              <b>{card.lap}</b>
            </div>
          )}
        </motion.div>
      )}
    </AnimatePresence>
  );
}

/**
 * The hooks run before the first return, so their order is the same whichever branch wins. The cue
 * is shown whatever isOn says; posts heed it in usePost, and the announcement heeds announces.
 */
function useCard({ isOn, announces, cue, sample }: PenaltyLookProps): Card | null {
  const t = useTranslate();
  const feed = useTopic('session', ({ raceControl }) => raceControl, equal);
  // A message of blanks is trimmed to nothing and so counts as no announcement.
  const announcement = useTopic('session', (session) => session.announcement?.trim()) ?? '';
  const leadersLap = useTopic('standings', ({ cars }) => leadingCar(cars)?.lap ?? null) ?? null;
  // Stands in for penalties and calls that carry no lap of their own.
  const lap = useTopic('session', (session) => lapClock(session, leadersLap, 'laps').lap) ?? null;
  const post = usePost(feed, isOn);

  const penaltyCard = (key: string, penalty: PenaltyRecord): Card => ({
    key,
    tab: 'warning',
    kind: 'pen',
    title: penaltyTitle(penalty),
    detail: <Driver {...penalty} about={ferroReasonLabel(penalty.reason, t)} />,
    lap: penalty.lap ?? lap,
  });
  if (sample) {
    return {
      key: 'sample',
      tab: 'safetyCar',
      kind: '',
      title: 'Safety car',
      detail: <b>Deployed</b>,
      lap: 54,
    };
  }
  // An id above 0 is looked up in the feed, which adds the reason and the record's own lap.
  // Otherwise, or if the record is not found, the cue itself fills the card: a title from its
  // flag, no reason, and the present lap.
  if (cue) {
    const key = `cue:${cue.key}`;
    const penalty = cue.id > 0 ? penaltyBySeq(feed, cue.id) : null;
    return penalty
      ? penaltyCard(key, penalty)
      : { key, tab: 'warning', kind: 'pen', title: flagTitle(cue.flag), detail: <Driver {...cue} />, lap };
  }
  // The key stays that of the post, so a changed record alters the card in place without a new
  // entrance.
  if (post && 'penalty' in post) return penaltyCard(post.key, currentOf(post.penalty, feed));
  if (post) {
    const { key, call, where } = post;
    const detail = (
      <>
        <b>{call.lead}</b>
        {where && ` · ${where}`}
      </>
    );
    return { key, ...call, detail, lap: post.lap ?? lap };
  }
  if (!announces || !announcement) return null;
  const { title, detail } = splitAnnouncement(announcement);
  // With the text in the key, a reworded announcement comes in as a new card, while the same text
  // sent again stays put.
  return {
    key: `ann:${announcement}`,
    tab: 'warning',
    kind: '',
    title,
    detail: detail && <b>{detail}</b>,
    // It can tell of an incident laps ago.
    lap: null,
  };
}

function Driver({
  carIdx,
  custId,
  carNumber,
  driverName,
  about,
}: Pick<PenaltyRecord, 'custId' | 'carNumber' | 'driverName'> & { carIdx?: number; about?: string }) {
  const teams = useTopic('session', ({ theme }) => theme?.teamTable);
  // The car is sought by custId first, and by its number only if that finds none.
  const colour = useTopic('standings', (field) => {
    const car = carByCustId(field.cars, custId) ?? carByNumber(field.cars, carNumber, carIdx);
    return teamColour(teams, car, !fieldFacts(field).isSingleClass);
  });
  const wide = useNameRuler('norvane');
  // Only measured, not drawn: 7 and A. DRIVER without a reason give "7 · A. DRIVER", whose width
  // goes to the style sheet as --len.
  const line = [carNumber, driverName, about].filter(Boolean).join(' · ');
  return (
    <span className="nv-rc-driver" style={{ '--len': wide(line) } as CSSProperties}>
      <b className="nv-rc-number" style={{ '--tc': colour } as CSSProperties}>
        {carNumber}
      </b>
      <NvName name={driverName} />
      {about && ` · ${about}`}
    </span>
  );
}

/**
 * Which kind it is shows in whether it has a penalty or a call, so the two must not share those
 * names.
 */
type Post =
  | { readonly key: string; readonly penalty: PenaltyRecord }
  | { readonly key: string; readonly call: Call; readonly where: string; readonly lap: number | null };

const HOLD_MS = 8000;
const MOST_POSTS = 4;

/** What race control has just said, one after the other; nothing while such news are switched off. */
function usePost(feed: RaceControlBlock | null | undefined, isOn: boolean): Post | null {
  const timers = usePausableTimers();
  // In order of arrival: the first one that is not cleared is on air, the others wait behind it.
  const [posts, setPosts] = useState<readonly Post[]>([]);
  useSessionReset(() => setPosts([]));
  // News that come while isOn is false are dropped, not kept for later. Old calls go before the
  // cut, so they take no place from penalties; of five waiting penalties the last four remain.
  useRaceControlEvents(feed, (news) => {
    if (isOn) setPosts((before) => withoutOldCalls([...before, ...postsOf(news, feed)]).slice(-MOST_POSTS));
  });
  // A cleared penalty is passed over at once, even in the middle of its time, and the next post
  // moves up.
  const shown = posts.find((post) => !('penalty' in post) || !currentOf(post.penalty, feed).cleared) ?? null;
  // Adding news keeps the post objects as they are, so the one on air does not start its time
  // anew. A change of post clears the old timer before the next one is set.
  useEffect(() => {
    if (!shown) return;
    const end = () => setPosts((before) => before.filter((post) => post !== shown));
    const timer = timers.setTimeout(end, HOLD_MS);
    return () => timers.clearTimeout(timer);
  }, [shown, timers]);
  // Switching off hides the post but does not stop its timer, so it may be gone when the news are
  // switched on again.
  return isOn ? shown : null;
}

/** Nobody races on any more once the safety car is out again: each call ends the one before. */
function withoutOldCalls(posts: readonly Post[]): readonly Post[] {
  // Penalty 1, call 2, penalty 3, call 4 become penalty 1, penalty 3, call 4. Without a call this
  // is undefined and the penalties stay.
  const latest = posts.findLast((post) => 'call' in post);
  return posts.filter((post) => 'penalty' in post || post === latest);
}

/** As it stands now. */
function currentOf(penalty: PenaltyRecord, feed: RaceControlBlock | null | undefined): PenaltyRecord {
  // The record kept in the post serves when the feed no longer has it.
  return penaltyBySeq(feed, penalty.seq) ?? penalty;
}

function postsOf(
  { cues, penalties }: Pick<RaceControlNews, 'cues' | 'penalties'>,
  feed: RaceControlBlock | null | undefined,
): Post[] {
  // The two lists are merged by seq, so posts queue in the order in which race control spoke.
  const said = [...penalties, ...cues].sort((a, b) => a.seq - b.seq);
  return said.flatMap((item): Post[] => {
    // Only penalties have a cleared field, which tells them from cues. One that is already cleared
    // on arrival makes no post.
    if ('cleared' in item) return item.cleared ? [] : [{ key: `pen:${item.seq}`, penalty: item }];
    const call = cueCall(item);
    // Read once, from the yellows at this moment, and then kept: the place on the card does not
    // move with later ones.
    const where = item.kind === 'safetyCar' ? safetyCarWhere(feed?.localYellows ?? []) : '';
    return call ? [{ key: `cue:${item.seq}`, call, where, lap: item.lap }] : [];
  });
}
