/*
 * Tests the steward chat in two ways: how log entries are grouped into threads, and how the panel
 * behaves when an operator answers one. The panel test swaps in bridges whose `qor` part serves a
 * fixed log, records what is sent and gives prepared answers. Changes of the chat are pushed
 * through a `listeners` object, as a new room would push them.
 */
import { flushSync } from 'react-dom';
import { afterEach, expect, test } from 'vitest';
import type { StewardChat, StewardChatEntry } from '#common/domain/bridge/relay.ts';
import { listeners } from '#common/lib/listeners.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { buildBridges, replaceBridges } from '../../core/bridge/getBridge.ts';
import { chatThreads } from './chatThreads.ts';
import { StewardChatPanel } from './StewardChatPanel.tsx';

afterEach(() => replaceBridges(null));

const entry = (id: number, more: Partial<StewardChatEntry> = {}): StewardChatEntry => ({
  id,
  atMs: 0,
  guestId: 'g',
  senderLabel: 'Eva',
  text: `text ${id}`,
  ...more,
});

test('answers stay together, also when the first message has dropped out of the log', () => {
  // Message 1 is not in this log, yet 5 and 8 both answer it: 5 heads their thread. Message 6 is
  // there and heads its own.
  const log = [entry(5, { replyToId: 1 }), entry(6), entry(7, { replyToId: 6 }), entry(8, { replyToId: 1 })];
  const ids = chatThreads(log).map(({ first, replies }) => [first, ...replies].map(({ id }) => id));
  expect(ids).toEqual([
    [5, 8],
    [6, 7],
  ]);
});

test('a reply that was refused stays typed; another room forgets what it answers', async () => {
  const changes = listeners<StewardChat>();
  const sent: unknown[][] = [];
  // Taken from the front, one for each send: the first is refused, the second accepted.
  const answers = [
    { ok: false, error: 'stale_epoch' } as const,
    { ok: true, data: { entry: entry(9) } } as const,
  ];
  replaceBridges({
    ...buildBridges([], null),
    qor: {
      relayStewardChat: async () => ({
        epoch: 'ep-1',
        entries: [
          entry(0, { important: true }),
          entry(1, {
            kind: 'system',
            fromOperator: true,
            text: 'Race control (requested): Car 7',
            raceControl: { place: 'request', text: 'Car 7' },
          }),
          entry(2, { important: true, fromOperator: true }),
        ],
      }),
      onRelayStewardChat: changes.subscribe,
      async relaySendOperatorChat(...args) {
        sent.push(args);
        return answers.shift() ?? { ok: false, error: '' };
      },
    },
  });
  const { host } = show(<StewardChatPanel />);
  const keysOf = (index: number) =>
    [...(host.querySelectorAll('.stw-msg')[index]?.querySelectorAll('button') ?? [])].map(
      (key) => key.textContent,
    );
  await expect.poll(() => keysOf(0)).toEqual(['Got it', 'Reply']);
  // A system entry offers no keys, and the operator's own message no "Got it", though it is marked
  // important.
  expect([keysOf(1), keysOf(2)]).toEqual([[], ['Reply']]);
  expect(host.querySelector('.stw-system p')?.textContent).toBe('Race control, requested: Car 7');

  const field = host.querySelector('input') as HTMLInputElement;
  const type = (text: string) => {
    // React keeps track of values assigned on the element itself and would then ignore the event,
    // so the prototype's setter is called.
    Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')?.set?.call(field, text);
    flushSync(() => field.dispatchEvent(new Event('input', { bubbles: true })));
  };
  const send = () => flushSync(() => host.querySelector('form')?.requestSubmit());
  // This answers entry 0, so the 0 expected among the sent arguments also proves that an id of 0
  // counts as a target.
  flushSync(() => host.querySelector<HTMLButtonElement>('.stw-reply')?.click());
  type('   ');
  send();
  expect(sent).toEqual([]);
  type(' On it ');
  send();
  await expect.poll(() => host.querySelector('[role=alert]')?.textContent).toContain('room has changed');
  // Sending trims the text, but after a refusal the field still holds it exactly as typed.
  expect([sent, field.value]).toEqual([[['ep-1', 'On it', 0]], ' On it ']);

  // The new epoch drops the target but not the text, so the next send carries `ep-2` and no id.
  flushSync(() => changes.emit({ epoch: 'ep-2', entries: [] }));
  await expect.poll(() => host.querySelector('.stw-target')).toBeNull();
  send();
  await expect.poll(() => field.value).toBe('');
  expect(sent[1]).toEqual(['ep-2', 'On it', undefined]);
});
