// What asks for a takeover at once: a wipe of the race that has just ended, and rehearsals in previews.
import { useEffect, useState } from 'react';
import { isCautionFlag, type SimFlag } from '#common/domain/enums.ts';
import { type BoardTakeover, stateFollowPreset } from '#common/domain/scene/partners/boardTakeover.ts';
import type { RaceState } from '#common/domain/scene/raceStates.ts';
import { isPreviewPage } from '../../../core/page/pageKind.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import type { WipeCue, WipeState } from '../pylon/wipes/flagSequence.ts';
import { takeoverStateKeys, type WipeKind, wipeOfState } from '../pylon/wipes/wipeKinds.ts';
import type { TakeoverCue } from './BoardTakeover.tsx';

interface Race {
  readonly section: BoardTakeover;
  readonly flag: SimFlag;
  readonly cue: WipeCue | null;
  /** Viewers are to look at the race now. */
  readonly quiet: boolean;
  /** Another overlay has the whole screen. */
  readonly hidden: boolean;
}

/** Asks for the sponsor of a moment of the race when its wipe has run to its end. */
export function useTakeoverStateCue(wipe: WipeState | null, race: Race): TakeoverCue | null {
  const [seen, setSeen] = useState<{ wipe: WipeState | null; cue: TakeoverCue | null }>({ wipe, cue: null });
  if (wipe === seen.wipe) return seen.cue;
  const presetId = wipe === null ? presetAfter(seen.wipe, race) : null;
  const cue = presetId === null ? seen.cue : { nonce: (seen.cue?.nonce ?? 0) + 1, presetId };
  setSeen({ wipe, cue });
  return cue;
}

export function presetAfter(wipe: WipeState | null, { section, ...race }: Race): string | null {
  // Nobody presents a red flag.
  if (wipe?.phase !== 'exit' || wipe.cut || wipe.red) return null;
  const state = takeoverStateKeys[wipe.kind];
  const mayPlay =
    wipe.rehearsal || (!race.quiet && !race.hidden && takeoverStateMatches(state, race.flag, race.cue));
  return mayPlay ? stateFollowPreset(section, state) : null;
}

/** Whether the race is still where its wipe said. */
export function takeoverStateMatches(state: RaceState, flag: SimFlag, cue: WipeCue | null): boolean {
  if (state === 'caution') return isCautionFlag(flag);
  if (state === 'green') return flag === 'green';
  return state === 'checkered' || (cue !== null && takeoverStateKeys[cue.kind] === state);
}

/** A slow machine takes so long to open a preview. */
const OPENING_MS = 20_000;

/**
 * What the operator rehearses; null without it, and always on air. What stood there when the page opened is known from
 * the first moment on and so asks for nothing, but for what has just been asked: the preview was opened to see it.
 */
function useRehearsal(): BoardTakeover['previewFire'] {
  const fire = useSceneValue((config) => config.boardTakeover.previewFire);
  const [isOpening, setOpening] = useState(() => fire !== null && Date.now() - fire.nonce < OPENING_MS);
  useEffect(() => setOpening(false), []);
  return isPreviewPage() && !isOpening ? fire : null;
}

/** The wipe that the operator rehearses. */
export function useRehearsalStateCue(): { kind: WipeKind; nonce: number } | null {
  const fire = useRehearsal();
  if (fire?.kind !== 'state') return null;
  return { kind: wipeOfState(fire.state), nonce: fire.nonce };
}

/** The live cue and rehearsals of presets as one. */
export function useMergedTakeoverCue(live: TakeoverCue | null): TakeoverCue | null {
  const fire = useRehearsal();
  const rehearsal = fire?.kind === 'preset' ? fire : null;
  const [seen, setSeen] = useState<{ live?: number; rehearsal?: number; cue: TakeoverCue | null }>(() => ({
    ...(live && { live: live.nonce }),
    ...(rehearsal && { rehearsal: rehearsal.nonce }),
    cue: null,
  }));
  const isNewLive = live !== null && live.nonce !== seen.live;
  const isNewRehearsal = rehearsal !== null && rehearsal.nonce !== seen.rehearsal;
  if (!isNewLive && !isNewRehearsal) return seen.cue;
  const { presetId } = isNewRehearsal ? rehearsal : (live as TakeoverCue);
  const cue = { nonce: (seen.cue?.nonce ?? 0) + 1, presetId };
  setSeen({
    ...seen,
    ...(isNewLive && { live: live.nonce }),
    ...(isNewRehearsal && { rehearsal: rehearsal.nonce }),
    cue,
  });
  return cue;
}
