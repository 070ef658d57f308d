/*
 * Plays the service's desk messages to noteReplayUse and watches whether the replay turn changes.
 */
import { expect, test, vi } from 'vitest';
import { idleDesk, type ReplayUse } from '#common/domain/live/deskState.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { replayTurn } from './replayTurn.ts';
import { noteReplayUse } from './replayUse.ts';

test('who else moves the replay ends its use, but the end of one clip is none of the next with the same name', () => {
  const client = getOverlayHubClient();
  const uses: ReplayUse[] = [];
  vi.spyOn(client, 'noteReplayUse').mockImplementation((by, use) => void (use && uses.push({ by, ...use })));
  const tell = (replayUse: ReplayUse | null = null) =>
    client.injectPayload('desk', { ...idleDesk, replayUse });
  const clip = { for: 'clip', what: '#7', forMs: 1000 } as const;
  const endFirst = noteReplayUse(clip);
  tell(uses[0]);
  endFirst();
  noteReplayUse(clip);
  const turn = replayTurn();
  // The second use has not been confirmed yet, so this empty desk still belongs to the first and
  // must not take the turn.
  tell();
  expect(replayTurn()).toBe(turn);
  tell(uses[1]);
  // Now uses[1] was confirmed, so its disappearance means somebody else moved the replay.
  tell();
  expect(replayTurn()).not.toBe(turn);
});
