/*
 * Renders the command page with a chat command in the hash and checks that each parameter is
 * displayed.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { show } from '../../../../tests/setup/show.tsx';
import { CommandPage } from './CommandPage.tsx';

afterEach(() => {
  location.hash = '';
});

test('who is asked about a line for the chat sees all that would come with it', () => {
  // Without the catalogue no command is matched, so the page falls back to the raw words that the
  // test reads.
  vi.spyOn(window, 'fetch').mockRejectedValue(new Error('offline'));
  const asked = '/api/director/chat-send?line=!pitopen&penalty=disqualified&car=20&reason=bad%20driving';
  location.hash = `#/command?${new URLSearchParams({ ask: asked })}`;
  const { host } = show(<CommandPage />);
  const told = [...host.querySelectorAll('code')].map((code) => code.textContent);
  expect(told).toEqual(['!pitopen', 'penalty=disqualified', 'car=20', 'reason=bad driving']);
});
