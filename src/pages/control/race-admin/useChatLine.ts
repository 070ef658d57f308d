import { useState } from 'react';
import type { ChatLine } from '#common/domain/live/payloads.ts';
import { lastTopicPayload, useTopic } from '../../core/live/topicHooks.ts';
import { randomUuid } from '../../core/page/randomUuid.ts';
import { askDirector, type DirectorAnswer } from '../../core/server/askDirector.ts';

interface SentLine {
  readonly line: string;
  /** Of the newest line then: this one has a higher number. */
  readonly floor: number;
  readonly refusal?: string;
}

export interface ChatDelivery {
  readonly status: ChatLine['status'] | 'refused' | 'lost';
  readonly refusal?: string;
}

/** Names this window: the same penalty from another one is the same decision. */
const from = randomUuid();

/** Answers for a line that nobody has refused: it was lost on its way. */
const onTheWay = ['unreachable', 'linkLost'];

/** Some simulators take no lines from other programs. */
export function useHasChat(): boolean {
  return useTopic('session', ({ capabilities }) => capabilities?.adminCommands !== false) ?? true;
}

/** Sends lines to the simulator's chat, and tells what became of the last one. */
export function useChatLine() {
  const [sent, setSent] = useState<SentLine | null>(null);
  const status = useTopic('session', ({ chatLines }) => (sent ? deliveryOf(sent, chatLines) : null)) ?? null;
  async function send(line: string, params: Readonly<Record<string, string>> = {}): Promise<DirectorAnswer> {
    const mine = { line, floor: newestChatId() };
    setSent(mine);
    const answer = await askDirector('chat-send', { line, from, ...params });
    // Then the other one's line tells what becomes of it.
    if (answer.ok && answer.isGiven) setSent((now) => (now === mine ? { ...mine, floor: 0 } : now));
    if (!answer.ok) setSent((now) => (now === mine ? { ...mine, refusal: answer.error } : now));
    return answer;
  }
  const refusal = sent?.refusal;
  const delivery: ChatDelivery | null = refusal
    ? onTheWay.includes(refusal)
      ? { status: 'lost' }
      : { status: 'refused', refusal }
    : status && { status };
  return { send, line: sent?.line ?? null, delivery };
}

function newestChatId(): number {
  return Math.max(0, ...(lastTopicPayload('session')?.chatLines ?? []).map(({ id }) => id));
}

function deliveryOf({ line, floor }: SentLine, lines: readonly ChatLine[]): ChatLine['status'] | null {
  return lines.findLast((one) => one.id > floor && one.line === line)?.status ?? null;
}
