/*
 * Plays a camera of this machine in a video element and tells its parent about the state, the
 * picture and the driver. A slot opened at the page's viewer delivers reports, a stream and the
 * camera list; from these and the picture last presented, the state is worked out. A change of
 * driver only moves the slot's focus, while a change to null, or unmounting, closes it.
 */
import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import '../../../core/cameras/relayCam.css';
import './camTexts.ts';
import { type CamSlot, getLocalCamViewer, noCameras, type SlotReport } from './localCamViewer.ts';
import { type LocalVideoState, localVideoState } from './localVideoState.ts';

interface Props {
  /** Null opens none. */
  custId: number | null;
  title?: string;
  widthPx?: number;
  aspect?: string;
  /** Takes no place without a picture. */
  collapse?: boolean;
  className?: string;
  /** Stays connected, unseen. */
  held?: boolean;
  /** Opens no camera: a word stands for it. */
  preview?: boolean;
  fallback?: ReactNode;
  onOnlineChange?: (online: boolean) => void;
  onStatus?: (state: LocalVideoState) => void;
  /** Whose picture is on the screen; null without one. */
  onPresented?: (custId: number | null) => void;
}

/** The picture of a camera on this machine. Another driver takes the same place without a new connection. */
export function LocalCamVideo({
  custId,
  title,
  widthPx = 0,
  aspect = '16:9',
  collapse = false,
  className,
  held = false,
  preview = false,
  fallback,
  onOnlineChange,
  onStatus,
  onPresented,
}: Props) {
  const t = useTranslate();
  const video = useRef<HTMLVideoElement>(null);
  const { state, presented } = useLocalCam(preview ? null : custId, video, held);
  const online = state === 'live';
  const shown = online ? presented : null;
  // Effect events call the newest callbacks without being dependencies: a parent may pass new
  // functions in each render and is still told only on a change, and once after mounting.
  const tellOnline = useEffectEvent((now: boolean) => onOnlineChange?.(now));
  const tellStatus = useEffectEvent((now: LocalVideoState) => onStatus?.(now));
  const tellPresented = useEffectEvent((now: number | null) => onPresented?.(now));
  useEffect(() => tellOnline(online), [online]);
  useEffect(() => tellStatus(state), [state]);
  useEffect(() => tellPresented(shown), [shown]);
  return (
    <div
      className={['dcam', className].filter(Boolean).join(' ')}
      data-aspect={aspect}
      data-state={state}
      data-source="local"
      data-held={held ? 'true' : undefined}
      data-collapsed={collapse && !online ? '' : undefined}
      style={{ aspectRatio: aspect.replace(':', ' / '), ...(widthPx > 0 && { width: widthPx }) }}
    >
      {preview ? (
        <div className="dcam-veil">
          <span className="dcam-off">{t('overlay.driverCam.usbPreview')}</span>
        </div>
      ) : (
        <>
          <video
            ref={video}
            className="dcam-frame dcam-video"
            data-show={online}
            title={title ?? t('overlay.driverCam.title')}
            muted
            autoPlay
            playsInline
            disablePictureInPicture
          />
          {!online && !collapse && (
            <div className="dcam-veil">
              {fallback ?? <span className="dcam-off">{t('overlay.driverCam.offline')}</span>}
            </div>
          )}
        </>
      )}
    </div>
  );
}

/** For browsers that don't tell when a picture has been drawn. */
const PRESENT_MS = 300;

/** So often a camera asks whether another one has left it a place on the page. */
const FREE_MS = 1000;

/** Null opens no camera. */
function useLocalCam(
  custId: number | null,
  video: React.RefObject<HTMLVideoElement | null>,
  isHeld: boolean,
) {
  const [slot, setSlot] = useState<SlotReport | null>(null);
  const [stream, setStream] = useState<MediaStream | null>(null);
  const [cameras, setCameras] = useState(noCameras);
  const [presented, setPresented] = useState<number | null>(null);
  const handle = useRef<CamSlot>(null);

  const isOn = custId !== null;
  // Reads the driver at the time of the call, so a retry opens for the one who is wanted then.
  const open = useEffectEvent(() =>
    getLocalCamViewer().open(custId ?? 0, {
      onSlot: setSlot,
      onStream: setStream,
      onCameras: setCameras,
    }),
  );
  // Depends on isOn and not on the driver, who would otherwise close and reopen the slot with each
  // change.
  useEffect(() => {
    if (!isOn) return;
    let retry: ReturnType<typeof setInterval> | undefined;
    handle.current = open();
    // Without a slot the state says so at once, and the request is repeated every second until one
    // is given.
    if (!handle.current) {
      setSlot({ state: 'capped', custId: null });
      retry = setInterval(() => {
        handle.current = open();
        if (handle.current) clearInterval(retry);
      }, FREE_MS);
    }
    return () => {
      clearInterval(retry);
      handle.current?.close();
      handle.current = null;
      setSlot(null);
      setStream(null);
      setPresented(null);
    };
  }, [isOn]);
  // Runs after the effect above, so on mounting a slot that was given is there already. Without
  // one the call falls away, and a later retry opens with the right driver itself.
  useEffect(() => {
    if (custId !== null) handle.current?.focus(custId);
  }, [custId]);

  useEffect(() => {
    if (!video.current) return;
    video.current.srcObject = stream;
    // A play() that is interrupted by a new stream rejects; unhandled, that would be reported as
    // an error.
    if (stream) video.current.play().catch(() => {});
  }, [stream, video]);

  // Whose picture the slot is giving, which may still be the driver before. Held counts as no
  // picture, so it has to be presented anew on coming back.
  const source = slot?.state === 'live' && stream && !isHeld ? slot.custId : null;
  // A picture that was away comes back with its driver, not with the one before him.
  const isAwaited = presented === null && source !== custId;
  // From 11 to 22 with a picture up, 11 stays presented until a frame is drawn, or 300 ms pass,
  // after the source has turned to 22. From no picture, it first waits until the source is the
  // wanted driver. The cleanup drops both the timer and the frame callback, so a source that has
  // changed meanwhile isn't presented late.
  useEffect(() => {
    if (source === null) setPresented(null);
    if (source === null || isAwaited) return;
    const element = video.current;
    const present = () => setPresented(source);
    const timer = setTimeout(present, PRESENT_MS);
    const frame = element?.requestVideoFrameCallback?.(present);
    return () => {
      clearTimeout(timer);
      if (frame !== undefined) element?.cancelVideoFrameCallback(frame);
    };
  }, [source, isAwaited, video]);

  return { state: localVideoState({ want: custId, slot, cameras, presented }), presented };
}
