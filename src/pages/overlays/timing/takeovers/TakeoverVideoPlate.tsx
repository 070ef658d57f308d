import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { createPortal } from 'react-dom';
import type { TakeoverVideo } from '#common/domain/scene/partners/boardTakeover.ts';
import { resolveMediaPath } from '../../../core/server/serverAddress.ts';
import { coversBoard } from './coversBoard.ts';

export type VideoStatus = 'loading' | 'ready' | 'failed';

interface Props {
  video: TakeoverVideo;
  /** Null while something else plays. */
  playId: number | null;
  held: boolean;
  onStatus: (status: VideoStatus) => void;
}

/** Stands ready from the start, so that a takeover never waits for its pictures. */
export function TakeoverVideoPlate({ video, playId, held, onStatus }: Props) {
  const place = useRef<HTMLSpanElement>(null);
  const element = useRef<HTMLVideoElement>(null);
  const [failed, setFailed] = useState(false);
  const [tower, setTower] = useState<Element | null>(null);
  const coversTower = video.coverage === 'tower';
  useLayoutEffect(
    () => setTower(coversTower ? (place.current?.closest('.pylon-tower') ?? null) : null),
    [coversTower],
  );

  function tell(status: VideoStatus) {
    setFailed(status === 'failed');
    onStatus(status);
  }
  const decoded = () => {
    const { videoWidth = 0, videoHeight = 0 } = element.current ?? {};
    tell(videoWidth > 0 && videoHeight > 0 ? 'ready' : 'failed');
  };

  const playing = playId !== null;
  const isOn = playing && !failed;
  // In the tower it stands in another board.
  useLayoutEffect(() => (isOn ? coversBoard.rows(element.current) : undefined), [isOn, tower]);
  // Every play begins at the start.
  useEffect(() => {
    if (element.current) element.current.currentTime = 0;
  }, [playId]);
  // A video that has ended stands still until it is asked again.
  useEffect(() => {
    if (playing && !held) element.current?.play().catch(() => {});
    else element.current?.pause();
  }, [playId, playing, held]);

  const plate = (
    <video
      ref={element}
      className={`bt-video ${isOn ? 'is-on' : ''}`}
      data-coverage={video.coverage}
      data-fit={video.fit}
      src={resolveMediaPath(video.url)}
      muted
      playsInline
      preload="metadata"
      disablePictureInPicture
      onLoadedData={decoded}
      onError={() => tell('failed')}
    />
  );
  return (
    <>
      <span ref={place} hidden />
      {tower ? createPortal(plate, tower) : plate}
    </>
  );
}
