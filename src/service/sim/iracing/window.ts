// iRacing's window: it takes remote commands, keys and letters as window messages.
import { windowsLibrary } from '../../lib/windowsLibrary.ts';

const TITLE = 'iRacing.com Simulator';
const COMMANDS = 'IRSDK_BROADCASTMSG';
const ALL_WINDOWS = 0xffff;

/** "denied": the simulator runs with more rights than this service. "missing": there is no window. */
export type PostResult = 'ok' | 'denied' | 'missing';

export interface WindowMessage {
  message: number;
  first: number;
  second: number;
}

export interface SimulatorWindow {
  /** A command of the remote control, with its figures. */
  broadcast(command: number, ...figures: number[]): void;
  /** Keys and letters, in this order. */
  post(messages: readonly WindowMessage[]): PostResult;
  /** Of a virtual-key code. */
  scanCodeOf(key: number): number;
}

/** Rejects on other systems than Windows. */
export async function loadSimulatorWindow(): Promise<SimulatorWindow> {
  const user = await windowsLibrary('user32.dll');
  const send = user.func(
    'int SendNotifyMessageW(uintptr_t window, uint32 message, uintptr_t first, intptr_t second)',
  );
  const postMessage = user.func(
    'int PostMessageW(void *window, uint32 message, uintptr_t first, intptr_t second)',
  );
  const findWindow = user.func('void *FindWindowW(str16 type, str16 title)');
  const commands = user.func('uint32 RegisterWindowMessageW(str16 name)')(COMMANDS);
  const mapKey = user.func('uint32 MapVirtualKeyW(uint32 key, uint32 kind)');
  return {
    scanCodeOf: (key) => mapKey(key, 0),
    broadcast(command, ...figures) {
      const { first, second } = commandParameters(command, figures);
      send(ALL_WINDOWS, commands, first, second);
    },
    post(messages) {
      const window = findWindow(null, TITLE);
      if (!window) return 'missing';
      const isTaken = messages.every(({ message, first, second }) =>
        postMessage(window, message, first, second),
      );
      if (isTaken) return 'ok';
      return findWindow(null, TITLE) ? 'denied' : 'missing';
    },
  };
}

/** The first figure travels with the command. The second may fill 32 bits, unless a third shares them. */
export function commandParameters(
  command: number,
  [first = 0, second = 0, third]: readonly number[],
): { first: number; second: number } {
  return {
    first: pair(command, first) >>> 0,
    second: third === undefined ? second | 0 : pair(second, third),
  };
}

const pair = (low: number, high: number) => (low & 0xffff) | (high << 16);
