import { windowsLibrary } from './windowsLibrary.ts';

const CURRENT_USER = 0x80000001;
const SHELL_FOLDERS = 'Software\\Microsoft\\Windows\\CurrentVersion\\Explorer\\User Shell Folders';
const names = { documents: 'Personal', downloads: '{374DE290-123F-4565-9164-39C4925E467B}' };
const TEXT = 0x2;
const MAX_BYTES = 2048;

/** Where Windows keeps it, which can be anywhere. Null where it names none, and on other systems. */
export async function userFolder(kind: keyof typeof names): Promise<string | null> {
  if (process.platform !== 'win32') return null;
  return readRegistry(names[kind]).catch(() => null);
}

async function readRegistry(name: string): Promise<string | null> {
  const registry = await windowsLibrary('advapi32.dll');
  // It puts in the variables that the entry may name.
  const read = registry.func(
    'int RegGetValueW(uintptr_t root, str16 key, str16 name, uint32 kinds, void *kind, _Out_ uint8 *value, _Inout_ uint32 *bytes)',
  );
  const value = Buffer.alloc(MAX_BYTES);
  const bytes = [MAX_BYTES];
  if (read(CURRENT_USER, SHELL_FOLDERS, name, TEXT, null, value, bytes) !== 0) return null;
  return value.toString('utf16le', 0, bytes[0]).replace(/\0.*$/, '') || null;
}
