// Penalties and rulings of the race that the crawl could tell of, and which of them is next.
import type { ChatLine, StandingsCar } from '#common/domain/live/payloads.ts';
import type { PenaltyRecord, RaceControlBlock } from '#common/domain/live/raceRecords.ts';
import { carByIdx } from '#common/race/carTables.ts';
import { hasEndOfLineBit } from '#common/race/freePass.ts';
import { flagOfPenalty, PENALTY_SHOWN_SEC } from '#common/race/openPenalties.ts';
import {
  CAUTION_CALLED_MS,
  cautionOffer,
  newRaceControlItems,
  penaltyOffer,
  type RaceControlCursor,
} from '#common/race/raceControlFeed.ts';
import { type AutoRaceControlLogEntry, isLineUp } from '../race-control/actionLog.ts';

export interface AutoStewardItem {
  /** "pen:<epoch>:<seq>". */
  readonly key: string;
  readonly penalty: PenaltyRecord;
  /** "waiting" while its line of the chat is expected, "ready" without one, else what became of the line. */
  readonly delivery: 'waiting' | 'ready' | ChatLine['status'];
  readonly chatId: number | null;
  /** The newest line when it came: its own has a higher number. */
  readonly chatFloor: number;
  /** The page's clock, ms. */
  readonly seenAt: number;
}

export interface AutoStewardStore {
  readonly sessionKey: string | null;
  readonly cursor: RaceControlCursor | null;
  /** The oldest first. */
  readonly items: readonly AutoStewardItem[];
  readonly lastChatId: number;
}

export const emptyAutoSteward: AutoStewardStore = {
  sessionKey: null,
  cursor: null,
  items: [],
  lastChatId: 0,
};

const MAX_ITEMS = 40;
/** Older penalties are no news for a window that is opened now. */
const NEWS_MS = 10 * 60_000;

/** A window that is opened later has the offers that still wait in others. What stands in a new log is no news. */
export function ingestPenalties(
  store: AutoStewardStore,
  block: Pick<RaceControlBlock, 'epoch' | 'sessionKey' | 'lastSeq' | 'penalties' | 'cues'> | null | undefined,
  chatLines: readonly ChatLine[] | null,
  now: number,
): AutoStewardStore {
  if (!block) return store;
  const { epoch, sessionKey } = block;
  const ofSession = store.sessionKey !== null && store.sessionKey !== sessionKey ? [] : store.items;
  // It may have got a reason since, or have been taken back, and another league may call its driver otherwise.
  const kept = ofSession.map((item) => {
    const penalty = block.penalties.find(({ seq }) => item.key === penaltyOffer(epoch, seq));
    return penalty ? { ...item, penalty } : item;
  });
  const { penalties, cursor } = newRaceControlItems(block, store.cursor);
  const isFirstLook = store.cursor === null;
  const news = isFirstLook ? block.penalties.filter(({ at }) => now - at < NEWS_MS) : penalties;
  const fresh = news.map(
    (penalty): AutoStewardItem => ({
      key: penaltyOffer(epoch, penalty.seq),
      penalty,
      delivery: chatLines && linesOf(penalty).length > 0 ? 'waiting' : 'ready',
      chatId: null,
      chatFloor: store.lastChatId,
      seenAt: now,
    }),
  );
  const items = [...kept, ...fresh];
  const lastChatId = Math.max(store.lastChatId, ...(chatLines ?? []).map(({ id }) => id));
  const matched = chatLines ? matchChatDelivery(items, chatLines) : items;
  // A line of before that the chat doesn't list any more won't come again.
  const known = isFirstLook
    ? matched.map((item) => (item.delivery === 'waiting' ? { ...item, delivery: 'ready' as const } : item))
    : matched;
  return { sessionKey, cursor, items: known.slice(-MAX_ITEMS), lastChatId };
}

/** Each line belongs to one penalty. */
function matchChatDelivery(
  items: readonly AutoStewardItem[],
  chatLines: readonly ChatLine[],
): AutoStewardItem[] {
  const taken = new Set(items.flatMap(({ chatId }) => chatId ?? []));
  const lines = chatLines.toSorted((a, b) => a.id - b.id);
  return items.map((item) => {
    if (item.delivery === 'ready') return item;
    const own = linesOf(item.penalty);
    const found =
      lines.find(({ id }) => id === item.chatId) ??
      lines.find(
        ({ id, line }) => id > item.chatFloor && !taken.has(id) && own.some((start) => starts(line, start)),
      );
    if (!found) return item;
    taken.add(found.id);
    return { ...item, chatId: found.id, delivery: found.status };
  });
}

const starts = (line: string, start: string) => line === start || line.startsWith(`${start} `);

/** How the chat may say it; none for what the simulator decides itself, or what is only a message. */
function linesOf({ source, type, carNumber, seconds, laps }: PenaltyRecord): string[] {
  const driver = `#${carNumber}`;
  if (source === 'sim') return [];
  switch (type) {
    case 'driveThrough':
      return [`!black ${driver} D`];
    case 'stopGo':
    case 'timePenalty':
      return [seconds === null ? `!black ${driver}` : `!black ${driver} ${seconds}`];
    case 'lapPenalty':
      return [`!black ${driver} L${laps ?? 1}`];
    case 'endOfLine':
      return [`!eol ${driver}`];
    case 'disqualified':
      return [`!dq ${driver}`];
    default:
      return [];
  }
}

const penaltyOfKind: Partial<Record<AutoRaceControlLogEntry['kind'], readonly PenaltyRecord['type'][]>> = {
  driveThrough: ['driveThrough'],
  stopGo: ['stopGo'],
  // The same line stands for both.
  timePenalty: ['timePenalty', 'stopGo'],
  eol: ['endOfLine'],
  dq: ['disqualified'],
  warn: ['warning'],
};

/** Absent for what punishes nobody. */
const penaltiesOf = (entry: AutoRaceControlLogEntry) =>
  isLineUp(entry) ? undefined : penaltyOfKind[entry.kind];

type RuledCar = Pick<AutoRaceControlLogEntry, 'carIdx' | 'carNumber'>;

/** Numbers change with drivers and leagues. */
const isOfCar = (one: RuledCar, { carIdx, carNumber }: Pick<StandingsCar, 'carIdx' | 'carNumber'>) =>
  one.carIdx === undefined ? one.carNumber === carNumber : one.carIdx === carIdx;

/** The record may be a little older than the answer of the service. */
const SLACK_MS = 1000;

/** The penalty that a ruling of automatic race control has led to. */
export function matchFiredActionPenalty(
  { items }: Pick<AutoStewardStore, 'items'>,
  entry: AutoRaceControlLogEntry,
  log: readonly AutoRaceControlLogEntry[],
): AutoStewardItem | null {
  const fireTime = ({ firedAt, wall }: AutoRaceControlLogEntry) => firedAt ?? wall;
  const free = items
    .filter(({ penalty }) => penalty.source === 'auto' && isOfCar(entry, penalty))
    .toReversed();
  const entries = log
    .filter(
      (one) =>
        one.key !== entry.key &&
        one.status === 'fired' &&
        (one.carIdx ?? one.carNumber) === (entry.carIdx ?? entry.carNumber) &&
        penaltiesOf(one),
    )
    .concat(entry)
    .sort((a, b) => fireTime(b) - fireTime(a) || b.wall - a.wall || (a.key < b.key ? 1 : -1));
  for (const one of entries) {
    const index = free.findIndex(
      ({ penalty, seenAt }) => penaltiesOf(one)?.includes(penalty.type) && seenAt >= fireTime(one) - SLACK_MS,
    );
    const found = free[index] ?? null;
    if (one === entry) return found;
    if (found) free.splice(index, 1);
  }
  return null;
}

export type AutoStewardPick =
  | {
      readonly from: 'arc';
      readonly key: string;
      readonly wall: number;
      readonly item: AutoRaceControlLogEntry;
    }
  | {
      readonly from: 'penalty';
      readonly key: string;
      readonly wall: number;
      readonly penalty: PenaltyRecord;
    };

/** The same in every window that rules on this race. */
export const arcKey = ({ key, kind }: AutoRaceControlLogEntry) =>
  kind === 'yellow' ? cautionOffer(key) : `arc:${key}`;

/** Rulings that viewers should hear of. */
const isTold = (entry: AutoRaceControlLogEntry) =>
  entry.status === 'fired' && (entry.kind === 'yellow' || penaltiesOf(entry) !== undefined);

/** What the race has made of the offers since. */
export interface Overtaken {
  /** Of penalties that are served, and cautions that are over. */
  readonly keys: readonly string[];
  /** Of those only that is news. */
  readonly disqualified: readonly Pick<StandingsCar, 'carIdx' | 'carNumber'>[];
}

const nothingOvertaken: Overtaken = { keys: [], disqualified: [] };

export function overtakenOffers(
  items: readonly AutoStewardItem[],
  cars: readonly StandingsCar[],
  now: number,
): Overtaken {
  const isServed = (penalty: PenaltyRecord) => {
    const { type, givenAs = type, carIdx, at } = penalty;
    const car = carByIdx(cars, carIdx);
    if (!car || now - at <= PENALTY_SHOWN_SEC * 1000) return false;
    if (givenAs === 'endOfLine') return !hasEndOfLineBit(car.paceFlags);
    return flagOfPenalty(penalty) === 'black' && car.carFlag !== 'black';
  };
  return {
    keys: items.filter(({ penalty }) => isServed(penalty)).map(({ key }) => key),
    disqualified: cars
      .filter(({ carFlag }) => carFlag === 'dsq')
      .map(({ carIdx, carNumber }) => ({ carIdx, carNumber })),
  };
}

/** Viewers have seen the green since, or the next caution. */
export function endedCautions(
  log: readonly AutoRaceControlLogEntry[],
  isCaution: boolean,
  now: number,
): string[] {
  const called = log.filter(({ kind, status }) => kind === 'yellow' && status === 'fired');
  const isOver = ({ firedAt, wall }: AutoRaceControlLogEntry) =>
    !isCaution && now - (firedAt ?? wall) > CAUTION_CALLED_MS;
  return called.filter((entry, age) => age > 0 || isOver(entry)).map(arcKey);
}

/**
 * The oldest that nobody has dealt with, so that viewers hear all in order; but who is disqualified comes first. A ruling
 * speaks for the penalty that it led to.
 */
export function pickAutoStewardItem(
  log: readonly AutoRaceControlLogEntry[],
  items: readonly AutoStewardItem[],
  handled: ReadonlySet<string>,
  {
    arc,
    arcReady = isTold,
    overtaken = nothingOvertaken,
  }: { arc: boolean; arcReady?: (entry: AutoRaceControlLogEntry) => boolean; overtaken?: Overtaken },
): AutoStewardPick | null {
  const isOut = (one: RuledCar) => overtaken.disqualified.some((car) => isOfCar(one, car));
  const rulings = arc
    ? log.filter(
        (entry) =>
          arcReady(entry) &&
          !overtaken.keys.includes(arcKey(entry)) &&
          (entry.kind === 'dq' || !isOut(entry)),
      )
    : [];
  // Where no automatic race control runs, its penalty was offered instead.
  const isHandled = (entry: AutoRaceControlLogEntry) =>
    handled.has(arcKey(entry)) || handled.has(matchFiredActionPenalty({ items }, entry, log)?.key ?? '');
  const open = rulings.filter((entry) => !isHandled(entry));
  const ruling = open.findLast(({ kind }) => kind === 'dq') ?? open.at(-1);
  const ruled = arc ? log.filter(penaltiesOf) : [];
  const offered = items.filter(
    ({ key, penalty, delivery }) =>
      !handled.has(key) &&
      delivery !== 'failed' &&
      !penalty.cleared &&
      !overtaken.keys.includes(key) &&
      (penalty.type === 'disqualified' || !isOut(penalty)) &&
      !(penalty.source === 'auto' && ruled.some((entry) => isOfCar(entry, penalty))),
  );
  const item = offered.find(({ penalty }) => penalty.type === 'disqualified') ?? offered[0];
  const isOutFirst = Number(ruling?.kind === 'dq') - Number(item?.penalty.type === 'disqualified');
  if (ruling && (!item || isOutFirst > 0 || (isOutFirst === 0 && ruling.wall < item.penalty.at))) {
    return { from: 'arc', key: arcKey(ruling), wall: ruling.wall, item: ruling };
  }
  return item ? { from: 'penalty', key: item.key, wall: item.penalty.at, penalty: item.penalty } : null;
}
