/*
 * Checks the diagnostics archive and the settings that go into it. One test saves an archive to a
 * temporary folder and takes it apart with a small reader built on node's inflate and checksum, so
 * the writer is not judged by its own code. The other stays in memory: it plants known secrets in
 * the settings and searches the published text for them.
 */
import { mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { crc32, inflateRawSync } from 'node:zlib';
import { afterAll, expect, test } from 'vitest';
import { readSettings } from '../settings/keys.ts';
import { publicSettings, saveDiagnostics } from './diagnostics.ts';

const folder = mkdtempSync(join(tmpdir(), 'qor-tv-diagnostics-'));
afterAll(() => rmSync(folder, { recursive: true, force: true }));

test('the archive holds every source that answers and names the others', async () => {
  // This folder is never created. Reading it fails, which counts as having no logs, so no "logs/"
  // entry is expected below.
  const logFolder = join(folder, 'logs');
  writeFileSync(join(folder, 'a file'), '');
  // Each source answers in another way: an object becomes JSON, null leaves no entry, a promised
  // text stands as it is, and an error goes to errors.txt.
  const answer = await saveDiagnostics({
    sources: {
      'health.json': () => ({ telemetry: 'connected' }),
      'ndi.json': () => null,
      'recent.txt': async () => 'Zürich\n'.repeat(500),
      'system.json': () => {
        throw new Error('no browser');
      },
    },
    logFolder,
    folders: [join(folder, 'missing'), folder],
    now: new Date(2026, 2, 14, 9, 5, 7),
  });
  // Months count from zero in Date, so 2 is March, and 9:05:07 is padded to "090507".
  const saved = join(folder, 'qor-tv-diag-20260314-090507.zip');
  expect(answer).toEqual({ saved });
  // Compares the whole record, so an entry for ndi.json would fail the test too.
  expect(unzip(readFileSync(saved))).toEqual({
    'health.json': '{\n  "telemetry": "connected"\n}',
    'recent.txt': 'Zürich\n'.repeat(500),
    'errors.txt': 'system.json: Error: no browser',
  });
  // A folder that does not exist is passed over, not created.
  expect(readdirSync(folder)).not.toContain('missing');
});

test('settings leave the machine without secrets and people', () => {
  // Only what is listed here is searched for, so a secret added to the settings below needs its
  // entry.
  const secrets = [
    'sheet-token',
    'default-token',
    'lan-key',
    'backend-key',
    'pair-code',
    'sender-code',
    'ada-at-home',
    'Ada Driver',
    'ada@x.org',
  ];
  // The planted values are removed in different ways: whole keys are left out, codes and stream
  // ids are masked, the roster is dropped, and the mail address is caught by the pattern at the
  // end.
  const settings = {
    ...readSettings({ sceneConfig: { driverCams: { 7: { streamId: 'ada-at-home' } } } }),
    championshipSheetTokens: { a: 'sheet-token' },
    defaultSheetToken: 'default-token',
    lanAccessKey: 'lan-key',
    backend: { url: 'https://x.org', publishableKey: 'backend-key' },
    dataLink: {
      receiver: { host: '10.0.0.2', port: 7, code: 'pair-code', name: 'ada@x.org' },
      sender: { name: 'Sim room', role: 'live' as const, code: 'sender-code' },
    },
    seriesProfiles: { one: { name: 'one', roster: { csv: 'Ada Driver' } } as never },
  };
  const text = JSON.stringify(publicSettings(settings));
  // A result that simply left out everything would pass the search for secrets; this keeps it
  // honest.
  expect(text).toContain('10.0.0.2');
  expect(secrets.filter((secret) => text.includes(secret))).toEqual([]);
});

/** Reads an archive from its directory, as every program does. */
function unzip(archive: Buffer): Record<string, string> {
  // The end record is 22 bytes long as long as the archive carries no comment.
  const end = archive.length - 22;
  expect(archive.readUInt32LE(end)).toBe(0x06054b50);
  const files: Record<string, string> = {};
  let at = archive.readUInt32LE(end + 16);
  for (let left = archive.readUInt16LE(end + 10); left > 0; left--) {
    const name = archive.toString('utf8', at + 46, at + 46 + archive.readUInt16LE(at + 28));
    const local = archive.readUInt32LE(at + 42);
    // The local header is 30 bytes, then name and extra field with lengths of their own. For
    // "health.json" without an extra field, the data starts 41 bytes in.
    const start = local + 30 + archive.readUInt16LE(local + 26) + archive.readUInt16LE(local + 28);
    const data = inflateRawSync(archive.subarray(start, start + archive.readUInt32LE(at + 20)));
    expect(crc32(data)).toBe(archive.readUInt32LE(at + 16));
    files[name] = data.toString('utf8');
    // Steps over the fixed 46 bytes and the name, which holds while directory entries have no
    // extra field or comment.
    at += 46 + archive.readUInt16LE(at + 28);
  }
  return files;
}
