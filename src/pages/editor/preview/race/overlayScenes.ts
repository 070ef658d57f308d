// Some overlays show what the operator has entered. Until he has, their pictures show samples; they are stored nowhere.

import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { isFuelSheetUsable, normaliseNorvanePitStrategy } from '#common/domain/scene/norvane/pitStrategy.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { themeSponsorImages } from '#common/domain/themes/lookup.ts';
import { crewCamsOf } from '../../../core/cameras/crewCams.ts';
import { chartCars } from '../../../logic/chart/positionSeries.ts';
import { sampleLogoBadge } from '../../../overlays/custom/engine/samples/sampleLogoBadge.ts';
import type { Race } from './field.ts';
import { samplePeople } from './sampleNames.ts';

/**
 * Returns just the top-level parts of the config that it replaces. They are laid over the config
 * without a deep merge, so each part must be complete, which is why the fills spread the old one
 * first.
 */
type Fill = (config: SceneConfig, race: Race, themeId: string) => Partial<SceneConfig>;

const CHARTED = 4;

const fills: { readonly [K in OverlayKey]?: Fill } = {
  'position-chart': ({ positionChart }, race) => {
    // Not by place: with other drivers after each pass the chart would come anew.
    const cars = (race.standings?.cars ?? []).toSorted((a, b) => a.carIdx - b.carIdx);
    // The official chart comes after the race.
    const mode = positionChart.mode === 'official' ? 'compare' : positionChart.mode;
    // In single mode the operator's list stays even if it matches nobody. In the other modes a
    // list without a car of this field counts as empty.
    const hasDrivers = mode === 'single' || chartCars(positionChart.drivers, cars).length > 0;
    // The sample takes the lowest car indexes: of 9, 2, 5, 7 and 4 it charts 2, 4, 5 and 7.
    const drivers = hasDrivers ? positionChart.drivers : cars.slice(0, CHARTED).map((car) => car.carNumber);
    return { positionChart: { ...positionChart, mode, drivers, holdSec: 0 } };
  },
  'league-schedule': ({ leagueSchedule }, { session }) =>
    leagueSchedule.rounds.length === 0 && session?.sceneConfig
      ? { leagueSchedule: { ...leagueSchedule, rounds: session.sceneConfig.leagueSchedule.rounds } }
      : {},
  sponsors: ({ sponsors }, _, themeId) => {
    // Images of the theme count as well. An operator without images of his own then keeps his
    // empty list, and no sample badges are mixed in.
    const hasOwn = sponsors.images.length + themeSponsorImages(themeId).length > 0;
    const images = hasOwn ? sponsors.images : ['Kestrel Tyres', 'Valbrune'].map(sampleLogoBadge);
    return { sponsors: { ...sponsors, enabled: true, images } };
  },
  'booth-cams': ({ boothCams, broadcastTeam }) => {
    const seen = { ...boothCams, collapseOffline: false };
    // One camera found is enough to keep the operator's team. Otherwise the team is replaced, and
    // the chosen ids go with it, since they were picked from his own members.
    if (crewCamsOf(broadcastTeam.members, boothCams.memberIds).length > 0) return { boothCams: seen };
    return {
      boothCams: { ...seen, memberIds: [] },
      broadcastTeam: { ...broadcastTeam, members: sampleBooth },
    };
  },
  'norvane-pit-strategy': ({ norvanePitStrategy }) =>
    isFuelSheetUsable(norvanePitStrategy) ? {} : { norvanePitStrategy: sampleFuelSheet },
};

/** Cameras that aren't plugged in anywhere: there is a place for each, and nothing is fetched. */
const sampleBooth: SceneConfig['broadcastTeam']['members'] = samplePeople.slice(0, 2).map((name, index) => ({
  ...{ name, role: ['Commentary', 'Analyst'][index] ?? '' },
  cam: { streamId: '', source: 'local', local: { deviceId: 'sample', label: '' } },
}));

/**
 * The figures agree with each other: 40 laps at 2.8 litres burn 112, and 60 at the start plus 54
 * from the stops make 114. Both strategies take on 54 litres at 2.5 a second, so 54 last 21.6
 * seconds and 27 last 10.8. Change one number and the others have to follow.
 */
const sampleFuelSheet = normaliseNorvanePitStrategy({
  ...{
    laps: 40,
    tankL: 60,
    startFuelL: 60,
    burnMinL: 2.6,
    burnMaxL: 2.8,
    pitDeltaMinSec: 24,
    pitDeltaMaxSec: 27,
  },
  strategies: [
    { name: 'One stop', stops: [{ lap: 20, litres: 54, sec: 21.6 }] },
    {
      name: 'Two stops',
      stops: [
        { lap: 13, litres: 27, sec: 10.8 },
        { lap: 27, litres: 27, sec: 10.8 },
      ],
    },
  ],
});

/** Whether the overlay's picture needs more than a race. */
export function hasSceneSamples(key: OverlayKey): boolean {
  // Goes by whether there is a fill, not by what it returns: an overlay whose fill answers with an
  // empty object still counts.
  return fills[key] !== undefined;
}

/**
 * Takes the key and then the arguments of a fill. Without a fill the result is a shallow copy of
 * the config, so it is a new object with each call.
 */
export function sceneForOverlay(key: OverlayKey, ...around: Parameters<Fill>): SceneConfig {
  return { ...around[0], ...fills[key]?.(...around) };
}
