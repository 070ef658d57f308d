import { use, useEffect, useEffectEvent, useRef, useState } from 'react';
import { isImageUrl, type MediaItem } from '#common/domain/scene/media/item.ts';
import { LayerOffContext } from '../../../core/frame/LayerOffContext.ts';
import { isPreviewPage } from '../../../core/page/pageKind.ts';
import { reportPageError } from '../../../core/page/reportPageError.ts';
import { resolveMediaPath } from '../../../core/server/serverAddress.ts';
import { type EndAdvert, loops } from './useAdPlay.ts';

interface Props {
  item: MediaItem;
  url: string;
  single: boolean;
  onDone: EndAdvert;
  /** Its first picture is here. */
  onLoaded: () => void;
}

/** Has the browser fetch what a break shows next. */
export function MediaAhead({ url }: { url: string | undefined }) {
  if (!url) return null;
  const src = resolveMediaPath(url);
  return isImageUrl(url) ? <img src={src} alt="" hidden /> : <video src={src} preload="auto" muted hidden />;
}

/** A picture or video over the whole screen. A file that can't be shown gives its place to the next one. */
export function AdMedia({ item, url, single, onDone, onLoaded }: Props) {
  const src = resolveMediaPath(url);
  const onFail = () => {
    reportPageError({ message: `the advert "${item.name}" can't be shown`, source: url });
    onDone(true);
  };
  if (isImageUrl(url)) return <AdPicture {...{ item, src, onLoaded, onFail }} />;
  return <AdVideo {...{ item, src, single, onDone, onLoaded, onFail }} />;
}

/** A picture that isn't here after so long won't come; a video that hasn't moved for so long won't go on. */
const STUCK_MS = 5000;
const LOOK_MS = 500;

interface VideoProps extends Omit<Props, 'url'> {
  src: string;
  onFail: () => void;
}

function AdPicture({ item, src, onLoaded, onFail }: Omit<VideoProps, 'single' | 'onDone'>) {
  const [isHere, setHere] = useState(false);
  const giveUp = useEffectEvent(onFail);
  useEffect(() => {
    if (isHere) return;
    const timer = setTimeout(() => giveUp(), STUCK_MS);
    return () => clearTimeout(timer);
  }, [isHere]);
  const onLoad = () => {
    setHere(true);
    onLoaded();
  };
  const style = { objectFit: item.fit };
  return <img className="bmp-media" src={src} alt="" style={style} onLoad={onLoad} onError={onFail} />;
}

function AdVideo({ item, src, single, onDone, onLoaded, onFail }: VideoProps) {
  const video = useRef<HTMLVideoElement>(null);
  const isLoop = loops(item, single);
  // Nobody hears an advert twice: the operator's monitor stands beside the machine that is on air.
  const isSilent = use(LayerOffContext) || isPreviewPage();
  useSound(video, src, isSilent);
  useStuck(video, onFail);
  return (
    // biome-ignore lint/a11y/useMediaCaption: an advert brings its words along
    <video
      ref={video}
      className="bmp-media"
      src={src}
      style={{ objectFit: item.fit }}
      playsInline
      disablePictureInPicture
      preload="metadata"
      loop={isLoop}
      onLoadedData={onLoaded}
      onEnded={() => {
        if (!isLoop && !(item.holdMs > 0)) onDone();
      }}
      onError={onFail}
    />
  );
}

/** Browsers may refuse sound until somebody has clicked; the picture doesn't wait for that. */
function useSound(video: React.RefObject<HTMLVideoElement | null>, src: string, isSilent: boolean): void {
  useEffect(() => {
    const element = video.current;
    if (!element || !src) return;
    const listening = new AbortController();
    element.muted = isSilent;
    element.play().catch((error: unknown) => {
      const isRefused = error instanceof DOMException && error.name === 'NotAllowedError';
      if (!isRefused || listening.signal.aborted) return;
      element.muted = true;
      element.play().catch(() => {});
      addEventListener(
        'pointerdown',
        () => {
          element.muted = false;
          element.play().catch(() => {});
        },
        { once: true, signal: listening.signal },
      );
    });
    return () => listening.abort();
  }, [video, src, isSilent]);
}

function useStuck(video: React.RefObject<HTMLVideoElement | null>, onStuck: () => void): void {
  const tell = useEffectEvent(onStuck);
  useEffect(() => {
    let at = -1;
    let stillMs = 0;
    const look = setInterval(() => {
      const { currentTime = 0, ended = false } = video.current ?? {};
      // Browsers halt the videos of pages that nobody sees.
      const isStill = currentTime === at && !ended && !document.hidden;
      at = currentTime;
      stillMs = isStill ? stillMs + LOOK_MS : 0;
      if (stillMs < STUCK_MS) return;
      clearInterval(look);
      tell();
    }, LOOK_MS);
    return () => clearInterval(look);
  }, [video]);
}
