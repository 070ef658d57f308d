import { windowsLibrary } from '../../lib/windowsLibrary.ts';

/** It downloads paints into the same files. */
const tradingPaints = /^trading[ _-]?paints/i;

const PROCESSES = 0x2;
/** Of one entry in Windows' list, and where the program's name stands in it. */
const ENTRY_BYTES = 568;
const NAME_AT = 44;

/** Names of the programs that run; null when Windows doesn't tell. Elsewhere none writes paints. */
export async function processNames(): Promise<string[] | null> {
  if (process.platform !== 'win32') return [];
  const names = await listPrograms().catch(() => []);
  return names.length > 0 ? names : null;
}

async function listPrograms(): Promise<string[]> {
  const kernel = await windowsLibrary('kernel32.dll');
  const takeList = kernel.func('intptr_t CreateToolhelp32Snapshot(uint32 what, uint32 process)');
  const readFirst = kernel.func('int Process32FirstW(intptr_t list, _Inout_ uint8 *entry)');
  const readNext = kernel.func('int Process32NextW(intptr_t list, _Inout_ uint8 *entry)');
  const names: string[] = [];
  const entry = Buffer.alloc(ENTRY_BYTES);
  entry.writeUInt32LE(ENTRY_BYTES);
  const list = takeList(PROCESSES, 0);
  for (let isThere = readFirst(list, entry); isThere; isThere = readNext(list, entry)) {
    names.push(entry.toString('utf16le', NAME_AT).replace(/\0.*$/s, ''));
  }
  kernel.func('int CloseHandle(intptr_t list)')(list);
  return names;
}

/** The running program that writes paints too. */
export function findOutsideTool(names: readonly string[]): string | undefined {
  return names.find((name) => tradingPaints.test(name));
}
