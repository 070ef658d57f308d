import { join } from 'node:path';
import { windowsLibrary } from './windowsLibrary.ts';

const CURRENT_USER = 0x80000001;
const SHELL_FOLDERS = 'Software\\Microsoft\\Windows\\CurrentVersion\\Explorer\\User Shell Folders';
const TEXT = 0x2;
const MAX_BYTES = 2048;

/** Where the user's documents may lie, the likeliest first: Windows can keep them anywhere. */
export async function documentsFolders(env: NodeJS.ProcessEnv, home: string): Promise<string[]> {
  const synced = [env.OneDrive, env.OneDriveCommercial, env.OneDriveConsumer].filter((folder) => folder);
  const usual = [...synced, home].map((folder) => join(folder as string, 'Documents'));
  const chosen = process.platform === 'win32' ? await documentsFolderFromRegistry().catch(() => null) : null;
  return [...new Set([...(chosen ? [chosen] : []), ...usual])];
}

/** Null where it names none. */
async function documentsFolderFromRegistry(): Promise<string | null> {
  const registry = await windowsLibrary('advapi32.dll');
  // It puts in the variables that the entry may name.
  const read = registry.func(
    'int RegGetValueW(uintptr_t root, str16 key, str16 name, uint32 kinds, void *kind, _Out_ uint8 *value, _Inout_ uint32 *bytes)',
  );
  const value = Buffer.alloc(MAX_BYTES);
  const bytes = [MAX_BYTES];
  if (read(CURRENT_USER, SHELL_FOLDERS, 'Personal', TEXT, null, value, bytes) !== 0) return null;
  return value.toString('utf16le', 0, bytes[0]).replace(/\0.*$/, '') || null;
}
