/*
 * Shows the camera of one driver, chosen from the standings, the card's settings and the
 * director's focus, with a name strap under it. Relayed frames for the target and for likely next
 * drivers are mounted together and all but the target's are held, so a cut to one of them only
 * swaps flags. Cameras of this machine share a single video instead. Both kinds report back
 * whether they have a picture, which decides about hiding and the live tag; the local video also
 * tells whose name the strap should bear.
 */
import { motion } from 'motion/react';
import { use, useState } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import {
  type DriverCamCard as CardSettings,
  camCardKeys,
  driverCamCardConfig,
} from '#common/domain/scene/cameras/camCard.ts';
import type { DriverCams } from '#common/domain/scene/cameras/driverCams.ts';
import { isCamUsable } from '../../../core/cameras/crewCams.ts';
import { useOverlayName } from '../../../core/drivers/useOverlayName.ts';
import { useCoverReport } from '../../../core/frame/covers.tsx';
import { FrameRootContext } from '../../../core/frame/frameContexts.ts';
import { EMPTY_ATTRIBUTE } from '../../../core/frame/overlayContent.ts';
import { useForcedShow } from '../../../core/frame/useForcedShow.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { DriverCamFrame } from '../../kit/DriverCamFrame.tsx';
import { useEntrance } from '../../kit/entrance.ts';
import { CamFallback } from './CamFallback.tsx';
import { cardTarget, cardWarmCandidates } from './camPicks.ts';
import { LocalCamVideo } from './LocalCamVideo.tsx';
import { Strap } from './Strap.tsx';
import { useLiveOutput } from './useLiveOutput.ts';
import { useOnlineFlags } from './useOnlineFlags.ts';
import { useRecentlyShown, useWarmCams } from './warmCams.ts';
import '../../../core/texts/graphics/graphicsTexts.ts';
import './cams.css';

const STRAP_HEIGHT = 52;
/** Px; the name needs a certain width under an upright picture, too. */
const widths: Readonly<Record<CardSettings['aspect'], number>> = {
  '16:9': 480,
  '4:3': 360,
  '1:1': 300,
  '9:16': 270,
};

export function DriverCamCard2() {
  return <DriverCamCard slot={2} />;
}

/** One driver's camera. Those that the director may cut to next stay connected behind it. */
export function DriverCamCard({ slot = 1 }: { slot?: 1 | 2 }) {
  const t = useTranslate();
  const nameOf = useOverlayName(camCardKeys[slot]);
  const entrance = useEntrance('moment');
  const isForced = useForcedShow();
  const isLiveOutput = useLiveOutput();
  const settings = useSceneValue((config) => driverCamCardConfig(config, slot));
  const driverCams = useSceneValue((config) => config.driverCams);
  const cars = useTopic('standings', (standings) => standings.cars) ?? noCars;
  // The focus is read just for the other sources: a fixed driver or the leader doesn't depend on
  // it.
  const follows = settings.source !== 'custId' && settings.source !== 'leader';
  const focusedCarIdx =
    useTopic('director', (director) => director.focusedCarIdx, Object.is, follows) ?? null;
  const target = cardTarget(cars, settings, focusedCarIdx);
  const warm = useWarm({ cars, settings, focusedCarIdx, driverCams, target: target?.custId, isLiveOutput });

  const isLocal = target !== null && driverCams?.[target.custId]?.source === 'local';
  // When the cut goes from a local camera to a relayed one, the target no longer names a local
  // driver. The last one is kept so that the video stays open, held, instead of getting null and
  // closing its slot.
  const lastLocal = useLast(isLocal ? target.custId : null);
  const hasLocalCams = Object.values(driverCams ?? {}).some((cam) => cam.source === 'local');
  const [localOnline, setLocalOnline] = useState(false);
  const [presented, setPresented] = useState<number | null>(null);

  // Sorted by id, so a frame keeps its place among its siblings when roles change: target 30 with
  // 10 and 20 warm gives 10, 20, 30, and so does target 10 with 20 and 30 warm.
  const relayed = [...warm, ...(target && !isLocal ? [target.custId] : [])].sort((a, b) => a - b);
  const { online: relayOnline, tell } = useOnlineFlags(relayed);
  const online = target !== null && (isLocal ? localOnline : relayOnline.has(target.custId));
  // In a preview the local camera is not opened and can't come online; without this, a card set to
  // hide would stay unseen there.
  const isSample = isLocal && !isLiveOutput;
  // A forced card is never hidden. Otherwise a missing target hides it, and under 'hide' a missing
  // picture does so too.
  const isHidden = !isForced && (!target || (settings.offline === 'hide' && !online && !isSample));
  useCoverReport(camCardKeys[slot], use(FrameRootContext), !isHidden);
  // Hidden is not unmounted: while there is a frame to keep warm or a local camera in the scene,
  // the card stays in the page so that its connections live on.
  if (!target && !isForced && relayed.length === 0 && !hasLocalCams) return null;

  const { aspect, offline } = settings;
  const width = widths[aspect];
  const fallback =
    target && (offline === 'photo' || offline === 'car') ? (
      <CamFallback mode={offline} {...target} />
    ) : undefined;
  // The last driver's picture stays until the next one's has come, and so does the name.
  const seen = isLocal && presented !== null ? cars.find((car) => car.custId === presented) : undefined;
  // Say the local video goes from driver 11 to 22: presented stays 11 until the video reports 22,
  // so the strap names 11 that long. With a relayed target, or an id that is not in the standings,
  // it is the target's car.
  const strapCar = seen ?? target?.car;
  return (
    <div
      className="dcc-wrap"
      data-slot-number={slot}
      data-held={target ? undefined : 'true'}
      {...(isHidden && { [EMPTY_ATTRIBUTE]: '' })}
    >
      <motion.div
        className="air-card dcc"
        data-online={online}
        data-hidden={isHidden ? 'true' : undefined}
        data-placeholder={target ? undefined : isForced || undefined}
        aria-hidden={isHidden || undefined}
        style={{ width }}
        initial={entrance.initial}
        animate={isHidden ? entrance.exit : entrance.animate}
        transition={entrance.transition}
      >
        <div className="cam-box air-solid dcc-cam-box" style={{ aspectRatio: aspect.replace(':', ' / ') }}>
          {hasLocalCams && (
            <LocalCamVideo
              custId={lastLocal}
              aspect={aspect}
              held={!isLocal}
              preview={!isLiveOutput}
              fallback={isLocal ? fallback : undefined}
              onOnlineChange={setLocalOnline}
              onPresented={setPresented}
            />
          )}
          {relayed.map((custId) => (
            <DriverCamFrame
              key={custId}
              custId={custId}
              aspect={aspect}
              held={isLocal || custId !== target?.custId}
              fallback={custId === target?.custId ? fallback : undefined}
              onOnlineChange={(isOnline) => tell(custId, isOnline)}
            />
          ))}
          {!target && isForced && <DriverCamFrame custId={null} aspect={aspect} />}
          {settings.showLiveTag && online && (
            <span className="air-head air-say dcc-live">
              <i />
              {t('overlay.driverCam.live')}
            </span>
          )}
        </div>
        {settings.showStrap && strapCar && (
          <Strap car={strapCar} name={nameOf(strapCar)} {...settings} width={width} height={STRAP_HEIGHT} />
        )}
      </motion.div>
    </div>
  );
}

const noCars: readonly StandingsCar[] = [];

interface WarmFacts {
  cars: readonly StandingsCar[];
  settings: CardSettings;
  focusedCarIdx: number | null;
  driverCams: DriverCams | undefined;
  target: number | undefined;
  isLiveOutput: boolean;
}

/**
 * Picks the cameras to connect ahead of a cut. In a preview there are no candidates and nothing
 * counts as shown, so it asks for none.
 */
function useWarm({ cars, settings, focusedCarIdx, driverCams, target, isLiveOutput }: WarmFacts) {
  const follows = settings.source !== 'custId' && settings.source !== 'leader';
  const battleCloseSec = useSceneValue(({ autoDirector }) => autoDirector.config.battleCloseSec);
  const kind = useTopic('session', (session) => session.sessionKind, Object.is, isLiveOutput && follows);
  const hasCam = (custId: number) => isCamUsable(driverCams?.[custId]);
  // Excluded below, because the target already gets a frame of its own: twice in the relayed list
  // would mean two children with one key.
  const shown = isLiveOutput && target !== undefined ? [target] : [];
  return useWarmCams({
    active: isLiveOutput,
    priority: useRecentlyShown(shown),
    candidates: isLiveOutput
      ? cardWarmCandidates(cars, { settings, focusedCarIdx, hasCam, battleCloseSec, kind })
      : [],
    excluded: shown,
    // A camera of this machine has one place for all drivers, which is warm by itself.
    hasCam: (custId) => hasCam(custId) && driverCams?.[custId]?.source !== 'local',
  });
}

/** The value, or the last one that there was. */
function useLast(value: number | null): number | null {
  const [last, setLast] = useState(value);
  // Set while rendering, so React renders again at once with the new value; the comparison with
  // the last one ends that after one round. Null leaves the last one as it was.
  if (value !== null && value !== last) setLast(value);
  return value ?? last;
}
