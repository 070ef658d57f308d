// Follows the takeovers of the timing tower by the rules that play them on air.
import equal from 'fast-deep-equal';
import { useEffect, useEffectEvent } from 'react';
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { takeoverRotation, unattendedTakeover } from '#common/domain/scene/partners/boardTakeover.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { sponsorsOfPlay } from '../../logic/stings/takeoverSponsors.ts';
import { usePylonHead } from '../../overlays/timing/pylon/head/usePylonHead.ts';
import { isRaceLatched } from '../../overlays/timing/pylon/raceLatch.ts';
import { usePylonResultsPane } from '../../overlays/timing/pylon/usePylonResultsPane.ts';
import { usePylonWipe } from '../../overlays/timing/pylon/wipes/usePylonWipe.ts';
import type { TakeoverCue } from '../../overlays/timing/takeovers/BoardTakeover.tsx';
import {
  sponsorTurn,
  takeoverPresetFor,
  takeoverTimelineFor,
} from '../../overlays/timing/takeovers/takeoverPresets.ts';
import { useQuietAfter } from '../../overlays/timing/takeovers/useQuietAfter.ts';
import { useTakeoverStateCue } from '../../overlays/timing/takeovers/useTakeoverCues.ts';
import { useTakeoverScheduler } from '../../overlays/timing/takeovers/useTakeoverScheduler.ts';
import { type TowerField, useTowerField } from '../../overlays/timing/tower/useTowerField.ts';

interface Props {
  onAiring: (partnerIds: readonly string[]) => void;
}

/**
 * For boards that are not pylons: there is no wipe to wait for and no cue from the race, so only
 * the flag holds takeovers back. A flag that is not known yet doesn't count as one.
 */
export function AnyBoardAirings({ onAiring }: Props) {
  const flag = useTopic('liveData', (live) => live.flag);
  const quietUntilMs = useQuietAfter(flag, (now) => now !== undefined && now !== 'none');
  useBoardAirings({ suppressed: false, quietUntilMs, cue: null }, onAiring);
  return null;
}

/** Towers of speedways also show partners after the moments of the race. */
export function PylonAirings({ onAiring }: Props) {
  // Without a session nothing is mounted, so the hooks in `Pylon` can rely on having one.
  const view = useTowerField();
  return view.session && <Pylon view={view} session={view.session} onAiring={onAiring} />;
}

/**
 * Runs the tower's own hooks without drawing it, to reach the same wipes, cues and quiet times.
 * Their order matters: the head feeds the wipe, and the wipe with its cue feeds the takeover cue.
 */
function Pylon({ view, session, onAiring }: Props & { view: TowerField; session: SessionPayload }) {
  const settings = useSceneValue(({ ovalPylon }) => ovalPylon);
  // Compared by content, so a new object with equal settings causes no render.
  const section = useSceneValue(unattendedTakeover, equal);
  const head = usePylonHead(view, session, settings, false);
  const { wipe, cue } = usePylonWipe(view, session, head, settings, false);
  const { flag, field } = view;
  const { resultsPane } = settings;
  const raceLatched = isRaceLatched(session, field, resultsPane.rows);
  const results = usePylonResultsPane({ settings: resultsPane, session, flag, ready: true, raceLatched });
  const quiet = results?.kind === 'stage';
  // Unlike in `AnyBoardAirings`, what counts here is the flag that was shown before, not the one
  // shown now.
  const afterFlagMs = useQuietAfter(flag, (_, before) => before !== 'none');
  // While stage results stand, the quiet time has no practical end; after them the one set by the
  // flag applies again.
  const quietUntilMs = quiet ? Number.MAX_SAFE_INTEGER : afterFlagMs;
  const stateCue = useTakeoverStateCue(wipe, { section, flag, cue, quiet, hidden: false });
  useBoardAirings({ suppressed: wipe !== null, quietUntilMs, cue: stateCue }, onAiring);
  return null;
}

interface Board {
  suppressed: boolean;
  quietUntilMs: number;
  cue: TakeoverCue | null;
}

/**
 * Both kinds of board end here: the scheduler decides when a takeover plays, and each new play is
 * reported once with the partners it shows.
 */
function useBoardAirings({ suppressed, quietUntilMs, cue }: Board, onAiring: Props['onAiring']): void {
  const section = useSceneValue(unattendedTakeover, equal);
  const partners = useSceneValue((config) => config.partners);
  const cuedId = cue?.presetId ?? null;
  // An empty rotation disables the scheduler even if the section is enabled. Without a cue,
  // `stateFire` is 0.
  const play = useTakeoverScheduler({
    ...{
      enabled: section.enabled && takeoverRotation(section).length > 0,
      intervalSec: section.intervalSec,
      suppressed,
      quietUntilMs,
    },
    ...{ fire: section.fire, stateFire: cue?.nonce ?? 0, held: section.held },
    // Picks the preset as `onPlay` does, so the play that is timed is also the one that is
    // counted.
    timelineFor: (source, plays) => takeoverTimelineFor(takeoverPresetFor(section, source, plays, cuedId)),
  });
  // Reads section, partners and cue as they are when a play starts. As dependencies of the effect
  // below they would report a running play again after every edit.
  const onPlay = useEffectEvent(() => {
    const preset = takeoverPresetFor(section, play.source, play.ticks, cuedId);
    if (preset)
      onAiring(
        sponsorsOfPlay(preset, partners, sponsorTurn(section, play)).map(({ partnerId }) => partnerId),
      );
  });
  useEffect(() => {
    // An id of 0 is no play, so mounting alone reports nothing.
    if (play.playId > 0) onPlay();
  }, [play.playId]);
}
