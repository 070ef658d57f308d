// Adverts that leave the race its place: they stand around it, or beside a clip.
import { type ReactNode, useState } from 'react';
import { isImageUrl, type MediaItem } from '#common/domain/scene/media/item.ts';
import type { FrameWindow } from '#common/domain/scene/media/windows.ts';
import type { Rect } from '#common/lib/rects.ts';
import { RelayCamFrame } from '../../../core/cameras/RelayCamFrame.tsx';
import { profileOf, useDriverProfiles } from '../../../core/drivers/driverProfiles.ts';
import { headshotUrl } from '../../../core/drivers/headshot.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { resolveMediaPath } from '../../../core/server/serverAddress.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { Picture } from '../../kit/Picture.tsx';
import { useFirstPicture } from '../../kit/pictures.ts';
import { DriverCam } from '../cams/DriverCam.tsx';
import { bumperRegions, bumperWindows, frameRectStyle, windowsClipPath } from './bumperFrameGeometry.ts';

/**
 * The logo comes as a finished element, so each layout only decides where it stands.
 */
interface Props {
  item: MediaItem;
  logo: ReactNode;
}

/**
 * Callers pass only frame templates, so whatever is neither split nor squeeze is drawn as windows.
 */
export function AdFrame({ item, logo }: Props) {
  if (item.template === 'split') return <Split item={item} logo={logo} />;
  return item.template === 'squeeze' ? (
    <Squeeze item={item} logo={logo} />
  ) : (
    <Windows item={item} logo={logo} />
  );
}

/**
 * Shows no race at all: a clip on one side, the brand on the other. A blank clip or address is
 * left out with its box. The video is muted because browsers let only silent videos start by
 * themselves, and it loops, so it never ends the advert.
 */
function Split({ item, logo }: Props) {
  const clip = item.clipUrl?.trim();
  const url = item.url?.trim();
  return (
    <div className="bmp-frame t-split" data-template="split">
      <div className="bmp-split">
        {clip && (
          <div className="bmp-split-clip">
            {isImageUrl(clip) ? (
              <Picture className="bmp-clip" sources={[resolveMediaPath(clip)]} />
            ) : (
              <video className="bmp-clip" src={resolveMediaPath(clip)} muted autoPlay loop playsInline />
            )}
          </div>
        )}
        <div className="bmp-split-brand">
          {logo}
          {url && <FittedText className="bmp-url" text={url} room={560} size={40} />}
        </div>
      </div>
    </div>
  );
}

/** Letters on a band of this height are as large as those of the cards. */
const FULL_BAND = 360;
/**
 * Width kept free in the base band for the logo, and once more for the photo if that stands there
 * too.
 */
const LOGO_WIDTH = 640;

/**
 * Shares photo, logo and slogan out over the bands that the race window leaves free. With both
 * bands the photo stands at the side and the logo and slogan at the base; with one band, that one
 * takes everything. The logo is drawn in just one of them. Letters shrink with a low band: 180
 * high gives 132 * 0.5 = 66, while anything from 360 up stays at 132.
 */
function Squeeze({ item, logo }: Props) {
  const windows = bumperWindows(item);
  const { base, side } = bumperRegions(windows);
  const slogan = item.slogan?.trim();
  const photoSources = [usePhoto(item)];
  const hasPhoto = useFirstPicture(photoSources) !== null;
  const photo = <Picture className="bmp-photo" sources={photoSources} />;
  const words = (place: Rect, room: number) =>
    slogan && (
      <FittedText
        className="bmp-slogan"
        text={slogan}
        room={room}
        lines={2}
        size={Math.round(132 * Math.min(1, place.h / FULL_BAND))}
      />
    );
  // The photo hooks above have to run before this early return, since a photo that arrives later
  // changes the branch. With only a logo to show there is nothing to share out between two bands.
  // Windows gets the same item, so the race keeps its place.
  const both = base && side;
  if (both && !hasPhoto && !slogan) return <Windows item={item} logo={logo} />;
  // Else the strip beside the race would be empty.
  const logoBeside = both && !hasPhoto;
  // With the usual base of 1920 the slogan gets 1920 - 640 - 160 = 1120 beside the logo, and 1760
  // once the logo has moved to the side. A base band alone keeps two widths free, for photo and
  // logo, which leaves 480.
  return (
    <Frame template="squeeze" windows={windows}>
      {side && (
        <Region name="side" place={side}>
          {photo}
          {(!both || logoBeside) && logo}
          {!both && words(side, side.w - 64)}
        </Region>
      )}
      {base && (
        <Region name="base" place={base}>
          {!both && photo}
          {!logoBeside && logo}
          {words(base, base.w - LOGO_WIDTH * (logoBeside ? 0 : both ? 1 : 2) - 160)}
        </Region>
      )}
    </Frame>
  );
}

/**
 * The logo goes to the base band if there is one, else to the side. If the windows leave neither
 * band, no logo is drawn.
 */
function Windows({ item, logo }: Props) {
  const windows = bumperWindows(item);
  const { base, side } = bumperRegions(windows);
  return (
    <Frame template="windows" windows={windows}>
      {side && (
        <Region name="side" place={side}>
          {!base && logo}
        </Region>
      )}
      {base && (
        <Region name="base" place={base}>
          {logo}
        </Region>
      )}
    </Frame>
  );
}

/**
 * The same windows cut the holes, draw the rims and place the cameras, so these can't drift apart.
 */
interface FrameProps {
  template: 'squeeze' | 'windows';
  windows: readonly FrameWindow[];
  children: ReactNode;
}

/**
 * The field is clipped so that each window is a hole in it. The windows themselves stand outside
 * the field and after it: inside, the clip would cut their cameras away along with the background.
 * Rim and window of one place carry the same index.
 */
function Frame({ template, windows, children }: FrameProps) {
  return (
    <div className={`bmp-frame t-${template}`} data-template={template}>
      <div className="bmp-field" style={{ clipPath: windowsClipPath(windows) }}>
        {children}
        {windows.map((window, index) => (
          <div key={index} className="bmp-rim" data-index={index} style={frameRectStyle(window)} />
        ))}
      </div>
      {windows.map((window, index) => (
        <AdWindow key={index} index={index} window={window} />
      ))}
    </div>
  );
}

/**
 * Its name goes into the markup for styles to tell side from base; the position comes from the
 * computed rectangle alone.
 */
function Region({ name, place, children }: { name: 'side' | 'base'; place: Rect; children: ReactNode }) {
  return (
    <div className="bmp-region" data-region={name} style={frameRectStyle(place)}>
      {children}
    </div>
  );
}

/** Without a picture the race shows through. */
function AdWindow({ index, window }: { index: number; window: FrameWindow }) {
  const { source, custId, crewId } = window;
  // Set by the camera through onOnlineChange, so a window counts as offline until its camera
  // reports.
  const [isOnline, setOnline] = useState(false);
  // Gives undefined for other sources, for a window without a crew member, and for a member who is
  // no longer in the team.
  const crewCam = useSceneValue(({ broadcastTeam }) =>
    source === 'crewCam' && crewId
      ? broadcastTeam.members.find((member) => member.id === crewId)?.cam
      : undefined,
  );
  // A transparent window has no camera that could be online or not, so it carries no such
  // attribute and stays an empty box.
  const isCam = source !== 'transparent';
  const shared = { collapse: true, className: 'bmp-cam', onOnlineChange: setOnline };
  return (
    <div
      className="bmp-window"
      data-index={index}
      data-source={source}
      data-online={isCam ? isOnline : undefined}
      style={frameRectStyle(window)}
    >
      {source === 'driverCam' && <DriverCam custId={custId} {...shared} />}
      {source === 'crewCam' && <RelayCamFrame entry={crewCam} {...shared} />}
    </div>
  );
}

/** The address of the driver's photo, if the advert has one. */
function usePhoto(item: MediaItem) {
  // An advert without photo settings counts as 'none', which leads to no driver below.
  const { source = 'none', custId: picked = null } = item.photo ?? {};
  const focused = useTopic('director', (director) => director.focusedCarIdx);
  const focusedCustId = useTopic(
    'standings',
    ({ cars }) => cars.find((car) => car.carIdx === focused)?.custId,
    Object.is,
    source === 'focus',
  );
  // Following the focus, the driver changes with each cut; a picked driver stays whatever the
  // director does.
  const custId = source === 'focus' ? focusedCustId : source === 'custId' ? picked : null;
  const photoHash = profileOf(useDriverProfiles(), custId)?.photoHash;
  const photo = headshotUrl(custId, photoHash);
  // The logo takes the place of a missing one: it would leap back and forth with the cuts.
  const [wasMissing, setWasMissing] = useState(false);
  // Set while rendering, so React renders again before anything with the old value is shown; the
  // check of wasMissing keeps that from repeating forever. A focused driver who isn't known yet
  // doesn't count as missing. Once set it holds as long as the advert is mounted: a driver with a
  // photo, one without, then the first again gives photo, none, none. A picked driver is not
  // affected.
  if (focusedCustId !== undefined && !photo && !wasMissing) setWasMissing(true);
  return source === 'focus' && wasMissing ? null : photo;
}
