// The round that the operator has begun to enter.
import equal from 'fast-deep-equal';
import type { EditedChampionship, PendingCapture } from '#common/domain/bridge/championships.ts';
import type { StoredChampionship } from '#common/domain/settings.ts';
import { standingsWithQualifiers } from '#common/league/points/standings.ts';
import type { ChampionshipRound } from '#common/league/points/types.ts';
import { draftOf, useStoredDraft } from '../../core/storage/useStoredDraft.ts';
import { restageRound, type StagedRound, stageRound } from './rounds.ts';

export interface StagedWork {
  readonly round: StagedRound;
  /** The finish that waits: it goes once it is counted, not with a round that was given up. */
  readonly isCapture: boolean;
  /** Nobody has said yet who finished where. */
  readonly isListOnly?: boolean;
  /** The operator has changed who finished where. */
  readonly isTouched?: boolean;
  /** The counted round that is being corrected or whose race was run again, as it was then. */
  readonly base?: ChampionshipRound;
}

/** It is still there when he comes back from another page, another championship or another league. */
export function useStagedWork(championshipId: string | undefined) {
  return useStoredDraft<StagedWork | null>(nameOf(championshipId), null);
}

export const isBegun = (championshipId: string) => draftOf(nameOf(championshipId), null) !== null;

/** Somebody has counted or corrected the same round since: what is typed would replace that. */
export const isOvertaken = ({ base }: StagedWork, counted: ChampionshipRound | undefined) =>
  counted !== undefined && !equal(asStored(counted), asStored(base));

/** The result of an earlier race, which nobody has changed: it may have been dismissed since. */
export const isOtherResult = (
  { isCapture, isTouched, round }: StagedWork,
  { roundId }: Pick<PendingCapture, 'roundId'>,
) => isCapture && !isTouched && round.roundId !== roundId;

/** Without the fields that no file keeps. */
const asStored = (round: ChampionshipRound | undefined): unknown =>
  round && JSON.parse(JSON.stringify(round));

const nameOf = (championshipId = '') => `championship.staged.${championshipId}`;

/** The result of the race that has ended meanwhile, in the round that the operator has begun. */
export function withResult(
  work: StagedWork,
  shown: EditedChampionship,
  all: Readonly<Record<string, StoredChampionship>>,
  capture: PendingCapture,
): StagedWork {
  const { label, seasonRound, playoffStage, multiplier } = work.round;
  const next = stageWork(shown, all, capture, label, capture.rows);
  if (next.base) return next;
  return { ...next, round: { ...next.round, seasonRound, playoffStage, multiplier } };
}

/** `rows`: who finished where, from a file or from the race itself. */
export function stageWork(
  shown: EditedChampionship,
  all: Readonly<Record<string, StoredChampionship>>,
  capture: PendingCapture | null,
  label: string,
  rows?: StagedRound['rows'],
): StagedWork {
  // Who qualified elsewhere is no entry here before his first race.
  const qualified = shown.config.qualifiesFrom?.length
    ? standingsWithQualifiers(shown, all, null, new Map()).drivers
    : undefined;
  const isCapture = rows !== undefined && rows === capture?.rows;
  const round = stageRound(shown, label, rows, qualified, isCapture);
  const { roundId = round.roundId } = (isCapture && capture) || {};
  const base = shown.rounds.find((one) => one.roundId === roundId);
  return {
    // A race that was run again takes the place of its first result.
    round: { ...round, ...(base && restageRound(shown, base)), roundId, rows: round.rows },
    isCapture,
    isListOnly: rows === undefined,
    ...(base && { base }),
  };
}
