/*
 * Turns one race control message into a log line and, while the steward chat is open, a system
 * entry there. Text of nothing but whitespace goes to neither.
 */
import type { RaceControlPlace } from '#common/domain/bridge/relay.ts';
import type { Log } from '../../lib/log.ts';
import { MAX_CHAT_TEXT } from './constants.ts';
import type { StewardChatDesk } from './stewardChat.ts';

const placeWords: Readonly<Record<RaceControlPlace, string>> = {
  request: 'requested',
  aired: 'on air',
  crawl: 'on air',
  sim: 'in the simulator',
};

/** Notes the messages of race control, where the stewards read them too. Without a guest the operator is the sender. */
export function createRaceControlLog(
  chat: StewardChatDesk,
  labelOf: (guestId: string) => string,
  log: Pick<Log, 'info'>,
) {
  return (text: string, place: RaceControlPlace, guestId: string | null = null) => {
    const words = text.replace(/\s+/g, ' ').trim();
    if (!words) return;
    // `||` binds tighter than the conditional, so 'Steward' replaces only an empty guest label.
    const senderLabel = guestId === null ? chat.operatorName() : labelOf(guestId) || 'Steward';
    log.info(`[race control] ${placeWords[place]}: ${words} (${senderLabel})`);
    if (!chat.isOpen()) return;
    // The prefix counts towards the limit in `text` but not in `raceControl.text`, so a long
    // message loses more of its end in the first.
    chat.push({
      guestId,
      senderLabel,
      fromOperator: guestId === null,
      kind: 'system',
      text: `Race control (${placeWords[place]}): ${words}`.slice(0, MAX_CHAT_TEXT),
      raceControl: { place, text: words.slice(0, MAX_CHAT_TEXT) },
    });
  };
}
