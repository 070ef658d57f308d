/*
 * Lets a child process write clips, pictures and versions into one folder without end, kills it,
 * and opens the same folder again to see what is left. The round that comes back from the child is
 * the measure: all of it must be there. Each folder goes through several kills, so a run also
 * starts from whatever the kill before it left behind.
 */
import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { runAndKill } from '../../../../tests/lib/runAndKill.ts';
import { tempFolder } from '../../../../tests/setup/tempFolder.ts';
import { foldersIn } from '../../lib/folders.ts';
import { openMediaStores } from './openMediaStores.ts';

const KILLS = 6;
const LANES = 3;
const log = { warn: () => {} };

/** Adds clips, pictures and versions side by side, and tells every round that is on disk. */
const storesForever = `
import { openMediaStores } from ${JSON.stringify(new URL('./openMediaStores.ts', import.meta.url).href)};
import { webm } from ${JSON.stringify(new URL('../../../../tests/lib/mediaFiles.ts', import.meta.url).href)};
import { foldersIn } from ${JSON.stringify(new URL('../../lib/folders.ts', import.meta.url).href)};
const log = { warn: (message, fields) => console.error(message, fields) };
const { clips, versions, mediaLibrary } = await openMediaStores(foldersIn(process.argv.at(-1)), log);
for (let round = clips.list().records.length + 1; ; round++) {
  const { revision } = mediaLibrary.get().state;
  const bytes = Buffer.concat([Buffer.from('89504e470d0a1a0a', 'hex'), Buffer.alloc(100_000, round)]);
  const dataUrl = 'data:image/png;base64,' + bytes.toString('base64');
  await Promise.all([
    clips.add(Buffer.concat([webm({ width: round }), Buffer.from([0xec, 0x81, 0])]), 'Clip'),
    versions.record('look', { id: 'a' + round, text: 'x'.repeat(100_000) }),
    mediaLibrary.apply({ type: 'save', expectedRevision: revision, name: 'Picture ' + round, tags: [], dataUrl }),
  ]);
  process.stdout.write(round + '\\n');
}`;

test('a service killed while it writes loses no clip, no picture and no version, and leaves no half file', {
  timeout: 60_000,
}, async () => {
  // Each lane has a folder of its own, so no two children write the same files. With 3 lanes of 6
  // kills that makes 18 kills within the one timeout.
  await Promise.all(Array.from({ length: LANES }, () => killRepeatedly(tempFolder())));
});

async function killRepeatedly(userData: string): Promise<void> {
  let pictures = 0;
  for (let kill = 0; kill < KILLS; kill++) {
    const round = await runAndKill(storesForever, userData);
    const { clips, mediaLibrary, versions } = await openMediaStores(foldersIn(userData), log);
    const listed = clips.list();
    const library = mediaLibrary.get();
    if (!listed.ok || !library.ok) throw new Error('a store can not be read');
    // `read` hashes the bytes and compares them with the id, so a half-written clip would come
    // back as null here.
    for (const { id } of listed.records) expect(await clips.read(id)).not.toBeNull();
    // A run starts at the number of clips plus one, and each round adds one clip. After round 7
    // there are at least 7; an eighth may be stored although its round was never told.
    expect(listed.records.length).toBeGreaterThanOrEqual(round);
    const { items } = library.state;
    expect(items.map(({ name }) => name)).toContain(`Picture ${round}`);
    // A picture whose clip was killed comes again in the next run, and is stored once.
    expect(items.length).toBeGreaterThanOrEqual(pictures);
    pictures = items.length;
    // Exactly one, even if a round was done twice: recording an unchanged design adds no version.
    expect(versions.list('look', `a${round}`)).toHaveLength(1);
    // The whole listing is compared, so a temporary file or a copy set aside next to the stores
    // would fail the test.
    expect(readdirSync(userData).sort()).toEqual(['clips', 'media-library.json', 'versions.json']);
    expect(readdirSync(join(userData, 'clips')).filter((name) => name.endsWith('.tmp'))).toEqual([]);
  }
}
