// Races of the event that are over, but not confirmed by the league yet: they count as the league will count them.
import { FIRST_PROVISIONAL_ROUND } from '#common/league/points/constants.ts';
import { isOfficialSeason, officialEntriesOnly } from '#common/league/points/liveRound.ts';
import type { ChampionshipRound, ChampionshipStore } from '#common/league/points/types.ts';
import type { PendingFinish } from '../../race/store/pendingFinishStore.ts';
import { EVENT_GRACE_MS } from './constants.ts';
import type { LiveEvent, LiveRoundEvent, LiveRoundSession, SeasonOnAir, SeasonRules } from './contracts.ts';
import { isStillOn, matchSeasonEvent } from './matchSeasonEvent.ts';
import { currentSession, isCombined, isSplit, scoreMultiSessionRound } from './scoreMultiSessionRound.ts';
import {
  findMainSession,
  heatNumber,
  isMainLabel,
  isRaceKind,
  namesSession,
  sessionLabel,
} from './sessionLabels.ts';

/**
 * The subsession tells which race weekend a finish is from, and the session number gives its order
 * within it.
 */
type Finish = Pick<PendingFinish, 'subSessionId' | 'sessionNum' | 'label' | 'round'>;

export interface LiveRoundContext {
  store: ChampionshipStore;
  finishes: readonly Finish[];
  subSessionId: number;
  cloud: SeasonOnAir | null;
  now: number;
}

interface EventPlan {
  ev: LiveRoundEvent;
  rules: SeasonRules;
  scoring: LiveEvent;
  races: readonly LiveRoundSession[];
  /** For each finish the session that it belongs to. */
  slots: readonly (LiveRoundSession | null)[];
}

export interface LivePlan {
  rounds: ChampionshipRound[];
  /** Sessions that the league has yet to confirm are still to come. */
  liveOpen: boolean;
  /** An earlier race has given the pole. */
  livePoleGiven: boolean;
}

/** Which session each finish is of. Null when that can't be told. */
export function mapFinishesToSessions(
  races: readonly LiveRoundSession[],
  finishes: readonly Pick<Finish, 'label'>[],
): { slots: (LiveRoundSession | null)[]; byLabel: boolean } | null {
  const hasMains = races.some(({ name }) => isMainLabel(name) && sessionLabel(name) !== 'A MAIN');
  if (!hasMains && !finishes.some(({ label }) => namesSession(label)))
    return { slots: finishes.map((_, index) => races[index] ?? null), byLabel: false };

  const heats = races.filter(({ kind }) => kind === 'heat');
  const placed = new Set<LiveRoundSession>();
  const slots: (LiveRoundSession | null)[] = [];
  for (const { label } of finishes) {
    // A label without a usable number means the only heat if there is just one. With three heats,
    // number 0 reads index -1, finds nothing and makes the whole mapping fail.
    const number = heatNumber(label) || (heats.length === 1 ? 1 : 0);
    const isHeat = heatNumber(label) !== null;
    const session = isHeat ? heats[number - 1] : findMainSession(races, label);
    // One finish without a session, or two for the same one, spoils everything: a wrong guess
    // would give points to the wrong race.
    if (!session || placed.has(session)) return null;
    placed.add(session);
    // A heat without points leaves an empty slot, yet the slot is needed: slots and finishes are
    // read by the same index. The heat also stays in placed, so a second finish for it is still
    // noticed.
    slots.push(isHeat && !session.scored ? null : session);
  }
  return { slots, byLabel: true };
}

/** `captured`: nothing is being raced, so every session may have its finish. */
function liveEventPlan(
  { store, cloud, subSessionId, now }: Omit<LiveRoundContext, 'finishes'>,
  finishes: readonly Finish[],
  captured: boolean,
): EventPlan | null {
  const { liveEvents, liveRounds } = cloud ?? {};
  if (!isOfficialSeason(store.config) || !liveEvents || !liveRounds) return null;
  // The event is looked up twice: matched by subsession and time in one list, then found by its id
  // in the list that holds the scoring details.
  const scoring = matchSeasonEvent(liveEvents, subSessionId, now);
  const ev = scoring && liveRounds.events.find(({ id }) => id === scoring.id);
  if (!ev) return null;
  const races = ev.sessions.filter(({ kind }) => isRaceKind(kind));
  const placing = mapFinishesToSessions(races, finishes);
  // Placing by label proves itself. Placing by order is only believed if the number and the labels
  // of the finishes fit.
  if (!placing || !(placing.byLabel || fitsInOrder(races, finishes, captured))) return null;
  return { ev, rules: liveRounds.rules, scoring, races, ...placing };
}

/** The session being raced needs a place of its own. */
function fitsInOrder(races: readonly LiveRoundSession[], finishes: readonly Finish[], all: boolean): boolean {
  // Of 3 races, 2 may have a finish while one is being raced, and all 3 once nothing is.
  const room = races.length - (all ? 0 : 1);
  // A label that equals the name of a race at another place contradicts the order. A finish may
  // only carry the name of the race at its own index, or none that is known.
  const isOther = (label: string, index: number) =>
    races.some(({ name }, place) => place !== index && sessionLabel(name) === sessionLabel(label));
  return (
    finishes.length <= room &&
    finishes.every(
      ({ label }, index) => !namesSession(label) && !(sessionLabel(label) && isOther(label, index)),
    )
  );
}

function earlierSessionRounds(
  store: ChampionshipStore,
  { ev, scoring, slots }: EventPlan,
  finishes: readonly Finish[],
): ChampionshipRound[] {
  // Where only the first race gives the pole, the first round that counts keeps it and the later
  // ones lose it. With two unconfirmed heats and no pole given yet, heat 1 keeps its pole and heat
  // 2 has it cleared.
  let isPoleGiven = scoring.poleGiven;
  return finishes.flatMap((finish, index) => {
    const session = slots[index];
    // Confirmed sessions are left out because the league's standings cover them; counting them
    // here would give their points twice.
    const counts = session?.scored && !session.confirmed && !isRejected(session, scoring) && !ev.pointsOff;
    const round = counts ? officialEntriesOnly(store, finish.round) : null;
    // Returns before the pole is marked as given, so a race without official entries doesn't use
    // it up.
    if (!session || !round || round.rows.length === 0) return [];
    const withoutPole = scoring.poleFirstRace && isPoleGiven;
    isPoleGiven = true;
    return [
      {
        ...round,
        roundId: `live-earlier-${finish.sessionNum}`,
        label: `${ev.label} - ${session.name}`,
        seasonRound: FIRST_PROVISIONAL_ROUND,
        playoffStage: ev.playoffStage ?? round.playoffStage,
        multiplier: ev.multiplier,
        bonusesApply: ev.bonusesApply,
        ...(ev.final && { finalRound: true }),
        ...(withoutPole && { qualifyingPos: [], poleCustIds: [] }),
      },
    ];
  });
}

const isRejected = ({ id }: LiveRoundSession, { rejectedSessions }: Pick<LiveEvent, 'rejectedSessions'>) =>
  rejectedSessions?.includes(id) === true;

/** What counts beside the race that is being run. */
export function liveRoundPlan(
  context: LiveRoundContext & { sessionNum: number; roundLabel?: string | null },
): LivePlan {
  const { store, subSessionId, sessionNum } = context;
  const nothing: LivePlan = { rounds: [], liveOpen: false, livePoleGiven: false };
  // Written as a negation so that NaN is turned away like zero.
  if (!(subSessionId > 0)) return nothing;
  // Strictly smaller: the session being raced must not count as one of its own earlier races.
  const earlier = finishesOf(context.finishes, subSessionId).filter(
    (finish) => finish.sessionNum < sessionNum,
  );
  const plan = liveEventPlan(context, earlier, false);
  if (!plan || isCombined(plan.ev)) return nothing;
  const rounds = earlierSessionRounds(store, plan, earlier);
  // A heat that was confirmed already need not have been captured here.
  const current = currentSession(plan.ev, context.cloud?.liveSplit, context.roundLabel ?? null);
  // If the current session is known and no earlier finish has its place, it alone decides whether
  // something is open. Otherwise any scored race does that is neither confirmed nor captured.
  return {
    rounds,
    liveOpen:
      current && !plan.slots.includes(current)
        ? !current.confirmed
        : plan.races.some((race) => race.scored && !race.confirmed && !plan.slots.includes(race)),
    livePoleGiven: plan.scoring.poleFirstRace && (plan.scoring.poleGiven || rounds.length > 0),
  };
}

/** What counts while nothing is being raced; the last is the live round. */
export function capturedRounds(context: LiveRoundContext): ChampionshipRound[] {
  const { store, now } = context;
  const isCurrent = context.subSessionId > 0;
  // Without a current subsession, the last finish in the list tells which race is meant.
  const subSessionId = isCurrent ? context.subSessionId : (context.finishes.at(-1)?.subSessionId ?? 0);
  const finishes = finishesOf(context.finishes, subSessionId);
  if (finishes.length === 0) return [];
  const plan = liveEventPlan({ ...context, subSessionId }, finishes, true);
  // Finishes of an old event must not stay on air, so one of three things has to hold: the race is
  // the current one, its event is still on, or one of its finishes was recorded within the grace
  // period.
  if (!plan || !(isCurrent || isStillOn(plan.scoring, now) || hasJustEnded(finishes, now))) return [];

  const { ev, scoring, rules, slots } = plan;
  // Separate sessions become a round each. The rest of this method makes a single round out of an
  // event whose sessions are scored together.
  if (!isCombined(ev)) return earlierSessionRounds(store, plan, finishes);
  if (isSplit(ev) || ev.pointsOff) return [];
  const { rejectedSessions: rejected = [] } = scoring;
  const soFar = confirmEarlierSessions(
    ev,
    store,
    finishes,
    { subSessionId, sessionNum: Number.POSITIVE_INFINITY },
    { all: true, rejected },
  );
  // Looks at the sessions as the league has them, before the captured results are filled in. If
  // none of them is new, the standings have it all and nothing is added.
  const isNew = slots.some((session) => session?.scored && !session.confirmed);
  // The last finish whose session now has rows becomes the live round. Without one the index is
  // -1, finish is undefined and the result is empty.
  const index = slots.findLastIndex((slot) => {
    const session = soFar.sessions.find(({ id }) => id === slot?.id);
    return session?.scored && session.confirmed && session.rows?.length;
  });
  const finish = finishes[index];
  const round = isNew && finish ? officialEntriesOnly(store, finish.round) : null;
  if (!finish || !round || round.rows.length === 0) return [];

  // That session is opened again and loses its rows, because its finish is passed to the scoring
  // as the live round and would otherwise count twice.
  const reopened = {
    ...soFar,
    sessions: soFar.sessions.map(({ rows, ...session }) =>
      session.id === slots[index]?.id
        ? { ...session, confirmed: false }
        : { ...session, ...(rows && { rows }) },
    ),
  };
  // The scoring chooses the live session by its label. If that leads to another session than the
  // one reopened, no round is better than a wrong one.
  if (currentSession(reopened, null, finish.label)?.id !== slots[index]?.id) return [];
  return [
    {
      ...scoreMultiSessionRound(reopened, round, rules, null, finish.label),
      roundId: `live-between-${subSessionId}`,
      seasonRound: FIRST_PROVISIONAL_ROUND,
    },
  ];
}

/** Long races end many hours after the start of their event. */
function hasJustEnded(finishes: readonly Finish[], now: number): boolean {
  // A date that can't be read gives NaN, which is never below the limit, so such a finish doesn't
  // keep the event on air.
  return finishes.some(({ round }) => now - Date.parse(round.recordedAt) < EVENT_GRACE_MS);
}

/** The event as if the league had confirmed what was captured here. `all`: nothing is being raced. */
export function confirmEarlierSessions(
  event: LiveRoundEvent,
  store: ChampionshipStore,
  allFinishes: readonly Finish[],
  { subSessionId, sessionNum }: { subSessionId: number; sessionNum: number },
  { all = false, rejected = [] }: { all?: boolean; rejected?: readonly string[] } = {},
): LiveRoundEvent {
  // Whatever can't be placed with certainty leaves the event as it came, as the same object.
  if (!(subSessionId > 0) || !isOfficialSeason(store.config)) return event;
  const finishes = finishesOf(allFinishes, subSessionId).filter((finish) => finish.sessionNum < sessionNum);
  if (finishes.length === 0) return event;
  const races = event.sessions.filter(({ kind }) => isRaceKind(kind));
  const placing = mapFinishesToSessions(races, finishes);
  if (!placing || !(placing.byLabel || fitsInOrder(races, finishes, all))) return event;

  const rowsOf = new Map(
    placing.slots.flatMap((session, index) => {
      // Sessions that are confirmed, refused or without points keep what the league has. Only the
      // remaining ones take the captured rows.
      const isOpen = session?.scored && !session.confirmed && !rejected.includes(session.id);
      const rows = isOpen ? officialEntriesOnly(store, finishes[index]?.round ?? null)?.rows : undefined;
      return session && rows?.length ? [[session.id, rows] as const] : [];
    }),
  );
  return {
    ...event,
    sessions: event.sessions.map((session) => {
      const rows = rowsOf.get(session.id);
      return rows ? { ...session, confirmed: true, rows } : session;
    }),
  };
}

function finishesOf(finishes: readonly Finish[], subSessionId: number): Finish[] {
  // The filter makes a new list, so sorting leaves the caller's alone. The order by session number
  // is what placing by order rests on.
  return finishes
    .filter((finish) => finish.subSessionId === subSessionId)
    .sort((a, b) => a.sessionNum - b.sessionNum);
}
