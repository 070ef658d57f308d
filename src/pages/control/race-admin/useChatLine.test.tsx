/*
 * Plays the case in which the line already stands in the chat before this window sends it, and the
 * server answers that it was given.
 */
import { expect, test, vi } from 'vitest';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { useChatLine } from './useChatLine.ts';

test('a penalty that somebody else has just given shows what becomes of it', async () => {
  const line = '!black #7 D';
  getOverlayHubClient().injectPayload('session', {
    chatLines: [{ id: 3, line, status: 'sent' }],
  } as unknown as SessionPayload);
  vi.spyOn(globalThis, 'fetch').mockImplementation(async () => Response.json({ ok: true, isGiven: true }));
  let chat: ReturnType<typeof useChatLine> | undefined;
  function Desk() {
    chat = useChatLine();
    return chat.delivery?.status ?? 'nothing yet';
  }
  const { host } = show(<Desk />);
  await chat?.send(line);
  await expect.poll(() => host.textContent).toBe('sent');
});
