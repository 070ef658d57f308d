// A partner's moment: a plate, or a video, that covers its board for a few seconds. Stands inside the board, which is its
// containing block.
import equal from 'fast-deep-equal';
import { type CSSProperties, useState } from 'react';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import {
  type BoardTakeoverPreset,
  playableVideo,
  takeoverRotation,
  unattendedTakeover,
} from '#common/domain/scene/partners/boardTakeover.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { hasRouteFlag, motionReduced } from '../../../core/page/pageKind.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import type { EventSession } from './eventLine.ts';
import { TakeoverPlate } from './TakeoverPlate.tsx';
import { TakeoverVideoPlate, type VideoStatus } from './TakeoverVideoPlate.tsx';
import { TowerSizeProbe } from './TowerSizeProbe.tsx';
import { sponsorTurn, takeoverPresetFor, takeoverTimelineFor } from './takeoverPresets.ts';
import type { TakeoverPlay } from './takeoverSchedule.ts';
import { useTakeoverScheduler } from './useTakeoverScheduler.ts';
import './takeover.css';

/** Asks for a preset at once; each has a new number. */
export interface TakeoverCue {
  readonly nonce: number;
  readonly presetId: string;
}

export interface BoardTakeoverProps {
  /** Something else has the screen. */
  suppressed?: boolean;
  /** Wall clock, ms: nothing plays by itself before. */
  quietUntilMs?: number;
  stateCue?: TakeoverCue | null;
  /** A play repeats the logo at the tower's head, which then may make room. */
  onEchoPlay?: (playId: number) => void;
}

export function BoardTakeover(props: BoardTakeoverProps) {
  const session = useTopic('session', eventOf, equal);
  // Until the service has spoken, the settings are none that anybody has made.
  if (!session) return null;
  return hasRouteFlag(location.hash, 'measure=1') ? (
    <TowerSizeProbe />
  ) : (
    <Takeover {...props} session={session} />
  );
}

function eventOf({ seriesName, roundLabel, trackName }: SessionPayload): EventSession {
  return { seriesName, roundLabel, trackName };
}

function Takeover({
  suppressed = false,
  quietUntilMs = 0,
  stateCue = null,
  onEchoPlay,
  session,
}: BoardTakeoverProps & { session: EventSession }) {
  const section = useSceneValue(unattendedTakeover, equal);
  const cuedId = stateCue?.presetId ?? null;
  const play = useTakeoverScheduler({
    enabled: section.enabled && takeoverRotation(section).length > 0,
    intervalSec: section.intervalSec,
    suppressed,
    quietUntilMs,
    fire: section.fire,
    stateFire: stateCue?.nonce ?? 0,
    held: section.held,
    timelineFor: (source, plays) => takeoverTimelineFor(takeoverPresetFor(section, source, plays, cuedId)),
  });

  const [statuses, setStatuses] = useState<Readonly<Record<string, VideoStatus>>>({});
  const choice = takeoverPresetFor(section, play.source, play.ticks, cuedId);
  const locked = useLockedChoice(play, {
    presetId: choice?.id,
    // One that is still loading when the play begins leaves all of it to the plate.
    asVideo: choice !== undefined && statuses[choice.id] === 'ready',
  });
  const preset = section.presets.find((one) => one.id === locked.presetId);
  const showsVideo = preset?.style === 'video' && locked.asVideo && statuses[preset.id] !== 'failed';

  return (
    <>
      {section.presets.map((one) => {
        const video = playableVideo(one);
        return (
          video && (
            <TakeoverVideoPlate
              key={`${one.id} ${video.url}`}
              video={video}
              playId={play.active && showsVideo && one === preset ? play.playId : null}
              held={play.paused}
              onStatus={(status) => setStatuses((before) => ({ ...before, [one.id]: status }))}
            />
          )
        );
      })}
      {preset && !showsVideo && !motionReduced() && (
        <TakeoverPlate
          key={play.playId}
          preset={preset}
          play={play}
          turn={sponsorTurn(section, play)}
          session={session}
          style={fallbackStyle(preset)}
          onEchoPlay={onEchoPlay}
        />
      )}
    </>
  );
}

/** A plate in place of a video takes as long as the video. */
function fallbackStyle(preset: BoardTakeoverPreset): CSSProperties | undefined {
  const video = playableVideo(preset);
  return video && ({ '--bt-duration': `${video.durationMs}ms` } as CSSProperties);
}

interface Choice {
  readonly presetId: string | undefined;
  readonly asVideo: boolean;
}

/** What a play began with stays until the next one, whatever the operator changes meanwhile. */
function useLockedChoice({ playId }: TakeoverPlay, now: Choice): Choice {
  const [locked, setLocked] = useState({ playId: 0, choice: now });
  if (playId === 0) return now;
  if (locked.playId === playId) return locked.choice;
  setLocked({ playId, choice: now });
  return now;
}
