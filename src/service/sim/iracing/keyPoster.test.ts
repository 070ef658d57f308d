import { spawn } from 'node:child_process';
import { expect, onTestFinished, test, vi } from 'vitest';
import { createKeyPoster } from './keyPoster.ts';

/** Answers as the text that it is told to type says, and ends at "end". */
const helper = `
require('readline').createInterface({ input: process.stdin }).on('line', (line) => {
  const text = /'(.*)'/.exec(line);
  const word = text ? Buffer.from(text[1], 'base64').toString('utf16le') : 'ok';
  if (word === 'end') process.exit(3);
  console.log('noise');
  console.log(word);
});`;

test('keys and lines reach the helper, and its answers tell whether the simulator takes them', async () => {
  const start = vi.fn(() => spawn(process.execPath, ['-e', helper], { stdio: ['pipe', 'pipe', 'ignore'] }));
  const warn = vi.fn();
  const keys = createKeyPoster({ log: { warn }, start });
  onTestFinished(() => keys.dispose?.());
  expect(start).not.toHaveBeenCalled();

  const answers = ['ok', 'denied', 'missing'].map((text) => keys.typeLine(text));
  expect(await Promise.all(answers)).toEqual(['ok', 'denied', 'missing']);
  expect(keys.status()).toEqual({ blocked: true, handleResolved: false });
  keys.post(0x20, 'ctrl');
  await vi.waitFor(() => expect(keys.status()).toEqual({ blocked: false, handleResolved: true }));

  // A helper that dies takes its line with it; the next one gets a new helper.
  expect(await keys.typeLine('end')).toBe('missing');
  expect(warn).toHaveBeenCalledOnce();
  expect(await keys.typeLine('ok')).toBe('ok');
  expect(start).toHaveBeenCalledTimes(2);
});
