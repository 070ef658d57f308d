/*
 * Checks the text that an operator reads after choosing a file. Some cases go through a fake
 * sender and its answer; others must end before anything is sent, which `expect.unreachable`
 * proves. The real English texts are used, so rewording one of them fails here.
 */
import { expect, test } from 'vitest';
import { themeList } from '#common/domain/themes/registry.ts';
import { translateIn } from '../../core/texts/translate.ts';
import { importBundle } from './importBundle.ts';
import type { StoreAnswer } from './storedThemes.ts';

const t = (key: string, vars?: Record<string, string | number>) => translateIn('en', key, vars);
const file = (text: string) => new Blob([text]);

// A null answer makes the sender throw, as `fetch` does without a connection. The code "odd" is in
// no list, so it is shown after the general text.
test.each<[string, StoreAnswer | null, { ok: boolean; text: string }]>([
  ['all is well', { ok: true }, { ok: true, text: 'The bundle is installed.' }],
  ['there is no answer', null, { ok: false, text: 'The bundle wasn’t installed' }],
  [
    'there are too many',
    { ok: false, error: 'bundle_limit_count', limit: 20 },
    { ok: false, text: 'No room for another bundle: at most 20. Remove one first.' },
  ],
  [
    'it is a file of another kind',
    { ok: false, error: 'manifest_invalid:manifest' },
    { ok: false, text: 'This file is no bundle.' },
  ],
  [
    'the service has stopped reading it',
    { ok: false, error: 'invalid_json' },
    { ok: false, text: 'The bundle is too large: at most 8 MB.' },
  ],
  [
    'it holds what could run',
    { ok: false, error: 'code_not_allowed' },
    { ok: false, text: 'Something in it could harm this PC. Nothing was installed.' },
  ],
  [
    'only the service knows why',
    { ok: false, error: 'odd' },
    { ok: false, text: 'The bundle wasn’t installed: odd' },
  ],
])('a bundle when %s', async (_, answer, outcome) => {
  const sent: unknown[] = [];
  const send = async (_path: string, body: unknown) => {
    sent.push(body);
    if (!answer) throw new TypeError('fetch failed');
    return answer;
  };
  expect(await importBundle(file('{"a":1}'), t, send)).toEqual(outcome);
  // The parsed object is sent once, also when the service refuses it.
  expect(sent).toEqual([{ a: 1 }]);
});

// The first text isn't JSON; the other two are, but hold no record.
test.each(['GIF89a', '[]', 'null'])('a file that is no bundle is not sent: %s', async (text) => {
  const outcome = await importBundle(file(text), t, () => expect.unreachable());
  expect(outcome).toEqual({ ok: false, text: 'This file is no bundle.' });
});

test('a huge file is refused unread: reading it would stop the window', async () => {
  // 64 MB is above the limit for reading, four times the 8 MB that a bundle may have.
  const huge = new Blob([new Uint8Array(64 * 1024 * 1024)]);
  huge.text = () => expect.unreachable();
  const outcome = await importBundle(huge, t, () => expect.unreachable());
  expect(outcome).toEqual({ ok: false, text: 'The bundle is too large: at most 8 MB.' });
});

test('every theme is described', () => {
  // A text that still begins with "control." is taken for a key without a translation.
  const missing = themeList.filter(({ id }) => t(`control.themes.about.${id}`).startsWith('control.'));
  expect(missing).toEqual([]);
});
