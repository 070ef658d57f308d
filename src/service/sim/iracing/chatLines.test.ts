/*
 * Follows chat lines from the queue to their final status. `chat` wires the sender to fake timers,
 * a fake keyboard and a telemetry source whose state the tests set. The keyboard's answer decides
 * between sent and failed, and a later state or the passing of time settles what was sent.
 */
import { expect, test, vi } from 'vitest';
import type { ChatLine } from '#common/domain/live/payloads.ts';
import { emptySimState, type SimState } from '#common/domain/live/simState.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { LiveSource } from '../liveSource.ts';
import { createChatLines } from './chatLines.ts';
import type { PostResult } from './window.ts';

/**
 * Opens the protected `publish`, so a test can put out any state.
 */
class Source extends LiveSource {
  show(patch: Partial<SimState>): void {
    this.publish({ ...emptySimState(), ...patch });
  }
}

function chat() {
  // Must come before the sender is made, so that its waits run on fake time.
  vi.useFakeTimers();
  const telemetry = new Source({ error() {} });
  const keys = { result: 'ok' as PostResult, typed: [] as string[] };
  const sent: number[][] = [];
  let lines: ChatLine[] = [];
  const send = createChatLines({
    broadcast: (...message) => void sent.push(message),
    typeLine: async (text) => {
      keys.typed.push(text);
      return keys.result;
    },
    telemetry,
    onChange: (changed) => {
      lines = changed;
    },
  });
  return {
    send,
    telemetry,
    keys,
    sent,
    statuses: () => lines.map(({ status }) => status),
    lines: () => lines,
  };
}

test('lines are typed one after the other, and confirmed by what they do', async () => {
  const { send, telemetry, keys, statuses, lines } = chat();
  for (const line of ['!yellow', '!clear #2', '!pitopen']) send(line);
  expect(statuses()).toEqual(['queued', 'queued', 'queued']);
  // Shortly after the start just the first line is typed; the others follow within the next
  // second.
  await vi.advanceTimersByTimeAsync(100);
  expect(keys.typed).toEqual(['!yellow']);
  await vi.advanceTimersByTimeAsync(1000);
  expect(keys.typed).toHaveLength(3);
  expect(statuses()).toEqual(['sent', 'sent', 'sent']);

  // The caution confirms '!yellow'. The black flag leaves '!clear #2' open until its wait runs
  // out, and '!pitopen' simply stays sent.
  telemetry.show({ flag: 'caution', cars: [simCar(1, { carFlag: 'black' })] });
  expect(statuses()).toEqual(['confirmed', 'sent', 'sent']);
  await vi.advanceTimersByTimeAsync(8000);
  expect(statuses()).toEqual(['confirmed', 'unconfirmed', 'sent']);
  const ids = lines().map(({ id }) => id);
  // Equal only if the ids are distinct and already ascending.
  expect(ids).toEqual([...new Set(ids)].sort((a, b) => a - b));
});

test('a line that the simulator refuses has failed, and the chat box closes', async () => {
  const { send, keys, sent, statuses } = chat();
  keys.result = 'denied';
  send('!dq #3');
  await vi.advanceTimersByTimeAsync(10_000);
  expect(statuses()).toEqual(['failed']);
  // The chat was opened with 8, 1, so even a refused line has to be followed by 8, 3.
  expect(sent).toEqual([
    [8, 1],
    [8, 3],
  ]);
});
