/*
 * Tells which list of labels names the values of a bound field. The table is keyed by scope and
 * field joined with a dot, so a field name counts only together with its scope, and several fields
 * may share one kind.
 */
import type { DataBinding } from '#common/domain/data/binding.ts';
import type { EnumKind } from '#common/domain/data/enumLabels.ts';

/** Whose words name the values of a field; by scope and field. */
const kinds: Readonly<Record<string, EnumKind>> = {
  'session.flag': 'flag',
  'session.bannerFlag': 'flag',
  'car.carFlag': 'carFlag',
  'session.racePhase': 'racePhase',
  'session.sessionKind': 'sessionKind',
  'session.startLight': 'startLight',
  'car.trackLoc': 'trackLoc',
  'director.replayState': 'replayState',
  'session.countdownBinding': 'countdownBinding',
  'championship.cutStatus': 'cutStatus',
  'championship.championshipPhase': 'championshipPhase',
  'championship.championshipSourceStatus': 'sheetStatus',
  'item.kind': 'incidentKind',
  'session.skies': 'skies',
  'session.paceMode': 'paceMode',
  'session.latestPenaltyType': 'penaltyType',
  'car.activePenaltyType': 'penaltyType',
  'session.latestCueKind': 'raceCue',
  'session.pitLane': 'pitLane',
  'car.qualLapPhase': 'lapPhase',
  'car.qualResultKind': 'qualResult',
  'car.battleRole': 'battleRole',
  'car.finishStatus': 'finishStatus',
  'session.pitCycleState': 'pitCycle',
};

/**
 * 'session' and 'flag' make 'session.flag', which gives 'flag'; 'car' and 'flag' make 'car.flag',
 * which has no entry and gives undefined. The caller then has to choose the words.
 */
export function enumKindOf({ scope, field }: Pick<DataBinding, 'scope' | 'field'>): EnumKind | undefined {
  const name = `${scope}.${field}`;
  return Object.hasOwn(kinds, name) ? kinds[name] : undefined;
}
