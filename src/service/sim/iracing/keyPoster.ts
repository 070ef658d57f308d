// Posts keys and text to the simulator's window.
import type { Log } from '../../lib/log.ts';
import type { KeyPoster } from '../types.ts';
import { keyPress, type ScanCodeOf, typedLine } from './keyMessages.ts';
import { loadSimulatorWindow, type PostResult, type SimulatorWindow, type WindowMessage } from './window.ts';

export interface TextPoster extends KeyPoster {
  /** Ends with Enter. */
  typeLine(text: string): Promise<PostResult>;
}

type KeyWindow = Pick<SimulatorWindow, 'post' | 'scanCodeOf'>;

export function createKeyPoster({
  log,
  load = loadSimulatorWindow,
}: {
  log: Pick<Log, 'warn'>;
  load?: () => Promise<KeyWindow>;
}): TextPoster {
  // The promise is kept, not its result, so calls that come during the loading share it. A failed
  // load stays as null: it is not tried again, and the warning comes once.
  let window: Promise<KeyWindow | null> | null = null;
  let last: PostResult | null = null;
  let isBlocked = false;

  async function post(messagesOf: (scanCodeOf: ScanCodeOf) => WindowMessage[]): Promise<PostResult> {
    window ??= load().catch((error) => {
      log.warn('[sim] keys can not be posted', { reason: String(error) });
      return null;
    });
    const found = await window;
    // Without a window no messages are made, and the answer is "missing".
    last = found?.post(messagesOf(found.scanCodeOf)) ?? 'missing';
    // Only "ok" and "denied" tell whether the window takes keys; "missing" leaves the old answer.
    if (last !== 'missing') isBlocked = last === 'denied';
    return last;
  }

  return {
    // Before the first key nothing is resolved. A window that refuses keys was still found.
    status: () => ({ blocked: isBlocked, handleResolved: last !== null && last !== 'missing' }),
    post: (key, modifier) => void post((scanCodeOf) => keyPress(scanCodeOf, key, modifier)),
    typeLine: (text) => post((scanCodeOf) => typedLine(scanCodeOf, text)),
  };
}
