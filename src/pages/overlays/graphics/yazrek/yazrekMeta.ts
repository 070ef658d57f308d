// What the scoring service says of the season beside its standings.
import { type Fields, isRecord } from '#common/lib/isRecord.ts';
import type { YazrekProvenance } from '../../../logic/race/yazrekFreshness.ts';

export interface SeasonProvenance extends YazrekProvenance {
  roundsTotal: number;
  /** Of a win; 0 when not known. */
  maxRoundPoints: number;
}

export interface NextRound {
  /** 0 when the service gives none. */
  round: number;
  /**
   * Null, unlike the 0 of `round`, when the service sends no usable number.
   */
  playoffRound: number | null;
  hasArt: boolean;
  name: string;
  track: string;
  date: string;
  raceLength: string;
  sponsor: string;
  broadcastText: string;
  broadcastDate: string;
}

export interface YazrekMeta {
  seasonName: string;
  provenance: SeasonProvenance | null;
  nextRound: NextRound | null;
}

/**
 * Takes the record as unchecked data: anything that isn't a record gives null, and each part is
 * checked by itself, so a broken `nextRound` doesn't cost the provenance.
 */
export function readYazrekMeta(value: unknown): YazrekMeta | null {
  if (!isRecord(value)) return null;
  const { provenance, nextRound } = value;
  return {
    seasonName: text(value.seasonName),
    provenance: isRecord(provenance) ? readProvenance(provenance) : null,
    nextRound: isRecord(nextRound) ? readNextRound(nextRound) : null,
  };
}

/**
 * Counts fall back to 0, but the facts about the last scored round stay null, so that "unknown"
 * can't pass for round 0 or time 0. `roundsBehind` is taken as sent, not worked out from the other
 * two counts.
 */
function readProvenance(fields: Fields): SeasonProvenance {
  return {
    roundsTotal: number(fields.roundsTotal) ?? 0,
    roundsRun: number(fields.roundsRun) ?? 0,
    roundsScored: number(fields.roundsScored) ?? 0,
    roundsBehind: number(fields.roundsBehind) ?? 0,
    lastScoredRound: number(fields.lastScoredRound),
    lastScoredLabel: text(fields.lastScoredLabel) || null,
    lastScoredAtMs: number(fields.lastScoredAtMs),
    maxRoundPoints: number(fields.maxRoundPoints) ?? 0,
  };
}

function readNextRound(fields: Fields): NextRound {
  return {
    round: number(fields.round) ?? 0,
    playoffRound: number(fields.playoffRound),
    hasArt: fields.hasArt === true,
    name: text(fields.name),
    track: text(fields.track),
    date: text(fields.date),
    raceLength: text(fields.raceLength),
    sponsor: text(fields.sponsor),
    broadcastText: text(fields.broadcastText),
    broadcastDate: text(fields.broadcastDate),
  };
}

/**
 * Whitespace alone becomes "", which is why `lastScoredLabel` can turn it into null with `||`.
 */
const text = (value: unknown) => (typeof value === 'string' ? value.trim() : '');
/**
 * Numeric strings, NaN and Infinity give null. A real 0 is kept, as the callers use `??` and not
 * `||`.
 */
const number = (value: unknown) => (typeof value === 'number' && Number.isFinite(value) ? value : null);
