/*
 * Puts together what the qualifying board shows from the session, the standings, the director and
 * the showcaller's calls. The hook first gathers all its sources, then decides whether the board
 * may stand, and after that fills either the real model or a sample for a forced showing. The
 * helpers below it are plain functions that get the translator handed in. A replay leaves the
 * board standing but takes the lap state of the focused car away.
 */
import equal from 'fast-deep-equal';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { lapTimeDecimals } from '#common/domain/scene/features.ts';
import { effectiveShowcaller } from '#common/domain/scene/showcallerRules.ts';
import { formatLapTime } from '#common/lib/timeText.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { withBestLapDriver } from '#common/race/bestLapDriver.ts';
import { carByIdx } from '#common/race/carTables.ts';
import { isOnboardGroup, useCameraGroupName } from '../../../core/cameras/cameraGroups.ts';
import { useOverlayName } from '../../../core/drivers/useOverlayName.ts';
import { useForcedShow } from '../../../core/frame/useForcedShow.ts';
import { useMayShow } from '../../../core/frame/useMayShow.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { formatTemperature, wetnessKey } from '../../../core/texts/units.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { useNameInRoom } from '../../kit/useNameInRoom.ts';
import {
  countHotLaps,
  countOnTrack,
  poleCar,
  type QualifyingCarState,
  type QualifyingClock,
  qualifyingCarState,
  qualifyingClock,
} from './qualifyingBoard.ts';

export interface QualifyingBoardModel {
  /** False while a replay plays. */
  readonly isLive: boolean;
  readonly tag: string;
  /**
   * Null when neither a temperature nor a wetness text is there.
   */
  readonly temps: string | null;
  readonly clock: QualifyingClock;
  readonly onTrack: number;
  readonly onHot: number | null;
  readonly pole: { num: string; name: string; time: string } | null;
  /** Practice has a fastest lap, and no pole. */
  readonly hasPole: boolean;
  /**
   * Null without a camera group; the onboard form also needs a focused car that is in the
   * standings.
   */
  readonly cam:
    | { onboard: true; num: string; name: string; state: QualifyingCarState | null }
    | { onboard: false; camera: string }
    | null;
}

/** Room and type size, px. */
export const poleName = { room: 200, size: 27 };
/**
 * statePx counts just while a state is shown: then 130 + 136 = 266 px go to other things than the
 * name, otherwise 130.
 */
export const cameraLine = { room: 400, size: 22, statePx: 136 };
/** For the words that the driver's name follows there. */
const ON_BOARD_PX = 130;

/**
 * Takes just the fields that the board needs, so that with equal a change elsewhere in the session
 * doesn't count. A warmup that is absent reads as false.
 */
const readSession = (session: SessionPayload) => ({
  kind: session.sessionKind,
  phase: session.racePhase,
  isWarmup: session.warmup === true,
  time: session.sessionTime,
  remainingSec: session.sessionTimeRemainingSec,
  airTempC: session.airTempC,
  trackTempC: session.trackTempC,
  wetness: session.trackWetness,
  themeId: session.theme?.themeId,
  driverBests: session.driverBests,
});

/** Null outside qualifying. */
export function useQualifyingBoard(): QualifyingBoardModel | null {
  // All hooks stand above the first return, since React needs them in the same order in each
  // render. One added below it would be skipped whenever the board is hidden.
  const t = useTranslate();
  const forced = useForcedShow();
  const mayShow = useMayShow('qualifying-status');
  const imperial = useSceneValue(({ units }) => units === 'imperial');
  const decimals = useSceneValue(lapTimeDecimals);
  const showcaller = useSceneValue((config) => config.showcaller, equal);
  const session = useTopic('session', readSession, equal);
  const cars = useTopic('standings', (standings) => standings.cars) ?? [];
  const flag = useTopic('liveData', (live) => live.flag) ?? 'none';
  const focusedIdx = useTopic('director', (director) => director.focusedCarIdx) ?? null;
  const isReplay = useTopic('director', ({ replay }) => replay.state !== 'live') ?? false;
  const called = useTopic('showcaller', ({ qualifying }) => qualifying) ?? null;
  const camera = useCameraGroupName();
  const wholeName = useOverlayName('qualifying-status');
  const themeId = useOverlayThemeId('qualifying-status');
  const poleNameOf = useNameInRoom(themeId, wholeName, poleName.room, poleName.size);
  const cameraNameOf = useNameInRoom(themeId, wholeName, cameraLine.room, cameraLine.size);

  // With the showcaller off for this session's theme its calls count as absent, for the board's
  // start as well as for hot laps and the car's state.
  const block = effectiveShowcaller(showcaller, session?.themeId).enabled ? called : null;
  // Calls that are for qualifying only can come before its session: that board would tell of the one before.
  const isLive = session?.kind === 'qualifying' || (block?.active === true && block.mode === 'on');
  // A forced showing passes both conditions; otherwise both have to hold.
  if (!forced && !(mayShow && isLive)) return null;
  const temps = session ? conditions(session, imperial, t) : null;
  // Forced outside qualifying, the board gets sample content, though the temperatures are the
  // session's own where there is one.
  if (!session || !isLive) return sample(t, temps);

  // One count serves both the clock and the model, so the two can't disagree.
  const onHot = countHotLaps(block);
  const fastest = poleCar(cars);
  // The car is chosen first and its driver settled afterwards from the session's bests, so number,
  // name and time come from the same result. Without such a car the pole stays empty.
  const pole = fastest && withBestLapDriver(fastest, session.driverBests);
  const focused = carByIdx(cars, focusedIdx);
  // The laps are called as they are driven now, not as the replay shows them.
  const state = isReplay ? null : qualifyingCarState(block, focusedIdx);
  return {
    isLive: !isReplay,
    tag: t(tagKey(session)),
    temps,
    clock: qualifyingClock({
      flag,
      racePhase: session.phase,
      sessionTime: session.time,
      remainingSec: session.remainingSec,
      hotLaps: onHot,
    }),
    onTrack: countOnTrack(cars),
    onHot,
    pole: pole && {
      num: pole.carNumber,
      name: poleNameOf(pole),
      time: formatLapTime(pole.bestLapTimeSec, decimals),
    },
    hasPole: session.kind !== 'practice',
    cam:
      camera === null
        ? null
        : focused && isOnboardGroup(camera)
          ? {
              onboard: true,
              num: focused.carNumber,
              name: cameraNameOf(focused, ON_BOARD_PX + (state ? cameraLine.statePx : 0)),
              state,
            }
          : { onboard: false, camera },
  };
}

/**
 * Warmup is asked first, as it outranks the kind. Any kind but practice reads as qualifying, which
 * also covers a board that active calls brought up before its session.
 */
function tagKey({ kind, isWarmup }: ReturnType<typeof readSession>): string {
  if (isWarmup) return 'overlay.raceInfo.session.warmup';
  return kind === 'practice' ? 'overlay.session.practice' : 'overlay.session.qualifying';
}

function conditions(
  { airTempC, trackTempC, wetness }: ReturnType<typeof readSession>,
  imperial: boolean,
  t: Translate,
): string | null {
  // Asks for null and not for a falsy value, so that 0 degrees is still shown.
  const degrees = (key: string, celsius: number | null) => {
    if (celsius === null) return null;
    const { value, unit } = formatTemperature(celsius, imperial);
    return `${t(key)} ${value}${unit}`;
  };
  const wet = wetnessKey(wetness);
  const parts = [
    degrees('overlay.status.air', airTempC),
    degrees('overlay.status.trk', trackTempC),
    wet && t(wet),
  ];
  // Missing parts drop out before joining, so no separator is left over: air and wetness without a
  // track temperature give two parts and one dot. If nothing is left, the empty text becomes null.
  return parts.filter(Boolean).join(' · ') || null;
}

/**
 * Fills each part of the board, with an onboard camera and a hot lap, so that a forced showing has
 * its camera line complete. The same driver stands in both places; just the temperatures come from
 * outside and may be null.
 */
function sample(t: Translate, temps: string | null): QualifyingBoardModel {
  const driver = { num: '7', name: 'A. DRIVER' };
  return {
    isLive: true,
    tag: t('overlay.session.qualifying'),
    temps,
    clock: { state: 'remaining', remaining: '05:02', progress: 0.5 },
    onTrack: 12,
    onHot: 4,
    pole: { ...driver, time: '1:27.100' },
    hasPole: true,
    cam: { ...driver, onboard: true, state: 'hotLap' },
  };
}
