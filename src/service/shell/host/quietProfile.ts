import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { type Fields, isRecord } from '#common/lib/isRecord.ts';
import { writeFileAtomic } from '../../lib/writeFileAtomic.ts';

/** The browser's own questions lie over the keys of the window until somebody answers them. */
const quiet = {
  credentials_enable_service: false,
  credentials_enable_autosignin: false,
  profile: { password_manager_enabled: false },
  autofill: { profile_enabled: false, credit_card_enabled: false },
  translate: { enabled: false },
};

/**
 * Keeps the browser from offering to store passwords and addresses, or to translate. Only before its start: it writes
 * the file itself. Throws when the file can't be read; the browser then does with it what it does.
 */
export async function quietProfile(sessionFolder: string): Promise<void> {
  const path = join(sessionFolder, 'Default', 'Preferences');
  const text = await readFile(path, 'utf8').catch((error) => {
    if (error.code === 'ENOENT') return '{}';
    throw error;
  });
  await writeFileAtomic(path, JSON.stringify(merged(JSON.parse(text), quiet)));
}

function merged(known: Fields, changes: Fields): Fields {
  const next: Record<string, unknown> = { ...known };
  for (const [key, value] of Object.entries(changes)) {
    const before = next[key];
    next[key] = isRecord(value) ? merged(isRecord(before) ? before : {}, value) : value;
  }
  return next;
}
