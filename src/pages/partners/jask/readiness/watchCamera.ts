/*
 * Finds out if a camera sends by loading its page in a hidden frame. Messages from the page, an
 * error and a steady tick go through `feed` into `camConnection`, which gives the next status. The
 * first status other than `connecting`, or the timeout, ends the wait; `finish` then takes down
 * timers, listeners and frame.
 */
import { camAtRest, camConnection, readCamMessage } from '../../../core/cameras/camConnection.ts';

/** A camera that connects at all does so within a few seconds. */
const TIMEOUT_MS = 10_000;
const STATS_MS = 5000;
const TICK_MS = 4000;

/** Opens the relay's page where nobody sees it, until the camera is there or has failed. */
export function watchCamera(url: string): Promise<'live' | 'offline'> {
  const { origin } = new URL(url);
  const frame = hiddenFrame(url);
  return new Promise((resolve) => {
    const own = new AbortController();
    let state = camAtRest;
    const finish = (status: 'live' | 'offline') => {
      own.abort();
      clearInterval(stats);
      clearInterval(tick);
      clearTimeout(timeout);
      frame.remove();
      resolve(status);
    };
    const feed = (kind: Parameters<typeof camConnection>[1]['kind']) => {
      state = camConnection(state, { kind, now: performance.now() });
      if (state.status === 'live') finish('live');
      else if (state.status !== 'connecting') finish('offline');
    };
    const stats = setInterval(() => frame.contentWindow?.postMessage({ getStats: true }, origin), STATS_MS);
    const tick = setInterval(feed, TICK_MS, 'tick');
    const timeout = setTimeout(finish, TIMEOUT_MS, 'offline');
    const listen = { signal: own.signal };
    frame.addEventListener('error', () => feed('error'), listen);
    addEventListener(
      'message',
      ({ source, origin: from, data }) => {
        // Other frames and windows can post messages here too, so both sender and origin have to
        // match.
        if (from !== origin || source !== frame.contentWindow) return;
        const kind = readCamMessage(data);
        if (kind) feed(kind);
      },
      listen,
    );
    // Comes before the append, since loading starts with that and the state must have left its
    // rest by then.
    feed('mount');
    document.body.append(frame);
  });
}

function hiddenFrame(url: string): HTMLIFrameElement {
  const frame = document.createElement('iframe');
  frame.dataset.camProbe = '';
  frame.ariaHidden = 'true';
  frame.tabIndex = -1;
  frame.allow = 'autoplay';
  // Without `allow-same-origin` the page's origin would be `null`, and the check in the listener
  // would drop all its messages.
  frame.sandbox.add('allow-scripts', 'allow-same-origin');
  frame.referrerPolicy = 'no-referrer';
  frame.style.cssText =
    'position: fixed; top: 0; left: -10000px; width: 160px; height: 90px; border: 0; opacity: 0; pointer-events: none';
  frame.src = url;
  return frame;
}
