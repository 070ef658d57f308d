/*
 * Checks which addresses director commands go to, when the operator's camera cut is announced, and
 * what `askDirector` makes of a refusal, an unreadable answer or none. `fetch` is stubbed in each
 * test.
 */
import { expect, test, vi } from 'vitest';
import { askDirector } from './askDirector.ts';
import { onManualCamera, sendDirectorCommand } from './sendDirectorCommand.ts';

test('director commands say who sent them, and tell of the operator at the camera', () => {
  const fetched: string[] = [];
  vi.stubGlobal('fetch', (url: string) => {
    fetched.push(url.replace(/^.*\/api/, ''));
    // Each request fails, so this also shows that `sendDirectorCommand` swallows the failure: a
    // rejection left unhandled would fail the run.
    return Promise.reject(new Error('away'));
  });
  const cut = vi.fn();
  const leave = onManualCamera(cut);
  sendDirectorCommand('cam-number', { n: '7 a', group: 4, camera: null, note: '' }, 'operator-angle');
  sendDirectorCommand('cam-number', { n: '8' }, 'engine');
  sendDirectorCommand('focus-number', { n: '9' });
  sendDirectorCommand('play');
  leave();
  expect(fetched).toEqual([
    '/director/cam-number?n=7%20a&group=4&src=operator-angle',
    '/director/cam-number?n=8&src=engine',
    '/director/focus-number?n=9',
    '/director/play',
  ]);
  // The two `cam-number` commands carry another source than `operator`, so they can't count as a
  // cut, whatever their name.
  expect(cut).toHaveBeenCalledOnce();
});

test.each([
  [200, '{"ok":true}', { ok: true }],
  [
    400,
    '{"ok":false,"error":"the simulator refuses keys"}',
    { ok: false, error: 'the simulator refuses keys' },
  ],
  [502, '<html>', { ok: false, error: 'HTTP 502' }],
  [0, '', { ok: false, error: 'unreachable' }],
])('whoever asks the director hears why it refuses: %i %s', async (status, body, answer) => {
  vi.stubGlobal('fetch', async () => {
    // A real `fetch` rejects like this when no answer comes; status 0 stands for that case in the
    // table.
    if (!status) throw new TypeError('Failed to fetch');
    return new Response(body, { status });
  });
  expect(await askDirector('chat-send', { line: '!black #7 D' })).toEqual(answer);
});
