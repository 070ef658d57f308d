// The whole way of a picture, from a made-up camera over two real connections to the card's video.
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { decodeFrame, encodeFrame } from '#common/domain/live/codec.ts';
import type { HubMessage } from '#common/domain/live/hubMessages.ts';
import type { ToViewer } from '#common/domain/localCams.ts';
import { createLocalCamViewer, type SlotListener, viewerSocketUrl } from './localCamViewer.ts';

/** The service's end of the viewer's socket. */
class FakeSocket {
  /**
   * Each reconnect makes a new socket; socket() returns the latest.
   */
  static all: FakeSocket[] = [];
  /**
   * Stays like this until a test calls open(), which allows checking what happens before the
   * connection is there.
   */
  readyState: number = WebSocket.CONNECTING;
  readonly sent: HubMessage[] = [];
  onopen = () => {};
  onclose = () => {};
  onmessage = (_: { data: ArrayBuffer }) => {};
  constructor() {
    FakeSocket.all.push(this);
  }
  send(frame: Uint8Array) {
    this.sent.push(decodeFrame(frame) as HubMessage);
  }
  open() {
    this.readyState = WebSocket.OPEN;
    this.onopen();
  }
  tell(localCam: ToViewer) {
    // The viewer only reads ArrayBuffers. Copying the frame first gives a buffer that holds
    // exactly its bytes, even if the encoder returned a view into a larger one.
    this.onmessage({ data: new Uint8Array(encodeFrame({ localCam })).buffer });
  }
  /**
   * Calls onclose at once, where a real socket would do so later.
   */
  close() {
    this.readyState = WebSocket.CLOSED;
    this.onclose();
  }
}

/**
 * Timers don't run by themselves: a test takes them out and runs them, and can check the wait that
 * was asked for.
 */
const timers: { run: () => void; ms: number }[] = [];
const peers: RTCPeerConnection[] = [];
const connection = () => {
  const peer = new RTCPeerConnection();
  peers.push(peer);
  return peer;
};
const newViewer = () =>
  createLocalCamViewer({
    createSocket: () => new FakeSocket() as unknown as WebSocket,
    createPeer: connection,
    setTimer: (run, ms) => timers.push({ run, ms }),
    // Emptying the whole list is enough, because the viewer has one retry waiting at most.
    clearTimer: () => timers.splice(0),
  });
const listener = () => ({ onSlot: vi.fn(), onStream: vi.fn(), onCameras: vi.fn() }) satisfies SlotListener;
const socket = () => FakeSocket.all.at(-1) as FakeSocket;
/**
 * Joins the values of each message into one string, such as "localCamOpen s1 1".
 */
const kinds = () => socket().sent.map((message) => Object.values(message).join(' '));

beforeEach(() => {
  FakeSocket.all = [];
  timers.splice(0);
});
afterEach(() => {
  for (const peer of peers.splice(0)) peer.close();
});

test('slots are opened again after a loss, with the driver they show by then, and ever more slowly', () => {
  const viewer = newViewer();
  const heard = listener();
  const slot = viewer.open(1, heard);
  // The socket is still connecting, so the opening is held back until onopen.
  expect(socket().sent).toEqual([]);
  socket().open();
  slot?.focus(2);
  // Asking for the same driver again sends nothing, hence the single focus message below.
  slot?.focus(2);
  expect(kinds()).toEqual(['localCamOpen s1 1', 'localCamFocus s1 2']);
  // Running the timer makes a new socket that is closed again without having opened. The count of
  // attempts therefore climbs, and the wait stays at 5000 once the list is used up.
  const waits = [0, 1, 2, 3, 4].map(() => {
    socket().close();
    const timer = timers.shift();
    timer?.run();
    return timer?.ms;
  });
  expect(waits).toEqual([500, 1000, 2000, 5000, 5000]);
  expect(heard.onSlot).toHaveBeenLastCalledWith(null);
  socket().open();
  // The new socket hears of driver 2 directly; the change from driver 1 isn't played again.
  expect(kinds()).toEqual(['localCamOpen s1 2']);
  const others = [3, 4, 5].map((custId) => viewer.open(custId, listener()));
  // One slot and three others are open, which is all the page may have.
  expect(viewer.open(6, listener())).toBeNull();
  // Kept for the check after the closing. When the last slot goes, the socket is closed and no
  // retry is left waiting.
  const last = socket();
  for (const one of [slot, ...others]) one?.close();
  expect(last.readyState).toBe(WebSocket.CLOSED);
  expect(timers).toEqual([]);
});

test('the picture of a camera arrives; a newer offer takes the place of the one before', async () => {
  const canvas = document.createElement('canvas');
  canvas.getContext('2d')?.fillRect(0, 0, 8, 8);
  const heard = listener();
  newViewer().open(1, heard);
  socket().open();

  const offer = async () => {
    const camera = connection();
    const stream = canvas.captureStream();
    for (const track of stream.getTracks()) camera.addTrack(track, stream);
    camera.onicecandidate = ({ candidate }) => {
      if (candidate)
        socket().tell({ t: 'ice', ref: 's1', candidate: candidate.toJSON() as { candidate: string } });
    };
    await camera.setLocalDescription();
    return { camera, sdp: camera.localDescription?.sdp ?? '' };
  };
  // Both cameras are made first, so they are the first two in peers and the viewer's own
  // connections follow them.
  const [old, current] = [await offer(), await offer()];
  socket().tell({ t: 'offer', ref: 's1', sdp: old.sdp, turn: 1 });
  // Told without waiting for the first answer. The slot's chain still handles them in order, so
  // turn 1 is answered before turn 2.
  socket().tell({ t: 'offer', ref: 's1', sdp: current.sdp, turn: 2 });
  const answers = () => socket().sent.filter((message) => message.kind === 'localCamAnswer');
  await vi.waitFor(() => expect(answers()).toHaveLength(2));
  expect(answers().map(({ turn }) => turn)).toEqual([1, 2]);
  const sdp = answers()[1]?.sdp ?? '';
  expect(sdp).not.toContain('a=candidate:');
  // Only the second camera gets its answer, which brings its side to "stable" as well.
  await current.camera.setRemoteDescription({ type: 'answer', sdp });
  expect(heard.onStream.mock.lastCall?.[0]).toBeInstanceOf(MediaStream);
  // The first of the viewer's connections was closed for the second.
  expect(peers.slice(2).map((peer) => peer.signalingState)).toEqual(['closed', 'stable']);
});

test('the viewer speaks to this machine alone, with the key of its page', () => {
  // The host name and the parameter "overlay" are there to be dropped, while the port must
  // survive.
  const url = viewerSocketUrl('ws://studio:7878/ws?src=obs-overlay&overlay=grid&key=k');
  expect(url).toBe('ws://127.0.0.1:7878/ws?src=localcam-view&key=k');
});
