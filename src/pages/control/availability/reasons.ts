// Why a graphic that is switched on shows nothing, in codes, and the words for each.
import type { Translate } from '#common/lib/translateType.ts';
import sharedTexts from '../../core/texts/air/texts.en.json' with { type: 'json' };
import { addTexts } from '../../core/texts/translate.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(sharedTexts);
addTexts(texts);

/** What kind of thing is missing; "control.air.chip.<kind>" says it in two words. */
export type BlockKind = 'off' | 'setup' | 'theme' | 'data' | 'later';

const kinds = {
  popupOff: 'off',
  stingsOff: 'off',
  flagStingsOff: 'off',
  sponsorsOff: 'off',
  engineOff: 'off',
  noSponsors: 'setup',
  noAdverts: 'setup',
  noSchedule: 'setup',
  noCrew: 'setup',
  noBoothCams: 'setup',
  noDriverCams: 'setup',
  driverCamsAway: 'setup',
  noSignIn: 'setup',
  noAccounts: 'setup',
  noStages: 'setup',
  noCut: 'setup',
  allThrough: 'setup',
  noCup: 'setup',
  noWatchList: 'setup',
  noChartCars: 'setup',
  picksAway: 'setup',
  noFuelSheet: 'setup',
  zebOnly: 'theme',
  norvaneOnly: 'theme',
  noSim: 'data',
  noCars: 'data',
  noGrid: 'data',
  noTimes: 'data',
  noCareer: 'data',
  noSeries: 'data',
  noPastRaces: 'data',
  noTrackProfile: 'data',
  noChampionship: 'data',
  noPlayoff: 'data',
  playoffOver: 'data',
  noPoints: 'data',
  noYazrek: 'data',
  noNextRound: 'data',
  yazrekBehind: 'data',
  partialTally: 'data',
  partialCautions: 'setup',
  notTold: 'data',
  noFocus: 'later',
  raceOnly: 'later',
  qualifyingOnly: 'later',
  startOver: 'later',
  superspeedwayOnly: 'later',
  afterFinish: 'later',
  afterRaceChart: 'later',
  ofBefore: 'later',
  onlyCalled: 'later',
  byHandOnly: 'later',
  cautionHidden: 'later',
} as const satisfies Record<string, BlockKind>;
export type BlockCode = keyof typeof kinds;

/** The graphic would draw nothing, or a setting keeps it off: calling it up is pointless until something changes. */
export interface BlockReason {
  readonly reason: BlockCode;
  readonly kind: BlockKind;
  /** The text that names the setting, for "popupOff". */
  readonly switchKey?: string;
}

/** The graphic has been called up and waits for its moment in the race. */
export interface HeldReason {
  readonly reason:
    | 'gridRaceStarted'
    | 'gridNotReady'
    | 'gridNotFired'
    | 'infoNotFired'
    | 'noFight'
    | 'notOneToGreen'
    | 'flagIdle'
    | 'chosenMoments'
    /** It leaves by itself a while after each cut. */
    | 'nextDriver';
}

export function blockedBy(reason: BlockCode, switchKey?: string): BlockReason {
  return { reason, kind: kinds[reason], ...(switchKey && { switchKey }) };
}

/** The texts that say what is so and what to do. `{switch}` in them stands for the words of `switchKey`. */
export function reasonTexts({ reason }: Pick<BlockReason, 'reason'>): { reason: string; fix: string } {
  return { reason: `control.air.reason.${reason}`, fix: `control.air.fix.${reason}` };
}

/** The same, translated. */
export function explainBlock(t: Translate, block: BlockReason): { reason: string; fix: string } {
  const keys = reasonTexts(block);
  const vars = { switch: block.switchKey ? t(block.switchKey) : '' };
  return { reason: t(keys.reason, vars), fix: t(keys.fix, vars) };
}

/** The text that says what the graphic waits for; "noFight" needs `sec`, the gap from which there is a fight. */
export function heldReasonKey({ reason }: HeldReason): string {
  return `control.air.held.${reason}`;
}
