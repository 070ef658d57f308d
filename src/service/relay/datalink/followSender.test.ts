/*
 * Runs a real sender and receiver over loopback and moves the sender to another port while the
 * receiver is connected. Discovery is replaced by a list that the test fills by hand, first with
 * false entries only. The true entry is added after several rounds of looking, and the receiver
 * must end up there without one request to the false address.
 */
import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { expect, onTestFinished, test, vi } from 'vitest';
import type { LinkSenderEntry } from '#common/domain/bridge/dataLink.ts';
import { createDataLinkReceiver } from './dataLinkReceiver.ts';
import { createDataLinkSender } from './dataLinkSender.ts';
import { followSender } from './followSender.ts';
import { proofKey, proveSender } from './senderProof.ts';

const quiet = { info() {}, warn() {} };
const host = '127.0.0.1';
const senderId = 'the-simulators-machine';

/** Answers like a sender that takes the code. */
async function openImpostor() {
  const calls: unknown[] = [];
  const server = createServer(({ url }, response) => {
    calls.push(url);
    response.writeHead(404).end();
  }).listen(0, host);
  await once(server, 'listening');
  onTestFinished(() => void server.close());
  return { server, calls, port: (server.address() as AddressInfo).port };
}

test('a sender is followed to its new address, and nobody else who uses its name gets the code', async () => {
  const impostor = await openImpostor();
  // Opened only to learn two free ports; both are closed again before the sender uses them.
  const [before, after] = [await openImpostor(), await openImpostor()];
  for (const { server } of [before, after]) await new Promise((resolve) => server.close(resolve));
  const code = 'ABCD-EFGH';
  const sender = createDataLinkSender({}, quiet);
  onTestFinished(sender.stop);
  const share = (port: number) =>
    sender.start(
      { port, senderId, name: 'Rig', bindHost: host, skipFirewall: true, skipDiscovery: true },
      code,
    );
  await share(before.port);

  // The same code as the sender's, in small letters and with a space for the dash: both spellings
  // must lead to the same key.
  let target = { host, port: before.port, code: 'abcd efgh', name: 'Rig' };
  const receiver = createDataLinkReceiver(quiet);
  onTestFinished(receiver.close);
  const entry = { name: 'Rig', host, senderId, appVersion: '', lastSeen: 0 };
  const prove = async (port: number, by = code) => proveSender(await proofKey(by), { senderId, host, port });
  // Three entries that must fail: one without proof, one proven with another code, and one whose
  // proof is genuine but was made for another port.
  let heard: LinkSenderEntry[] = [
    { ...entry, port: impostor.port },
    { ...entry, port: impostor.port, proof: await prove(impostor.port, 'WXYZ-2345') },
    { ...entry, port: impostor.port, proof: await prove(after.port) },
  ];
  const list = vi.fn(() => heard);
  const link = { target: () => target, status: receiver.status, onStatus: receiver.onStatus };
  // Replaces the object, as the settings do on a change: `followSender` compares the target by
  // identity.
  const moved = (next: typeof target) => {
    target = next;
    receiver.connect(next.host, next.port, next.code);
  };
  onTestFinished(followSender(link, { start() {}, stop() {}, list }, moved, 20));
  receiver.connect(host, before.port, target.code);
  await vi.waitFor(() => expect(receiver.status().senderId).toBe(senderId));
  expect(list, 'nobody is looked for while it answers').not.toHaveBeenCalled();

  await share(after.port);
  // Several rounds have passed with only the false entries, so each had its chance to be tried.
  await vi.waitFor(() => expect(list.mock.calls.length).toBeGreaterThan(5), { timeout: 5000 });
  heard = [...heard, { ...entry, port: after.port, proof: await prove(after.port) }];
  await vi.waitFor(
    () => expect(receiver.status()).toMatchObject({ state: 'connected', port: after.port, senderId }),
    { timeout: 5000 },
  );
  // Even the probe would carry the code, so the proof has to be checked before any request is
  // made.
  expect(impostor.calls).toEqual([]);
});
