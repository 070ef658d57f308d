// Where the operator puts right what keeps a graphic from showing.
import type { ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import type { BlockCode } from '../availability/reasons.ts';

export type FixTarget =
  /** The overlay's own settings. */
  | { readonly kind: 'cog' }
  /** A page of the control window, with its section. */
  | { readonly kind: 'section'; readonly page: string; readonly section?: string }
  /** One switch is all that it takes. */
  | { readonly kind: 'switch'; readonly patch: ScenePatch }
  /** The operator shows it himself. */
  | { readonly kind: 'call' };

const cog: FixTarget = { kind: 'cog' };
const on = (patch: ScenePatch): FixTarget => ({ kind: 'switch', patch });
const settings = (section: string): FixTarget => ({ kind: 'section', page: 'settings', section });

/** Reasons without a target pass with the race. */
export const fixTargets: { readonly [C in BlockCode]?: FixTarget } = {
  popupOff: cog,
  stingsOff: on({ stings: { enabled: true } }),
  flagStingsOff: on({ popups: { flagStings: true }, flagStings: { enabled: true } }),
  sponsorsOff: on({ sponsors: { enabled: true } }),
  noSponsors: cog,
  noAdverts: cog,
  engineOff: cog,
  noCrew: cog,
  noBoothCams: cog,
  noDriverCams: settings('rig-cameras'),
  driverCamsAway: settings('rig-cameras'),
  noSignIn: settings('account'),
  noStages: cog,
  noWatchList: cog,
  noChartCars: cog,
  picksAway: cog,
  noCup: cog,
  noSchedule: settings('league-schedule'),
  noChampionship: settings('league-championship'),
  noCut: settings('league-championship'),
  allThrough: settings('league-championship'),
  noYazrek: settings('league-yazrek'),
  noNextRound: settings('league-yazrek'),
  yazrekBehind: settings('league-yazrek'),
  zebOnly: settings('themes'),
  norvaneOnly: settings('themes'),
  noPastRaces: { kind: 'section', page: 'norvane-studio', section: 'lastHere' },
  noFuelSheet: { kind: 'section', page: 'norvane-studio', section: 'pitStrategy' },
  afterFinish: cog,
  superspeedwayOnly: cog,
  byHandOnly: cog,
  onlyCalled: { kind: 'call' },
};
