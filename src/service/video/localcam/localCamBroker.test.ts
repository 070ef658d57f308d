import { beforeEach, expect, test, vi } from 'vitest';
import type { CamReport, ToCapture, ToViewer } from '#common/domain/localCams.ts';
import { ANSWER_WAIT_MS, UNDELIVERED_RETRY_MS } from './constants.ts';
import { createLocalCamBroker, type ViewerMessage } from './localCamBroker.ts';

beforeEach(() => {
  vi.useFakeTimers();
  // Vitest runs the returned function as the cleanup after each test.
  return () => vi.useRealTimers();
});

const quiet = { debug() {}, info() {}, warn() {}, error() {} };
const assign = (...custIds: number[]) =>
  custIds.map((custId) => ({ custId, deviceId: `usb-${custId}`, label: `Camera ${custId}` }));

function start({ encoderCap = 6, mapped = [1, 2] } = {}) {
  const noteLive = vi.fn();
  const broker = createLocalCamBroker({ log: quiet, noteLive, encoderCap });
  const toCapture: ToCapture[] = [];
  let viewers = 0;
  broker.setMapping(assign(...mapped));
  // The broker begins as disabled, so without this call each slot would be told `disabled`,
  // whatever else happens.
  broker.setDisabled(null);
  const attach = () => {
    broker.attachCapture({ send: (message) => toCapture.push(message) });
    broker.onCaptureMessage({
      t: 'ready',
      iceMode: 'loopback',
      iceSelfTest: 'passed',
      frameMonitor: 'processor',
    });
  };
  const camera = (custId: number, report: Partial<CamReport> = {}) =>
    broker.onCaptureMessage({
      t: 'camera',
      camera: { deviceId: `usb-${custId}`, custId, state: 'live', ...report },
    });

  function view() {
    viewers += 1;
    const id = viewers;
    const heard: ToViewer[] = [];
    const link = { isOpen: true };
    const viewer = {
      id,
      send(frame: Record<string, unknown>) {
        // With the link shut the frame is lost and the result is false, which the broker takes as
        // not delivered.
        if (link.isOpen) heard.push(frame as unknown as ToViewer);
        return link.isOpen;
      },
    };
    /** As the page that shows the cameras tells it: "live", "offline failed". */
    const stateOf = (ref: string) => {
      // The broker speaks only when something changes, so the last word on a ref is its present
      // state. Null means that it was never told of one.
      const slot = heard.findLast((message) => message.t === 'slot' && message.ref === ref);
      return slot?.t === 'slot' ? [slot.state, slot.reason].filter(Boolean).join(' ') : null;
    };
    return {
      heard,
      link,
      stateOf,
      slotId: (ref: string) => `${id}:${ref}`,
      say: (message: ViewerMessage) => broker.onViewerMessage(viewer, message),
      open: (ref: string, custId: number) =>
        broker.onViewerMessage(viewer, { kind: 'localCamOpen', ref, custId }),
      leave: () => broker.onViewerClosed?.(viewer),
    };
  }
  // The fixed `custId` has no effect: the broker finds the slot by `slotId` and takes only `pc`
  // from this message.
  const connect = (slotId: string, pc = 'connected') =>
    broker.onCaptureMessage({ t: 'slot', slotId, pc, custId: 1 });
  return { broker, noteLive, toCapture, attach, camera, view, connect };
}

test('a viewer hears what each change means for its slot', () => {
  const { broker, attach, camera, view, connect, toCapture, noteLive } = start();
  const page = view();
  page.open('a', 1);
  const slotId = page.slotId('a');
  // Each row makes its change and names the state that the viewer must then have heard last. The
  // rows build on each other, so their order matters: camera 1 is live again near the end because
  // its record outlived the change of mapping.
  const steps: [string, () => void][] = [
    ['queued', () => {}],
    ['connecting', attach],
    ['connecting', () => connect(slotId)],
    ['live', () => camera(1)],
    ['offline stalled', () => camera(1, { state: 'stalled' })],
    ['offline ended', () => camera(1, { state: 'offline', reason: 'ended' })],
    ['connecting', () => camera(1, { state: 'opening' })],
    ['live', () => camera(1)],
    ['connecting', () => connect(slotId, 'disconnected')],
    ['offline failed', () => connect(slotId, 'failed')],
    ['live', () => connect(slotId)],
    ['connecting', () => page.say({ kind: 'localCamFocus', ref: 'a', custId: 2 })],
    ['offline unmapped', () => broker.setMapping(assign(1))],
    ['live', () => page.say({ kind: 'localCamFocus', ref: 'a', custId: 1 })],
    ['queued', () => broker.attachCapture(null)],
    ['connecting', attach],
    ['disabled noCameras', () => broker.setDisabled('noCameras')],
    ['connecting', () => broker.setDisabled(null)],
  ];
  for (const [state, change] of steps) {
    change();
    expect(page.stateOf('a'), String(change)).toBe(state);
  }
  expect(noteLive).toHaveBeenCalled();
  // Losing the capture page adds no `closeSlot`, since nobody is there to hear it. The third
  // `openSlot` comes from attaching again, the last two entries from disabling and enabling.
  expect(toCapture.map(({ t }) => t)).toEqual([
    // The second one takes the place of the connection that failed.
    ...['openSlot', 'openSlot', 'focus', 'focus', 'openSlot', 'closeSlot', 'openSlot'],
  ]);
});

test('who leaves makes room for who has waited longest', () => {
  const { attach, view, toCapture } = start({ encoderCap: 2 });
  attach();
  const [first, second, third] = [view(), view(), view()];
  first.open('a', 1);
  first.open('b', 2);
  second.open('a', 1);
  third.open('a', 1);
  expect([second, third].map((page) => page.stateOf('a'))).toEqual(['capped cap', 'capped cap']);
  // The place goes to `second`, which asked before `third`.
  first.say({ kind: 'localCamClose', ref: 'b' });
  expect([second, third].map((page) => page.stateOf('a'))).toEqual(['connecting', 'capped cap']);
  first.leave();
  expect(third.stateOf('a')).toBe('connecting');
  expect(toCapture).toContainEqual({ t: 'closeSlot', slotId: first.slotId('a') });

  // `second` and `third` hold one place each, so b, c and d wait and e is turned away. Closing a
  // lets b in, and when `second` leaves, c follows; d still waits.
  for (const ref of ['b', 'c', 'd', 'e']) third.open(ref, 1);
  third.say({ kind: 'localCamClose', ref: 'a' });
  second.leave();
  // A page shows four at most; the fifth was never kept.
  expect(['d', 'e'].map(third.stateOf)).toEqual(['capped cap', 'capped cap']);
  expect(third.stateOf('c')).toBe('connecting');
});

test('an offer is repeated with its ways until the viewer answers, or no longer shows the camera', () => {
  const { broker, attach, view, toCapture } = start();
  attach();
  const page = view();
  page.open('a', 1);
  const slotId = page.slotId('a');
  const offers = () => page.heard.filter(({ t }) => t === 'offer').length;
  const offer = () => broker.onCaptureMessage({ t: 'offer', slotId, sdp: 'v=0' });
  const way = (address: string) =>
    broker.onCaptureMessage({
      ...{ t: 'ice', slotId, candidate: { candidate: `candidate:1 1 udp 1 ${address} 5000 typ host` } },
    });

  offer();
  way('127.0.0.1');
  // Not a loopback address: in the mode that `attach` reports it is neither passed on nor kept for
  // the repeat.
  way('192.168.1.5');
  vi.advanceTimersByTime(ANSWER_WAIT_MS);
  expect(offers()).toBe(2);
  const ways = page.heard.flatMap((message) => (message.t === 'ice' ? [message.candidate.candidate] : []));
  // The fifth field of a candidate line is its address. It was heard once when it came and once
  // more with the second offer.
  expect(ways.map((line) => line.split(' ')[4])).toEqual(['127.0.0.1', '127.0.0.1']);

  // A socket that is backed up is tried again sooner, however long it was.
  page.link.isOpen = false;
  // The timer set at 3 s fires at 6 s and then every half second up to 33 s: 55 attempts in vain,
  // each with a turn of its own. The offer that gets through at 33.5 s therefore has turn 58,
  // after 1 and 2.
  vi.advanceTimersByTime(10 * ANSWER_WAIT_MS);
  page.link.isOpen = true;
  vi.advanceTimersByTime(UNDELIVERED_RETRY_MS);
  expect(offers()).toBe(3);
  // A page that was busy meanwhile answers them all: only its last connection lives.
  const turns = page.heard.flatMap((message) => (message.t === 'offer' ? [message.turn] : []));
  for (const turn of turns) page.say({ kind: 'localCamAnswer', ref: 'a', sdp: `answer ${turn}`, turn });
  expect(toCapture.filter(({ t }) => t === 'answer')).toHaveLength(1);
  expect(toCapture.at(-1)).toEqual({ t: 'answer', slotId, sdp: `answer ${turns.at(-1)}` });
  // The accepted answer has cleared the timer, so a minute later there is still no fourth offer.
  vi.advanceTimersByTime(60_000);
  expect(offers()).toBe(3);

  // It hangs for an hour, on air: it is still asked, rarer, so that a slow answer isn't overtaken by the next offer.
  offer();
  // Offers go out at 0, 3, 6, 9 and 12 s and every 15 s from then on, which makes four in any
  // later minute.
  vi.advanceTimersByTime(3_600_000);
  const asked = offers();
  vi.advanceTimersByTime(60_000);
  expect(offers() - asked).toBe(4);
  const last = page.heard.findLast((message) => message.t === 'offer');
  page.say({ kind: 'localCamAnswer', ref: 'a', sdp: 'late', turn: last?.t === 'offer' ? last.turn : 0 });
  expect(toCapture.at(-1)).toEqual({ t: 'answer', slotId, sdp: 'late' });
  // Opening a ref that is already shown replaces its slot: the old connection is closed before
  // another is asked for.
  page.open('a', 1);
  expect(toCapture.slice(-2).map(({ t }) => t)).toEqual(['closeSlot', 'openSlot']);
  offer();
  page.say({ kind: 'localCamClose', ref: 'a' });
  const heard = offers();
  vi.advanceTimersByTime(60_000);
  expect(offers(), 'no longer shown').toBe(heard);
});
