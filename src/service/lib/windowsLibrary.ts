import type { LibraryHandle } from 'koffi';

/** A library of Windows, whose functions can be declared and called. Rejects on other systems. */
export async function windowsLibrary(
  name: 'advapi32.dll' | 'kernel32.dll' | 'user32.dll',
): Promise<LibraryHandle> {
  if (process.platform !== 'win32') throw new Error('this is not a Windows machine');
  const { default: koffi } = await import('koffi');
  return koffi.load(name);
}
