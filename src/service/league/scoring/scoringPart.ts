// A league's roster, calendar and standings as an outside scoring service keeps them.
import type { ScoringBridge } from '#common/domain/bridge/scoring.ts';
import type { AppRuntime } from '../../runtime/contracts.ts';
import type { RoomDeps } from '../../shell/room.ts';
import type { LeaguePart } from '../leaguePart.ts';
import type { ScoredDriver } from './mapRoster.ts';
import { mockCredentials, mockScenarioOf, mockYazrekFetch } from './mockScoring.ts';
import { showScoredSchedule } from './scoredSchedule.ts';
import { createScoringLink } from './scoringLink.ts';

/**
 * One shared map, so readers get the same object each time while there is no roster.
 */
const nobody: ReadonlyMap<number, ScoredDriver> = new Map();
/** As many as the simulated race shows well. */
const IMPERSONATED = 24;

export function scoringPart(deps: RoomDeps): LeaguePart {
  const { env, folders, links, log } = deps;
  const { key, organization, series, url, season } = env.yazrek;
  // Credentials from the environment become `fixed`, which turns the link on without the settings.
  // A mock scenario replaces them below, since its spread comes last.
  const developers = key ? { apiKey: key, organizationId: organization, seriesId: series } : null;
  const scenario = mockScenarioOf(season);
  let runtime: AppRuntime | null = null;

  const link = createScoringLink({
    ...deps,
    keyFile: folders.yazrekKey,
    baseUrl: url,
    fixed: developers,
    ...(scenario && {
      fixed: mockCredentials,
      baseUrl: 'https://scoring.invalid',
      request: mockYazrekFetch(scenario),
    }),
    // Does nothing before `start` has handed over the runtime. With a poller that has no calendar
    // yet the shown rounds are left alone; without a poller, null is passed on.
    changed() {
      // A machine that shows another one's race shows its calendar too.
      if (!runtime || runtime.forwardDirector) return;
      const poller = link.poller();
      const schedule = poller?.layer().schedule ?? null;
      // Until the first answer the last run's rounds stay.
      if (schedule || !poller) showScoredSchedule(runtime, schedule, log);
      runtime.refreshChampionship();
    },
  });
  // Asks the link each time, as a rebuild puts another poller in place. Undefined while the link
  // is off.
  const layer = () => link.poller()?.layer();
  const championship = () => layer()?.championship ?? null;
  links.scoring = {
    championship,
    schedule: () => layer()?.schedule?.rounds ?? null,
    roster: () => layer()?.roster ?? nobody,
  };

  return {
    services: {
      start(started) {
        // Set before the link starts, because `changed` needs it.
        runtime = started;
        void link.start();
      },
      stop: link.stop,
      scoring: {
        championship,
        // Being switched on isn't enough: a table or at least one driver must have arrived.
        isActive: () => championship() !== null || (layer()?.roster.size ?? 0) > 0,
        meta: () => link.poller()?.meta() ?? null,
        mockIdentities() {
          // Names are given only for a key from the environment and without a mock scenario;
          // otherwise the list is empty.
          const entries = developers && !scenario ? (championship()?.config.entries ?? []) : [];
          const placeOf = ({ declaredPosition = Number.POSITIVE_INFINITY }) => declaredPosition;
          // Entries without a position go last. Two of them give Infinity minus Infinity, which is
          // NaN, and `|| 0` makes that a tie. Cutting after the sort keeps the best placed ones.
          return entries
            .toSorted((a, b) => placeOf(a) - placeOf(b) || 0)
            .slice(0, IMPERSONATED)
            .map(({ custId, displayName }) => ({ custId, displayName }));
        },
      },
    },
    pictures: {
      // Each variant stands in for the other when only one exists. A round that is no number finds
      // no events and gives null.
      eventArt(round, isDark) {
        const { light, dark } = link.poller()?.eventArt(Number(round)) ?? {};
        return (isDark ? (dark ?? light) : (light ?? dark)) ?? null;
      },
    },
    register: (bridge) => bridge.register<ScoringBridge>(link.handlers),
  };
}
