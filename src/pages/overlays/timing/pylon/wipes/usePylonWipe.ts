/*
 * Gathers what the flag sequence needs from the field, the session, the tower's head and the
 * settings, and hands back the wipe with its cue and videos. The videos come first, since their
 * lengths decide how long a wipe stands. The cue is read from the same head that the tower shows,
 * and goes both into the sequence and out to the caller.
 */
import type { SessionPayload } from '#common/domain/live/payloads.ts';
import type { OvalPylon } from '#common/domain/scene/ovalPylon/section.ts';
import { stateWipeOn } from '#common/domain/scene/ovalPylon/stateWipes.ts';
import { useRehearsalStateCue } from '../../takeovers/useTakeoverCues.ts';
import type { TowerField } from '../../tower/useTowerField.ts';
import type { PylonHead } from '../head/usePylonHead.ts';
import type { WipeCue, WipeState } from './flagSequence.ts';
import { pylonStateCue } from './pylonStateCue.ts';
import { usePylonFlagSequence } from './usePylonFlagSequence.ts';
import { type PylonStateWipeVideos, usePylonStateWipeVideos } from './usePylonStateWipeVideos.ts';
import { takeoverStateKeys, type WipeKind, wipeKinds } from './wipeKinds.ts';

export interface PylonWipe {
  wipe: WipeState | null;
  cue: WipeCue | null;
  videos: PylonStateWipeVideos['videos'];
  onFail: (url: string) => void;
}

/** The moment of the race that covers the rows now. */
export function usePylonWipe(
  { flag, isNonRace }: TowerField,
  session: SessionPayload,
  { model }: PylonHead,
  settings: OvalPylon,
  reduced: boolean,
): PylonWipe {
  const { videos, dwellMs, onFail } = usePylonStateWipeVideos(settings);
  const { header, leaderLap, boundaries } = model;
  const { racePhase } = session;
  // Outside races the cue is null, so only flags, calls by hand and rehearsals can play.
  const cue = pylonStateCue({ header, flag, racePhase, leaderLap, stageEnds: boundaries }, !isNonRace);
  // Settings know the kinds by other names: the length under "caution" arrives here as that of
  // "yellow".
  const wipe = usePylonFlagSequence({
    flag,
    enabled: settings.cautionTakeover,
    reduced,
    speed: settings.flagAnimationSec,
    holdSec: settings.flagHoldSec,
    variant: settings.takeoverStyle,
    kinds: ofWipes((kind) => stateWipeOn(settings, takeoverStateKeys[kind])),
    dwellMs: ofWipes((kind) => dwellMs[takeoverStateKeys[kind]]),
    cue,
    rehearse: useRehearsalStateCue(),
    nonRace: isNonRace,
  });
  return { wipe, cue, videos, onFail };
}

/**
 * The cast holds because wipeKinds lists the very keys of WipeKind.
 */
function ofWipes<V>(read: (kind: WipeKind) => V): Record<WipeKind, V> {
  return Object.fromEntries(wipeKinds.map((kind) => [kind, read(kind)])) as Record<WipeKind, V>;
}
