/*
 * Renders a small card around `useLatestPenalty` and feeds it one race control log after another,
 * waiting for its text to change. The first test follows the baseline, changed records, a disabled
 * spell and a restarted log; the second follows late news while the link is away. The order of the
 * updates matters, as the hook compares each log with what it saw before. The link state sits in
 * the page's shared hub client, so the second test puts it back at its end.
 */
import { expect, test, vi } from 'vitest';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import type { PenaltyRecord, RaceControlBlock, RaceCue } from '#common/domain/live/raceRecords.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { useLatestPenalty } from './useRaceControlEvents.ts';

/**
 * There is no `at` here: the age of an item isn't looked at while the link is up.
 */
const penalty = (seq: number, reason: string) => ({ seq, reason }) as PenaltyRecord;
/**
 * Penalties and cues share one numbering, so `lastSeq` is the highest of both. The 0 keeps
 * `Math.max` from giving -Infinity for an empty log.
 */
const log = (epoch: number, penalties: PenaltyRecord[], cues: RaceCue[] = []) =>
  ({
    epoch,
    penalties,
    cues,
    lastSeq: Math.max(0, ...[...penalties, ...cues].map(({ seq }) => seq)),
  }) as RaceControlBlock;

function Card({ feed, enabled = true }: { feed: RaceControlBlock | null; enabled?: boolean }) {
  const { penalty: shown, clear } = useLatestPenalty(feed, enabled);
  return `${shown?.reason}/${clear?.seq}`;
}

test('a card shows what was said while the page was open, as it stands now', async () => {
  const { host, update } = show(<Card feed={log(1, [penalty(1, 'old')])} />);
  const see = (feed: RaceControlBlock | null, text: string, enabled?: boolean) => {
    update(<Card feed={feed} enabled={enabled} />);
    return vi.waitFor(() => expect(host.textContent).toBe(text));
  };
  // What the first log holds is taken as known already, so penalty 1 doesn't come up.
  await see(log(1, [penalty(1, 'old')]), 'undefined/undefined');
  await see(log(1, [penalty(1, 'old'), penalty(2, 'new')]), 'new/undefined');
  // Penalty 2 isn't new, yet its text changes: the hook looks its number up in the current log.
  // Cue 3 fills the other half of the card.
  await see(log(1, [penalty(2, 'changed')], [{ seq: 3, kind: 'sectorClear' } as RaceCue]), 'changed/3');
  // While disabled the hook gets no feed and its cursor stays put, so penalty 4 is still new on
  // the next update.
  await see(log(1, [penalty(2, 'changed'), penalty(4, 'unseen')]), 'changed/3', false);
  await see(log(1, [penalty(2, 'changed'), penalty(4, 'unseen')]), 'unseen/3');
  // The service has started again: its log counts from the start.
  await see(log(2, [penalty(4, 'another')]), 'unseen/3');
  // The new log was first seen with penalty 4, which became its baseline despite the number
  // matching the card's; 5 is the first news in it.
  await see(log(2, [penalty(4, 'another'), penalty(5, 'latest')]), 'latest/3');
});

test('of what a linked machine tells once it is back, what is minutes old comes up no more', async () => {
  const tellLink = (state: string) =>
    getOverlayHubClient().injectPayload('session', { health: { link: { state } } } as SessionPayload);
  const at = (seq: number, reason: string, agoMs: number) => ({
    ...penalty(seq, reason),
    at: Date.now() - agoMs,
  });
  tellLink('reconnecting');
  const { host, update } = show(<Card feed={log(1, [])} />);
  // With the link away an item has to be younger than 15 seconds: 200 and 100 seconds are too old,
  // 3 seconds is recent enough.
  const old = at(1, 'old', 200_000);
  update(<Card feed={log(1, [old])} />);
  const recent = at(2, 'recent', 3000);
  update(<Card feed={log(1, [old, recent])} />);
  await vi.waitFor(() => expect(host.textContent).toBe('recent/undefined'));
  // Number 3 is the newest in the log but old by its time, so the card keeps number 2.
  update(<Card feed={log(1, [old, recent, at(3, 'older', 100_000)])} />);
  await vi.waitFor(() => expect(host.textContent).toBe('recent/undefined'));
  tellLink('connected');
});
