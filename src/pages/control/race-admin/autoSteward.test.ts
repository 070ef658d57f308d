/*
 * Checks which penalties and rulings are offered for announcement, and in which order. Most tests
 * first feed an almost empty block to ingestPenalties, so that the cursor is set and the next
 * block counts as news, then pass the resulting items with a log of rulings to
 * pickAutoStewardItem. The store is never changed in place: each call returns the next one, and
 * the tests chain them. What has been dealt with is kept outside the store, in a set of keys.
 */
import { expect, test } from 'vitest';
import type { CarFlag } from '#common/domain/enums.ts';
import type { ChatLine } from '#common/domain/live/payloads.ts';
import type { PenaltyRecord } from '#common/domain/live/raceRecords.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import type { AutoRaceControlLogEntry } from '../race-control/actionLog.ts';
import {
  arcKey,
  emptyAutoSteward,
  endedCautions,
  ingestPenalties,
  matchFiredActionPenalty,
  overtakenOffers,
  pickAutoStewardItem,
} from './autoSteward.ts';

/**
 * The time follows the number, so a higher seq is also later unless a test sets "at". The source
 * "operator" keeps a penalty from being matched to a ruling; that takes "auto".
 */
const penalty = (seq: number, changes: Partial<PenaltyRecord> = {}): PenaltyRecord => ({
  seq,
  carIdx: 1,
  custId: 1,
  carNumber: '12',
  driverName: 'D',
  type: 'driveThrough',
  seconds: null,
  ...{
    laps: null,
    reason: null,
    source: 'operator',
    sessionTime: 0,
    lap: 1,
    at: seq,
    cleared: false,
    revision: 0,
  },
  ...changes,
});
/**
 * lastSeq is given apart from the records, so block(1) moves the cursor without any penalty. The
 * epoch 5 returns in keys such as "pen:5:2".
 */
const block = (lastSeq: number, ...penalties: PenaltyRecord[]) => ({
  epoch: 5,
  sessionKey: 'race',
  lastSeq,
  penalties,
  cues: [],
});
/**
 * It has no carIdx, so cars are compared by number, and "12" is also the default of the penalties
 * above.
 */
const ruling = (changes: Partial<AutoRaceControlLogEntry> = {}): AutoRaceControlLogEntry => ({
  key: 'rule',
  kind: 'driveThrough',
  line: '',
  reason: '',
  wall: 100,
  sessionTime: 0,
  lap: 1,
  carNumber: '12',
  status: 'fired',
  firedAt: 100,
  ...changes,
});
/**
 * Shared between tests, so it must stay empty; a test that marks offers as handled makes its own
 * set.
 */
const nothing = new Set<string>();

test('only penalties that are news are offered, and none whose line has failed', () => {
  const now = 3_600_000;
  // Number 2 is one minute old and within the ten minutes of news. Number 3 was given at 3 ms,
  // almost an hour before "now", and is dropped.
  const early = block(3, penalty(2, { at: now - 60_000 }), penalty(3));
  const first = ingestPenalties(emptyAutoSteward, early, [], now);
  expect(first.items, 'it may still wait in other windows').toMatchObject([{ key: 'pen:5:2' }]);
  const line: ChatLine = { id: 9, line: '!black #12 D', status: 'failed' };
  const second = ingestPenalties(first, block(4, penalty(3), penalty(4)), [], 0);
  expect(second.items.at(-1)).toMatchObject({ key: 'pen:5:4', delivery: 'waiting' });
  const settled = new Set(['pen:5:2']);
  expect(pickAutoStewardItem([], second.items, settled, { arc: true })?.key).toBe('pen:5:4');
  // The line's id 9 lies above the floor of 0, and its text is that of a drive-through for car 12.
  // Number 2 can't claim it, because the first look has already made that item "ready".
  const third = ingestPenalties(second, block(4, penalty(4)), [line], 0);
  expect(third.items.at(-1)).toMatchObject({ delivery: 'failed', chatId: 9 });
  expect(pickAutoStewardItem([], third.items, settled, { arc: true })).toBeNull();
});

test('a ruling speaks for the penalty that it led to, until it is dealt with', () => {
  const known = ingestPenalties(emptyAutoSteward, block(1), [], 0);
  // Seen at 101, which is no more than a second before the ruling fired at 100, so the two can be
  // matched.
  const { items } = ingestPenalties(known, block(2, penalty(2, { source: 'auto', at: 101 })), null, 101);
  const log = [ruling()];
  const pick = (handled: Set<string>, arc = true) => pickAutoStewardItem(log, items, handled, { arc })?.from;
  expect(pick(nothing)).toBe('arc');
  // The penalty doesn't step in for a handled ruling, since an automatic penalty is held back
  // while the log has a ruling on its car.
  expect(pick(new Set(log.map(arcKey)))).toBeUndefined();
  expect(pick(nothing, false)).toBe('penalty');
  expect(matchFiredActionPenalty({ items }, ruling(), log)?.penalty.seq).toBe(2);
  // The newer of two rulings has the only penalty.
  const newer = ruling({ key: 'newer', firedAt: 101 });
  // Rulings claim penalties from the newest down: the one fired at 101 takes number 2, and none is
  // left for the one fired at 100.
  expect(matchFiredActionPenalty({ items }, ruling(), [newer, ...log])).toBeNull();
});

test('what comes while an announcement is prepared waits for its turn', () => {
  const known = ingestPenalties(emptyAutoSteward, block(1), null, 0);
  const news = [penalty(2, { at: 50, carNumber: '7' }), penalty(3, { at: 200, carNumber: '8' })];
  const { items } = ingestPenalties(known, block(3, ...news), null, 0);
  // The log has its newest entry first, and the picker takes the last open one. By time the order
  // is 50, 100, 150, 200, so penalties and rulings interleave.
  const log = [ruling({ key: 'newer', wall: 150 }), ruling()];
  const told: (string | undefined)[] = [];
  const handled = new Set<string>();
  for (let turn = 0; turn < 4; turn++) {
    const pick = pickAutoStewardItem(log, items, handled, { arc: true });
    if (pick) handled.add(pick.key);
    told.push(pick?.key);
  }
  expect(told).toEqual(['pen:5:2', 'arc:rule', 'arc:newer', 'pen:5:3']);
});

test('of a penalty and a ruling at the same time the penalty comes first', () => {
  const known = ingestPenalties(emptyAutoSteward, block(1), null, 0);
  const { items } = ingestPenalties(known, block(2, penalty(2, { at: 100, carNumber: '7' })), null, 0);
  // A ruling goes first only if its time is strictly lower, and 100 is not below 100.
  expect(pickAutoStewardItem([ruling()], items, nothing, { arc: true })?.from).toBe('penalty');
});

test('viewers hear first who is disqualified, ahead of what has waited longer', () => {
  const known = ingestPenalties(emptyAutoSteward, block(1), null, 0);
  const news = [penalty(2, { carNumber: '7' }), penalty(3, { carNumber: '8', type: 'disqualified' })];
  const { items } = ingestPenalties(known, block(3, ...news), null, 0);
  const told = (log: AutoRaceControlLogEntry[], of = items) =>
    pickAutoStewardItem(log, of, nothing, { arc: true })?.key;
  // The ruling at 1 is older than both penalties, yet the disqualification at 3 wins.
  expect(told([ruling({ wall: 1 })])).toBe('pen:5:3');
  // Only penalty 2 is left here, so the disqualification comes from the log and passes an older
  // ruling and an older penalty.
  expect(told([ruling({ key: 'out', kind: 'dq' }), ruling({ wall: 1 })], items.slice(0, 1))).toBe('arc:out');
});

test('viewers hear nothing of cars that line up by class', () => {
  // An "eol" ruling would normally be told; a line-up counts as punishing nobody, so isTold turns
  // it down.
  const lineUp = ruling({ key: 'lineup:2:7', kind: 'eol' });
  expect(pickAutoStewardItem([lineUp], [], nothing, { arc: true })).toBeNull();
});

test('a penalty is offered by the name that its driver has in the live league', () => {
  const known = ingestPenalties(emptyAutoSteward, block(1), null, 0);
  const given = ingestPenalties(known, block(2, penalty(2, { driverName: 'Ann Lee' })), null, 0);
  // The same seq and lastSeq bring no new item, but the kept one takes over the newer record. The
  // match also fixes the length at one.
  const { items } = ingestPenalties(given, block(2, penalty(2, { driverName: 'A. Lee' })), null, 0);
  expect(items).toMatchObject([{ penalty: { driverName: 'A. Lee' } }]);
});

test('what the race has overtaken is offered no more', () => {
  const known = ingestPenalties(emptyAutoSteward, block(1), null, 0);
  const news = [penalty(2, { carIdx: 1, carNumber: '2' }), penalty(3, { carIdx: 2, carNumber: '3' })];
  const out = penalty(4, { carIdx: 2, carNumber: '3', type: 'disqualified' });
  const { items } = ingestPenalties(known, block(4, ...news, out), null, 0);
  // Car 2 is out in each case, so its drive-through and the ruling on number 3 are dropped, and
  // only its disqualification may still be offered.
  const cars = (first: CarFlag) => [simCar(1, { carFlag: first }), simCar(2, { carFlag: 'dsq' })];
  const offered = (flag: CarFlag, now = 31_000, handled = new Set(['pen:5:4'])) =>
    pickAutoStewardItem([ruling({ carNumber: '3' })], items, handled, {
      arc: true,
      overtaken: overtakenOffers(items, cars(flag), now),
    })?.key;
  // The flag shows on the car a little later.
  expect([offered('none', 5000), offered('black')]).toEqual(['pen:5:2', 'pen:5:2']);
  // After 31 seconds without a black flag, penalty 2 counts as served. Nothing remains once the
  // disqualification is handled; with an empty set that one is offered.
  expect([offered('none'), offered('none', 31_000, new Set())]).toEqual([undefined, 'pen:5:4']);
});

// The columns are the case, whether a caution is out, the milliseconds since the second one was
// fired, and the keys that should be offered.
test.each([
  ['just called', false, 5_000, ['second']],
  ['that is out', true, 60_000, ['second']],
  ['that is over', false, 60_000, []],
])('a caution %s is announced, and none before it', (_, isCaution, afterMs, offered) => {
  const caution = (key: string, firedAt: number) => ruling({ key, kind: 'yellow', firedAt });
  // The newest stands first: endedCautions treats each entry after index 0 as ended, whatever the
  // flag or the time.
  const log = [caution('second', 900_000), caution('first', 100)];
  const keys = endedCautions(log, isCaution, 900_000 + afterMs);
  const pick = pickAutoStewardItem(log, [], nothing, { arc: true, overtaken: { keys, disqualified: [] } });
  expect(pick ? [pick.key] : []).toEqual(offered.map((key) => arcKey(caution(key, 0))));
});
