import { windowsLibrary } from '../lib/windowsLibrary.ts';

const INPUT = -10;
const QUICK_EDIT = 0x40;
/** Says that the flag above is meant. */
const EXTENDED_FLAGS = 0x80;
const UTF8 = 65001;

/**
 * A click into Windows' console selects text, and until Enter every program that writes there stands still. And it shows
 * "Jörg" only to those who tell it how they write.
 */
export async function prepareConsole(): Promise<void> {
  const kernel = await windowsLibrary('kernel32.dll');
  const console = kernel.func('void *GetStdHandle(int which)')(INPUT);
  const mode = [0];
  const isConsole = kernel.func('int GetConsoleMode(void *console, _Out_ uint32 *mode)')(console, mode);
  if (!isConsole) return;
  kernel.func('int SetConsoleMode(void *console, uint32 mode)')(
    console,
    ((mode[0] ?? 0) & ~QUICK_EDIT) | EXTENDED_FLAGS,
  );
  kernel.func('int SetConsoleOutputCP(uint32 letters)')(UTF8);
}
