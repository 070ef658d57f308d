// What previews make of the race that runs: its situation, its moment, and the operator's tables in it.
import type { CustomDataCollection } from '#common/document/data/types.ts';
import { isDemoStandings } from '../../../core/live/demoField.ts';
import { sampleFill } from '../../../overlays/custom/engine/samples/sampleFill.ts';
import { type Race, withSession } from './field.ts';
import type { GraphicPurpose } from './graphicPurpose.ts';
import { raceForPurpose } from './purposeRace.ts';
import { raceAtMoment } from './raceMoments.ts';
import { namesIn, withSampleTables } from './sampleTables.ts';
import { findSituation, type RaceSituation } from './situations.ts';
import { amongRivals, underWay } from './underWay.ts';

export interface Staging {
  /** Of the table of race situations. */
  readonly scenario: string;
  /** How far it has moved on. */
  readonly step?: number;
  /** In the scripted race; null while none runs. */
  readonly clockMs: number | null;
  readonly purpose: RacePurpose;
}

/**
 * That of the graphic, as long as nobody chooses a situation; null: the race stays in its moment. "inPicture": with the
 * car that viewers have, also when it leads; "onAir": all is as viewers have it.
 */
export type RacePurpose = GraphicPurpose | 'any' | 'inPicture' | 'onAir' | null;

export interface OwnTables {
  /** As they are edited; null while they aren't known. */
  readonly tables: readonly CustomDataCollection[] | null;
  readonly revision: number;
  /** The driver who takes the followed car of an invented race. */
  readonly previewAs: number | null;
}

/** `drivers`: how many cars have got a driver of the tables. */
export function stageRace(
  now: Race,
  { scenario, step = 0, clockMs, purpose }: Staging,
  { tables, revision, previewAs }: OwnTables,
): { readonly race: Race; readonly drivers: number } {
  const isMadeUp = isDemoStandings(now.standings?.cars ?? []);
  // An advert that is on air plays there alone.
  const quiet = withSession(now, { activeBumper: null });
  // What viewers would see has no places yet before somebody has set a time.
  const isAsItIs = purpose === 'onAir' && scenario === 'normal' && clockMs === null && !isMadeUp;
  const base = isAsItIs ? quiet : underWay(quiet);
  const usual = scenario === 'normal' ? atItsMoment(base, purpose) : base;
  const shown = isAsItIs
    ? base
    : clockMs === null
      ? inSituation(usual, findSituation(scenario), step)
      : sampleFill(raceAtMoment(base, clockMs));
  if (!tables) return { race: shown, drivers: 0 };
  return withSampleTables(shown, { tables, revision, isMadeUp, previewAs, names: namesIn(base) });
}

function atItsMoment(race: Race, purpose: RacePurpose): Race {
  if (purpose === null || purpose === 'onAir' || purpose === 'inPicture') return race;
  const usual = amongRivals(race);
  // A clock that runs shows more than one that stands.
  const runs = (race.session?.sessionTimeRemainingSec ?? 0) > 0;
  if (purpose === 'any' || (runs && (purpose === 'clock' || purpose === 'countdown'))) return usual;
  return raceForPurpose(usual, purpose);
}

/** Samples fill what the race doesn't tell, but for the situation in which that is what it's about. */
function inSituation(race: Race, { apply, lacksData }: RaceSituation, step: number): Race {
  return lacksData ? apply(sampleFill(race), step) : sampleFill(apply(race, step));
}
