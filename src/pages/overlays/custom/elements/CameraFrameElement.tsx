/*
 * Shows the camera of a car's driver or of a crew member, cut to a shape. cameraOf finds the link
 * in the live context, and RelayCamFrame reports through setOnline whether a picture arrives.
 * Until it does, that state lets an image stand in or keeps the box transparent, depending on the
 * fallback.
 */
import { type CSSProperties, useState } from 'react';
import { elementDefaults } from '#common/document/format/defaults.ts';
import type { CameraFrameElement as CameraFrame } from '#common/document/format/elements.ts';
import type { CamLink } from '#common/domain/scene/cameras/link.ts';
import type { BindingContext } from '#common/race/dataPoints/context.ts';
import { selectCar } from '#common/race/dataPoints/selectCar.ts';
import { isCamUsable } from '../../../core/cameras/crewCams.ts';
import { RelayCamFrame } from '../../../core/cameras/RelayCamFrame.tsx';
import { Picture } from '../../kit/Picture.tsx';
import { useFirstPicture } from '../../kit/pictures.ts';
import { useLiveValue } from '../core/useLiveValue.ts';
import { useElementBox } from '../look/useElementBox.ts';
import { CutOut } from './CutOut.tsx';
import { useImageSource } from './imageSource.ts';
import type { ElementProps } from './registry.ts';
import { selectorTopics } from './selectorTopics.ts';

/** The live picture of a driver or of one of the crew. */
export function CameraFrameElement(props: ElementProps<'cameraFrame'>) {
  const { el, assets } = props;
  const { source, shape, ring, frame, fallbackSource } = el;
  const { aspect, fallback } = { ...elementDefaults.cameraFrame, ...el };
  // A crew member is found in the session alone; a car needs the topics of its selector too.
  const ofCar = source.kind === 'car' ? selectorTopics(source.car) : [];
  const camera = useLiveValue([...new Set([...ofCar, 'session' as const])], (context) =>
    cameraOf(source, context),
  );
  const image = useFirstPicture([useImageSource(fallback === 'image' ? fallbackSource : undefined, assets)]);
  const [isOnline, setOnline] = useState(false);
  const { box, layers } = useElementBox(props);
  const isHidden = fallback === 'hidden' && !isOnline;
  // Without a usable link there is nothing to wait for, so the box goes altogether. With one it
  // must stay mounted, or it could never report that it is online. Placed after the last hook, as
  // hooks must not be skipped.
  if (!isCamUsable(camera) && fallback === 'hidden') return null;

  // Gives the widest picture that fits the height: at 16:9 a frame of 400 by 180 allows 320, the
  // smaller of 400 and 180 × 16 / 9.
  const [wide = 16, high = 9] = aspect.split(':').map(Number);
  const standsIn = image !== null && !isOnline;
  const whole: CSSProperties = { position: 'absolute', inset: 0, width: '100%', height: '100%' };
  const kind = isCamUsable(camera) ? source.kind : 'fallback';
  return (
    // Unseen it goes on connecting.
    <div {...box} style={{ ...box.style, ...(isHidden && { opacity: 0 }) }} data-camera={kind}>
      <CutOut shape={shape} ring={ring}>
        <div style={{ ...whole, display: 'grid', placeContent: 'center', opacity: standsIn ? 0 : undefined }}>
          <RelayCamFrame
            entry={camera}
            aspect={aspect}
            widthPx={Math.min(frame.w, (frame.h * wide) / high)}
            onOnlineChange={setOnline}
          />
        </div>
        {standsIn && <Picture sources={[image]} style={{ ...whole, objectFit: 'contain' }} />}
      </CutOut>
      {layers}
    </div>
  );
}

function cameraOf(source: CameraFrame['source'], context: BindingContext): CamLink | null {
  const { driverCams, broadcastTeam } = context.session?.sceneConfig ?? {};
  // A member who is no longer on the team gives null, as does a session that isn't there yet.
  if (source.kind === 'crew') {
    return broadcastTeam?.members.find(({ id }) => id === source.memberId)?.cam ?? null;
  }
  // No car at all counts as id 0, and ids that aren't positive are not looked up.
  const custId = selectCar(source.car, context)?.custId ?? 0;
  return (custId > 0 && driverCams?.[custId]) || null;
}
