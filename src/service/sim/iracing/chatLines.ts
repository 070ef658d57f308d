// Types the lines of race administrators into the simulator's chat, and watches whether it obeys.
import { type ChatEffect, expectedEffect } from '#common/domain/chat.ts';
import type { ChatLine } from '#common/domain/live/payloads.ts';
import type { SimState } from '#common/domain/live/simState.ts';
import { CHAT_EFFECT_MS, CHAT_GAP_MS, CHAT_OPEN_MS, KEPT_CHAT_LINES } from '../constants.ts';
import type { TelemetrySource } from '../types.ts';
import { broadcasts, chatCommands } from './broadcasts.ts';
import type { PostResult } from './window.ts';

export interface ChatLinesOptions {
  broadcast(message: number, ...args: number[]): void;
  /** Letters and Enter, into the open chat box. */
  typeLine(text: string): Promise<PostResult>;
  telemetry: Pick<TelemetrySource, 'on' | 'off'>;
  /** The newest lines, the oldest of them first. */
  onChange(lines: ChatLine[]): void;
}

/** Answers the function that queues a line. */
export function createChatLines(options: ChatLinesOptions): (line: string) => void {
  const { broadcast, typeLine, telemetry, onChange } = options;
  let lines: ChatLine[] = [];
  // Pages remember the last number they saw, so that the numbers go on rising after a restart.
  let lastId = Date.now();
  const queue: ChatLine[] = [];
  let isTyping = false;

  function setStatus(id: number, status: ChatLine['status']): void {
    lines = lines.map((line) => (line.id === id ? { ...line, status } : line));
    onChange(lines);
  }

  async function typeQueue(): Promise<void> {
    isTyping = true;
    for (let next = queue.shift(); next; next = queue.shift()) {
      broadcast(broadcasts.chatCommand, chatCommands.begin);
      await sleep(CHAT_OPEN_MS);
      const isTyped = (await typeLine(next.line)) === 'ok';
      // An open chat box would stay in the picture.
      if (!isTyped) broadcast(broadcasts.chatCommand, chatCommands.cancel);
      setStatus(next.id, isTyped ? 'sent' : 'failed');
      if (isTyped) watchEffect(next);
      await sleep(CHAT_GAP_MS);
    }
    isTyping = false;
  }

  function watchEffect({ id, line }: ChatLine): void {
    const effect = expectedEffect(line);
    if (!effect) return;
    const settle = (status: ChatLine['status']) => {
      clearTimeout(timer);
      telemetry.off('tick', check);
      setStatus(id, status);
    };
    const check = (state: SimState) => {
      if (isSeen(effect, state)) settle('confirmed');
    };
    const timer = setTimeout(() => settle('unconfirmed'), CHAT_EFFECT_MS);
    timer.unref();
    telemetry.on('tick', check);
  }

  return (line) => {
    lastId += 1;
    const entry: ChatLine = { id: lastId, line, status: 'queued' };
    lines = [...lines, entry].slice(-KEPT_CHAT_LINES);
    onChange(lines);
    queue.push(entry);
    if (!isTyping) void typeQueue();
  };
}

const sleep = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

function isSeen(effect: ChatEffect, { flag, cars }: SimState): boolean {
  if (effect.type === 'flag') return flag === effect.flag;
  const car = cars.find(({ carNumber }) => carNumber === effect.carNumber);
  return car !== undefined && effect.flags.includes(car.carFlag) !== (effect.gone ?? false);
}
