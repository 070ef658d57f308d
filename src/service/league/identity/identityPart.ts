// Who is who on air: from the operator, the league, the rosters and the simulator, in this order.
import type { RosterBridge } from '#common/domain/bridge/roster.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { read } from '#common/domain/scene/section.ts';
import type { RosterRow } from '#common/league/roster/parseRosterCsv.ts';
import type { Log } from '../../lib/log.ts';
import type { AppRuntime } from '../../runtime/contracts.ts';
import { classLook } from '../../settings/classFields.ts';
import type { RoomDeps } from '../../shell/room.ts';
import type { Rosters } from '../contracts.ts';
import type { LeaguePart } from '../leaguePart.ts';
import { applyClassOverrides, applyResultClasses } from './applyClassOverrides.ts';
import { carNumberSources } from './carNumberSources.ts';
import { createNameCleaner } from './cleanNames.ts';
import { applyChampionshipEntries } from './entryTeams.ts';
import { identityChanges } from './identityChanges.ts';
import { applyProfiles, applyRosters, countryResolver, rosterIdentity } from './identityLayers.ts';
import { classCatalogue, classColours, type RosterClassCatalogue } from './rosterClasses.ts';
import { createTeamDriverSightings, isTeamSession, resolveTeamDrivers } from './teamDrivers.ts';

type Overrides = SceneConfig['onAirOverrides'];
/**
 * One shared empty map, and one shared empty object below: the caches in `identityPart` compare by
 * identity, and a fresh empty value at each call would make them work everything out again.
 */
const noRows: ReadonlyMap<number, RosterRow> = new Map();
const noOverrides: Overrides = {};

/**
 * The services share the state held here: the runtime, the last pair of rosters, the drivers seen
 * per car and two caches. `start` must run before the operator's overrides and the names on air
 * can be read; until then those lookups fall back to empty values.
 */
export function identityPart({ settings, links, log }: RoomDeps): LeaguePart {
  let runtime: AppRuntime | null = null;
  let rosters: Rosters = { csv: noRows, yazrek: noRows };
  const sightings = createTeamDriverSightings();
  const joinedRows = lastOf((all: Rosters) => joinRosters(all));
  // The second cache feeds on the first: the joined rows stay the same array while the rosters do,
  // so the catalogue is built anew only for other rows or other overrides. The log line is written
  // in here for that reason, once per rebuild and not at each call.
  const classes = lastOf((rows: readonly RosterRow[], overrides: Overrides) => {
    const catalogue = classColours(withOperatorClasses(rows, overrides));
    logClasses(catalogue, log);
    return catalogue;
  });

  function currentRosters() {
    const csv = links.roster?.rows() ?? noRows;
    const yazrek = links.scoring?.roster() ?? noRows;
    // The pair is replaced only when one of its maps is another object. `joinedRows` is keyed on
    // this pair, so returning a new one each time would defeat both caches.
    if (csv !== rosters.csv || yazrek !== rosters.yazrek) rosters = { csv, yazrek };
    return rosters;
  }
  const currentClasses = () =>
    classes(joinedRows(currentRosters()), runtime?.hub.meta.sceneConfig.onAirOverrides ?? noOverrides);

  return {
    services: {
      start(started) {
        runtime = started;
      },
      cleanNames: createNameCleaner(),
      applyProfiles,
      applyChampionshipEntries,
      rosters: currentRosters,
      applyRosters,
      rosterIdentity,
      driverOnAir: (custId) => runtime?.driverOnAir(custId) ?? {},
      carNumberSources,
      resolveTeamDrivers(cars, session) {
        const isTeams = isTeamSession(session);
        // Must come before `resolveTeamDrivers` below, which reads the sightings through `seen`.
        // The key holds both the subsession and the session number, so going from 0 to 1 within a
        // subsession also starts with no drivers seen.
        if (isTeams) sightings.observe(`${session.subSessionId}:${session.sessionNum}`, cars);
        const roster = isTeams ? joinedRows(currentRosters()) : [];
        // Asked while the lists are being built, so a driver who is out of the car is listed under
        // the name he has on air now. Before `start` it gives undefined and the name from the
        // roster or the sightings stands.
        const nameOf = (custId: number) => runtime?.driverOnAir(custId).driverName;
        return resolveTeamDrivers(cars, { isTeamSession: isTeams, roster, seen: sightings.seen, nameOf });
      },
      applyClassOverrides: (cars, racePhase, crews) =>
        applyClassOverrides(cars, currentClasses(), racePhase, crews),
      applyResultClasses: (rows, crews) => applyResultClasses(rows, currentClasses(), crews),
      countryResolver,
      identityChanges,
    },
    register: (bridge, { hub }) =>
      bridge.register<RosterBridge>({
        knownClasses: () => classCatalogue(currentClasses(), settings.get()),
        getClassLook() {
          const { classNames: names, classColors: colors } = settings.get();
          return { names, colors };
        },
        setClassLook(_caller, look) {
          const { names, colors } = read(classLook, look);
          const { classNames, classColors } = settings.get();
          // Only differences are sent, one message per class. A class that is absent from the new
          // look goes out as null.
          for (const classId of changedIds(classNames, names))
            hub.applyStateMessage({ kind: 'setClassName', classId, name: names[classId] ?? null });
          for (const classId of changedIds(classColors, colors))
            hub.applyStateMessage({ kind: 'setClassColor', classId, color: colors[classId] ?? null });
        },
      }),
  };
}

type ByClass = Readonly<Record<number, string>>;
/**
 * Takes the ids of both sides, so additions, changes and removals all show. From {1: 'A', 2: 'B'}
 * to {1: 'A', 3: 'C'} it gives 2 and 3. Object keys are strings, hence the conversion before the
 * lookup and the return.
 */
const changedIds = (before: ByClass, after: ByClass) =>
  Object.keys({ ...before, ...after })
    .map(Number)
    .filter((id) => before[id] !== after[id]);

/** The operator's own list first, and what it leaves out from the scoring service. */
function joinRosters({ csv, yazrek }: Rosters): RosterRow[] {
  // The Set keeps a driver who is in both rosters to one row. Each field falls back by itself, and
  // a blank counts as absent: an own row with a team but no class takes its class from the
  // service.
  return [...new Set([...csv.keys(), ...yazrek.keys()])].map((custId) => {
    const own = csv.get(custId);
    const service = yazrek.get(custId);
    return {
      custId,
      displayName: own?.displayName || service?.displayName,
      team: own?.team || service?.team,
      carClass: own?.carClass || service?.carClass,
      division: own?.division || service?.division,
    };
  });
}

function withOperatorClasses(rows: readonly RosterRow[], overrides: Overrides): RosterRow[] {
  const byCustId = new Map(rows.map((row) => [row.custId, row]));
  for (const [id, { carClass }] of Object.entries(overrides)) {
    const custId = Number(id);
    // Only the class is replaced; name, team and division of an existing row stay. A driver in no
    // roster gets a row of id and class alone, so the operator can give a class to somebody whom
    // no list has.
    if (carClass) byCustId.set(custId, { ...byCustId.get(custId), custId, carClass });
  }
  return [...byCustId.values()];
}

function logClasses(catalogue: RosterClassCatalogue, log: Pick<Log, 'info' | 'warn'>): void {
  const { byCustId, assignedCount, classIdByName, divisionNames, conflictTeams } = catalogue;
  // Empty only if nobody has a class or a division. Drivers with a division alone are still
  // logged, as 0 drivers in 0 classes with the divisions after it.
  if (byCustId.size === 0) return;
  const divisions = divisionNames.length > 0 ? `, divisions: ${divisionNames.join(', ')}` : '';
  log.info(
    `[runtime] roster classes: ${assignedCount} drivers in ${classIdByName.size} class(es)${divisions}`,
  );
  if (conflictTeams.length > 0)
    log.warn(
      `[runtime] roster classes: team(s) with mixed class/division rows - a shared car follows whoever is driving: ${conflictTeams.join(', ')}`,
    );
}

/** Works out again only what is asked with other objects than last time. */
function lastOf<A extends readonly unknown[], T>(make: (...inputs: A) => T): (...inputs: A) => T {
  // A single result is remembered, so two callers with different inputs in turn would push each
  // other out.
  let last: { inputs: A; value: T } | null = null;
  return (...inputs) => {
    // Inputs are compared by identity: an object changed in place still gives the old value, so
    // callers have to pass a new one. If `make` throws, the earlier result is kept.
    if (!last?.inputs.every((input, index) => input === inputs[index]))
      last = { inputs, value: make(...inputs) };
    return last.value;
  };
}
