// A camera that the video relay brings, in a frame of the relay's own page.
import {
  type ReactNode,
  type RefObject,
  useContext,
  useEffect,
  useEffectEvent,
  useReducer,
  useRef,
  useState,
} from 'react';
import type { CamLink } from '#common/domain/scene/cameras/link.ts';
import { CamHeldContext } from './CamHeldContext.ts';
import { type CamConnection, camAtRest, camConnection, camRetryMs, readCamMessage } from './camConnection.ts';
import { camViewLink, type CamView as View } from './camViewLink.ts';
import './relayCam.css';
import { useTranslate } from '../texts/useTranslate.ts';

/**
 * The relay's frame is asked this often for its figures. Any object it posts back counts at least
 * as a ping, so the interval has to stay below the silence limit of 8000 ms in the connection
 * rules.
 */
const STATS_MS = 5000;
/**
 * How often silence is measured. A frame last heard 1 s after the mount passes the tick at 8 s,
 * with 7 s of silence, and is given up at the one at 12 s.
 */
const TICK_MS = 4000;
/** kbit/s while nobody sees the camera; enough to come back at once. */
const HELD_BITRATE = 300;

interface RelayCamFrameProps {
  entry: CamLink | null | undefined;
  widthPx?: number;
  /** "16:9". */
  aspect?: string;
  muted?: boolean;
  qualityCap?: number;
  /** Takes no place without a picture. */
  collapse?: boolean;
  className?: string;
  title?: string;
  /** Stays connected with a small picture. */
  held?: boolean;
  /** Shown without a picture. */
  fallback?: ReactNode;
  onOnlineChange?: (online: boolean) => void;
  onStatus?: (status: CamConnection['status']) => void;
}

export function RelayCamFrame({
  entry,
  muted = true,
  qualityCap,
  collapse = false,
  ...props
}: RelayCamFrameProps) {
  // The address also holds sound and quality, so a change of `muted` can alter the key below and
  // reconnect the camera just as another stream would.
  const view = camViewLink(entry, { muted, ...(qualityCap !== undefined && { qualityCap }) });
  // Another camera begins anew.
  return <CamView key={view?.url ?? ''} {...props} view={view} collapse={collapse} />;
}

type CamViewProps = Omit<RelayCamFrameProps, 'entry' | 'muted' | 'qualityCap'> & { view: View | null };

function CamView({
  view,
  widthPx = 0,
  aspect = '16:9',
  collapse,
  className,
  title,
  held = false,
  fallback,
  onOnlineChange,
  onStatus,
}: CamViewProps) {
  const t = useTranslate();
  const isHeld = useContext(CamHeldContext) || held;
  const frame = useRef<HTMLIFrameElement>(null);
  const { status, attempt, onLoad, onError } = useCamConnection(view, frame);
  const online = status === 'live';

  // Effect events call the newest callbacks without being dependencies: a parent that passes a new
  // function with each render gets no repeated reports, only the first value and real changes.
  const tellOnline = useEffectEvent((now: boolean) => onOnlineChange?.(now));
  const tellStatus = useEffectEvent((now: CamConnection['status']) => onStatus?.(now));
  useEffect(() => tellOnline(online), [online]);
  useEffect(() => tellStatus(status), [status]);

  // Null for the test picture, which therefore is never sent a bitrate.
  const origin = view?.kind === 'relay' ? new URL(view.url).origin : null;
  const wasHeld = useRef(false);
  useEffect(() => {
    // A frame that comes back has forgotten it.
    if (!online) wasHeld.current = false;
    // Nothing is sent before the frame is live, nor twice for the same state. As the ref starts as
    // false, a camera that comes up without being held gets no message at all.
    if (!online || !origin || isHeld === wasHeld.current) return;
    wasHeld.current = isHeld;
    const bitrate = isHeld ? { bitrate: HELD_BITRATE, lock: true } : { bitrate: -1, lock: false };
    frame.current?.contentWindow?.postMessage(bitrate, origin);
  }, [online, origin, isHeld]);

  // Only a missing view removes everything. With a view the frame stays mounted even when
  // collapsed, since it has to load before the camera can become live.
  if (!view && collapse) return null;
  return (
    <div
      className={['dcam', className].filter(Boolean).join(' ')}
      data-aspect={aspect}
      data-state={status}
      data-held={isHeld ? 'true' : undefined}
      data-collapsed={collapse && !online ? '' : undefined}
      style={{ aspectRatio: aspect.replace(':', ' / '), ...(widthPx > 0 && { width: widthPx }) }}
    >
      {view && (
        <iframe
          key={attempt}
          ref={frame}
          className="dcam-frame"
          src={view.url}
          title={title ?? t('overlay.driverCam.title')}
          allow="autoplay"
          sandbox="allow-scripts allow-same-origin"
          referrerPolicy="no-referrer"
          onLoad={onLoad}
          onError={onError}
        />
      )}
      {!online && (
        <div className="dcam-veil">
          {fallback ?? <span className="dcam-off">{t('overlay.driverCam.offline')}</span>}
        </div>
      )}
    </div>
  );
}

/**
 * Runs the connection as a loop: mounting starts it, messages and ticks move the status, and a
 * failure raises `attempt` after a wait. As `attempt` is the iframe's key, that loads a new frame
 * and runs the first effect again.
 */
function useCamConnection(view: View | null, frame: RefObject<HTMLIFrameElement | null>) {
  const [{ status, failures }, dispatch] = useReducer(camConnection, camAtRest);
  const [attempt, setAttempt] = useState(0);
  const url = view?.url;
  const isRelay = view?.kind === 'relay';

  useEffect(() => {
    if (!url) return;
    dispatch({ kind: 'mount', now: performance.now() });
    // The test picture stops here: it sends no messages, so ticks would declare it offline after 8
    // s.
    if (!isRelay) return;
    const { origin } = new URL(url);
    function hear({ source, origin: from, data }: MessageEvent) {
      // The origin alone isn't enough, as several cameras of the same relay may be on one page.
      // The window is looked up on arrival, so a replaced frame is no longer heard.
      if (from !== origin || source !== frame.current?.contentWindow) return;
      const kind = readCamMessage(data);
      if (kind) dispatch({ kind, now: performance.now() });
    }
    addEventListener('message', hear);
    const ask = setInterval(
      () => frame.current?.contentWindow?.postMessage({ getStats: true }, origin),
      STATS_MS,
    );
    const tick = setInterval(() => dispatch({ kind: 'tick', now: performance.now() }), TICK_MS);
    return () => {
      removeEventListener('message', hear);
      clearInterval(ask);
      clearInterval(tick);
    };
  }, [url, isRelay, attempt, frame]);

  // Waits 5 s after the first failure, 10 s after the second. A repeated report of the same
  // failure leaves the state as it is and so doesn't restart the timer; a change of status clears
  // it, as when the stream recovers by itself.
  useEffect(() => {
    if (status !== 'offline' && status !== 'error') return;
    const retry = setTimeout(() => setAttempt((count) => count + 1), camRetryMs(failures));
    return () => clearTimeout(retry);
  }, [status, failures]);

  return {
    status,
    attempt,
    /** The test picture sends no messages: it is there as soon as its page is. */
    onLoad: () => {
      if (view?.kind === 'mock') dispatch({ kind: 'connected', now: performance.now() });
    },
    onError: () => dispatch({ kind: 'error', now: performance.now() }),
  };
}
