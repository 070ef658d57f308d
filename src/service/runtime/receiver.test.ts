/*
 * Checks how the receiver acts on messages that can't reach the other machine. A fake receiver
 * with a switchable isUp stands between the link and its peer: standIn changes the local meta,
 * sent records what got through and lost what the operator is told of. The messages go out while
 * the link is down, then the link comes up and greets.
 */
import { expect, test } from 'vitest';
import { defaultHubMeta, type HubMeta } from '../race/hubMeta.ts';
import type { LinkUpMessage } from '../relay/contracts.ts';
import { createLinkReceiver, type ReceiverLinks } from './receiver.ts';

test('while the other machine is away, what covers the picture here can be taken off, and the end of an advert waits', async () => {
  const sent: LinkUpMessage[] = [];
  const lost: object[] = [];
  const heard = new Map<string, (message: object) => void>();
  let isUp = false;
  let meta: HubMeta = { ...defaultHubMeta, activeBumper: { ids: ['loop'], nonce: 3 }, announcement: 'Hello' };
  const link = createLinkReceiver({
    target: { name: 'Sim room' },
    receiver: {
      connect() {},
      on: (event: string, listener: (message: object) => void) => heard.set(event, listener),
      // push returns the new length, so this is true once recorded; while isUp is false nothing is
      // recorded.
      sendUp: async (message: LinkUpMessage) => isUp && sent.push(message) > 0,
      standIn(changes: Partial<HubMeta>) {
        meta = { ...meta, ...changes };
      },
      status: () => ({ senderName: 'Sim room' }),
    },
    onSendFailed: (failure: object) => lost.push(failure),
  } as never);
  const publisher = { setShowcallerMirror() {}, setRaceControlMirror() {}, raceLists: { setMirror() {} } };
  const hub = { publisher, meta };
  link.connect({ hub, log: { info() {} } } as unknown as ReceiverLinks);

  // Taking something off works locally, but a new text must not appear here, as the other machine
  // never got it.
  await link.send({ t: 'client', msg: { kind: 'clearBumper' } });
  await link.send({ t: 'client', msg: { kind: 'setAnnouncement', text: 'Never said' } });
  expect(meta).toMatchObject({ activeBumper: null, announcement: 'Hello' });
  await link.send({ t: 'client', msg: { kind: 'setAnnouncement', text: null } });
  expect(meta.announcement).toBeNull();
  // All three are reported, even the two that took effect here.
  expect(lost).toHaveLength(3);

  const ended: LinkUpMessage = { t: 'client', msg: { kind: 'bumperEnded', nonce: 3 } };
  // The end of an advert is kept for later instead of being reported, so the count stays at three.
  await link.send(ended);
  expect(lost).toHaveLength(3);
  isUp = true;
  const hello = { name: 'Sim room' };
  // The second greeting must not send the end again, since the first one clears it.
  for (let times = 0; times < 2; times += 1) heard.get('hello')?.(hello);
  expect(sent).toEqual([ended]);
});
