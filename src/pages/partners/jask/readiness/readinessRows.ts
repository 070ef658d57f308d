// What the studio can check by itself before a show, one row each.
import type { ObsSources, SessionPayload } from '#common/domain/live/payloads.ts';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import {
  type BoardTakeover,
  stateFollowPreset,
  takeoverRotation,
} from '#common/domain/scene/partners/boardTakeover.ts';
import type { Partner } from '#common/domain/scene/partners/partners.ts';
import { RACE_STATES, type RaceState } from '#common/domain/scene/raceStates.ts';
import type { OnAirOverride } from '#common/domain/scene/scalars.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { EntryProblem, EntryReport } from '#common/league/points/entryReport.ts';
import { isLiveSimSource } from '#common/race/raceStates.ts';
import type { LocalCamWord } from '../../../core/cameras/localCams.ts';
import { overlayTable } from '../../../overlays/overlayTable.ts';
import type { LiveState } from '../../../settings/setups/liveState.ts';
import type { StudioSectionId } from '../studioSections.ts';
import type { CamProbe } from './camProbes.ts';
import type { StudioCam } from './useStudioCams.ts';

/**
 * The order here is the order of the rows, as `readinessRows` flattens its record by this list. A
 * new name also needs an entry in that record, or the code no longer compiles.
 */
export const readinessGroups = [
  'connections',
  'obs',
  'cameras',
  'sponsors',
  'format',
  'league',
  'entries',
] as const;
type ReadinessGroup = (typeof readinessGroups)[number];

/** "unused": there is nothing to check. */
type ReadinessStatus = 'ready' | 'warning' | 'problem' | 'unused';

/**
 * `id` is more than a key for lists: `useSectionReadiness` picks cameras by the prefixes
 * `cam:driver:` and `cam:crew:`, so a change of those ids has to be made there too. `reasonKey`
 * names a text, and `params` holds the values that go into it.
 */
export interface ReadinessRow {
  readonly id: string;
  readonly group: ReadinessGroup;
  readonly status: ReadinessStatus;
  readonly reasonKey: string;
  readonly params?: Readonly<Record<string, string | number>>;
  readonly subject?: Subject;
  /** Where it is put right. */
  readonly fix?: { readonly section: StudioSectionId } | { readonly settings: string };
}

/** An overlay or a state of the race has a name in each language. `key`: for what has no name yet. */
type Subject =
  string | { readonly overlay: string } | { readonly state: RaceState } | { readonly key: string };

export interface ReadinessFacts {
  /** The service doesn't answer: what it told last counts no more. */
  readonly isLost: boolean;
  /** What the operator changes would be gone after a restart. */
  readonly isUnsaved: boolean;
  /**
   * Null while nothing is known of a session: the simulator then counts as a problem, the OBS
   * sources only as a warning.
   */
  readonly session: SessionFacts | null;
  readonly config: Pick<SceneConfig, 'features' | 'partners' | 'boardTakeover' | 'onAirOverrides'>;
  readonly cams: readonly CamFacts[];
  /** The loaded set-up, or none. */
  readonly setup: { readonly name: string; readonly state: LiveState } | null;
  readonly entries: EntryReport | null;
  readonly format: FormatFacts;
}

export interface FormatFacts {
  /** Stages that are set by hand have an end. */
  readonly hasStages: boolean;
  /** The pylon's fuel bar knows this track. */
  readonly hasFuel: boolean;
}

export interface SessionFacts
  extends Pick<SessionPayload, 'source' | 'trackName'>,
    Pick<ObsSources, 'program' | 'overlays'> {
  readonly health: string | undefined;
  /** In the reader's language. */
  readonly kind: string;
}

/**
 * Whether the field `usb` is there tells the two kinds apart, so a stream must not carry it.
 * `probe` is undefined for a stream that hasn't been looked at yet, which gives a warning.
 */
type CamFacts = Pick<StudioCam, 'kind' | 'id' | 'name' | 'isAbsent'> &
  ({ readonly usb: LocalCamWord } | { readonly probe: CamProbe | 'noRelay' | undefined });

type Row = Omit<ReadinessRow, 'group'>;

export function readinessRows(facts: ReadinessFacts): readonly ReadinessRow[] {
  const { isLost, isUnsaved, session, config, cams, setup, entries, format } = facts;
  // With `isLost` the OBS rows get no session, so sources that were told earlier can't pass for
  // present ones. The simulator's row looks at the flag itself; the other groups are built from
  // the facts as given.
  const rows: Readonly<Record<ReadinessGroup, readonly Row[]>> = {
    connections: [simulatorRow(isLost, session), ...(isUnsaved ? [unsavedRow] : [])],
    obs: obsRows(isLost ? null : session, config),
    cameras: cams.length > 0 ? cams.map(camRow) : [noCams],
    sponsors: sponsorRows(config.partners, config.boardTakeover),
    format: formatRows(format),
    league: [setupRow(setup), ...Object.entries(config.onAirOverrides).map(overrideRow)],
    entries: entries ? entryRows(entries) : [],
  };
  return readinessGroups.flatMap((group) => rows[group].map((row) => ({ ...row, group })));
}

const unsavedRow: Row = { id: 'disk', status: 'problem', reasonKey: 'control.jask.pre.unsaved' };

/**
 * Only for the text of a ready row: `acc` leads to `control.jask.pre.acc.ok`, a source that is
 * missing or isn't listed to `control.jask.pre.iracing.ok`.
 */
const simulators: Readonly<Record<string, string | undefined>> = {
  'assetto-corsa': 'assetto',
  acc: 'acc',
  'ac-evo': 'acevo',
};

/**
 * The first match decides, so the order matters: a lost service comes first, since the session it
 * told last may still say `connected`. The id stays `iracing` whichever simulator runs.
 */
function simulatorRow(isLost: boolean, session: SessionFacts | null): Row {
  const row = (status: ReadinessStatus, reason: string): Row => ({
    id: 'iracing',
    status,
    reasonKey: `control.jask.pre.${reason}`,
  });
  if (isLost) return row('problem', 'lost');
  const { health, source, kind, trackName } = session ?? {};
  if (health === 'stale' || health === 'reconnecting') return row('warning', 'iracing.stale');
  if (health !== 'connected') return row('problem', 'iracing.none');
  if (source && !isLiveSimSource(source)) return row('warning', 'iracing.rehearsal');
  return {
    ...row('ready', `${simulators[source ?? ''] ?? 'iracing'}.ok`),
    params: { session: kind || '-', track: trackName || '-' },
  };
}

/**
 * With `program` above 0 one ready row speaks for all overlays that are on. Otherwise each needs a
 * source of its own: with 5 on and 2 of them found in `session.overlays`, the first row is a
 * problem with n = 3, and two ready rows follow.
 */
function obsRows(session: SessionFacts | null, config: Pick<SceneConfig, 'features'>): readonly Row[] {
  const armed = Object.keys(overlayTable).filter((key) => isOverlayOn(config, key));
  if (armed.length === 0)
    return [{ id: 'obs:none', status: 'unused', reasonKey: 'control.jask.pre.obs.none' }];
  const program = { id: 'obs:program', fix: { settings: 'obs-sources' } };
  if (!session) return [{ ...program, status: 'warning', reasonKey: 'control.jask.pre.obs.unknown' }];
  if (session.program > 0) {
    const params = { n: armed.length };
    return [{ id: program.id, status: 'ready', reasonKey: 'control.jask.pre.obs.programOk', params }];
  }
  // Counted from `armed`, so sources of overlays that are off neither help nor show up, and
  // `missing` can't go below 0.
  const own = armed.filter((key) => session.overlays.includes(key));
  const missing = armed.length - own.length;
  return [
    ...(missing > 0
      ? [
          {
            ...program,
            status: 'problem' as const,
            reasonKey: 'control.jask.pre.obs.programMissing',
            params: { n: missing },
          },
        ]
      : []),
    ...own.map(
      (overlay): Row => ({
        id: `obs:${overlay}`,
        status: 'ready',
        subject: { overlay },
        reasonKey: 'control.jask.pre.obs.ownSource',
      }),
    ),
  ];
}

const noCams: Row = {
  id: 'cams:none',
  status: 'unused',
  reasonKey: 'control.jask.pre.cams.none',
  fix: { section: 'drivers' },
};

const probeStatus = { live: 'ready', offline: 'problem', unset: 'unused' } as const;
/**
 * A full record: a new word in `LocalCamWord` has to get its status here before the code compiles.
 */
const usbStatus: Readonly<Record<LocalCamWord, ReadinessStatus>> = {
  live: 'ready',
  opening: 'warning',
  busy: 'warning',
  unknown: 'warning',
  elsewhere: 'unused',
  stalled: 'problem',
  missing: 'problem',
  inUse: 'problem',
  denied: 'problem',
  off: 'problem',
};

/**
 * The picture is judged first, then softened for a driver who isn't in the session: ready becomes
 * unused with a text of its own, a problem becomes a warning that keeps its text and `fix`.
 * Warnings and unused rows pass unchanged, as do the crew's cameras, for which `studioCams` sets
 * no `isAbsent`.
 */
function camRow(cam: CamFacts): Row {
  const row = pictureRow(cam);
  if (!cam.isAbsent) return row;
  // However well it works, viewers won't see it.
  if (row.status === 'ready') return { ...row, status: 'unused', reasonKey: 'control.jask.pre.cams.absent' };
  // The driver may still join.
  return row.status === 'problem' ? { ...row, status: 'warning' } : row;
}

function pictureRow(cam: CamFacts): Row {
  const { kind, id, name } = cam;
  const row = {
    id: `cam:${kind}:${id}`,
    subject: name,
    fix: { section: kind === 'driver' ? 'drivers' : 'cameras' } as const,
  };
  if ('usb' in cam) {
    return { ...row, status: usbStatus[cam.usb], reasonKey: `control.jask.pre.usb.${cam.usb}` };
  }
  if (cam.probe === 'noRelay') {
    return { ...row, status: 'problem', reasonKey: 'control.jask.pre.cams.noRelay' };
  }
  const { status } = cam.probe ?? {};
  return {
    ...row,
    status: status ? probeStatus[status] : 'warning',
    reasonKey: `control.jask.pre.cams.${status ?? 'unchecked'}`,
  };
}

/**
 * Gathers what is wrong and says `spon:ok` only when nothing was found. Having no partners is
 * itself a finding, so the n of the ready row is at least 1.
 */
function sponsorRows(partners: readonly Partner[], takeover: BoardTakeover): readonly Row[] {
  const row = (id: string, status: ReadinessStatus, reason: string, subject?: Subject): Row => ({
    id: `spon:${id}`,
    status,
    reasonKey: `control.jask.pre.spon.${reason}`,
    ...(subject !== undefined && { subject }),
    fix: { section: 'sponsors' },
  });
  const called = (name: string, unnamed: string): Subject =>
    name.trim() || { key: `control.jask.pre.spon.${unnamed}` };
  // Spaces alone are no logo. Presets are measured by this set as well, so one whose sponsors all
  // lack a logo, or are no longer among the partners, counts as empty just like one without
  // sponsors.
  const withLogo = new Set(partners.filter(({ logo }) => logo.trim() !== '').map(({ id }) => id));
  const followsNothing = RACE_STATES.filter(
    (state) => takeover.stateSponsors[state]?.on && !stateFollowPreset(takeover, state),
  );
  const found = [
    ...(partners.length === 0 ? [row('none', 'warning', 'none')] : []),
    ...partners
      .filter(({ id }) => !withLogo.has(id))
      .map(({ id, name }) => row(`logo:${id}`, 'warning', 'noLogo', called(name, 'unnamed'))),
    ...takeover.presets
      .filter(({ sponsors }) => !sponsors.some(({ partnerId }) => withLogo.has(partnerId)))
      .map(({ id, name }) => row(`preset:${id}`, 'warning', 'emptyPreset', called(name, 'unnamedPreset'))),
    ...followsNothing.map((state) => row(`state:${state}`, 'problem', 'stateMissing', { state })),
    ...(takeover.enabled && takeoverRotation(takeover).length === 0
      ? [row('rotation', 'problem', 'emptyRotation')]
      : []),
  ];
  if (found.length > 0) return found;
  const params = { n: partners.length };
  return [{ id: 'spon:ok', status: 'ready', reasonKey: 'control.jask.pre.spon.ok', params }];
}

/**
 * Tells only what is missing: with both facts true the list is empty, which `verdictOf` takes as
 * ready.
 */
function formatRows({ hasStages, hasFuel }: FormatFacts): readonly Row[] {
  const missing = [...(hasStages ? [] : ['stages']), ...(hasFuel ? [] : ['fuel'])];
  return missing.map((what) => ({
    id: `format:${what}`,
    status: 'warning',
    reasonKey: `control.jask.pre.format.${what}`,
    fix: { section: 'format' },
  }));
}

const setupReasons = { saved: 'ok', changed: 'dirty', loose: 'dirty', partial: 'partial' } as const;

/** Also the row of the league's own section. */
export function setupRow(setup: ReadinessFacts['setup']): Row {
  const row = { id: 'league', fix: { section: 'league' } } as const;
  if (!setup) return { ...row, status: 'warning', reasonKey: 'control.jask.pre.league.none' };
  const { name, state } = setup;
  const isSaved = state === 'saved';
  return {
    ...(isSaved ? { id: row.id } : row),
    status: isSaved ? 'ready' : state === 'partial' ? 'problem' : 'warning',
    subject: name,
    reasonKey: `control.jask.pre.league.${setupReasons[state]}`,
  };
}

/**
 * Empty fields drop out: the number 12 and the name Ann with nothing else give `#12 / Ann`. With
 * no field left, the key of the override is shown after a `#`.
 */
function overrideRow([key, { number, name, team, country, carClass }]: [string, OnAirOverride]): Row {
  const shown = [number && `#${number}`, name, team, country, carClass].filter(Boolean);
  return {
    id: `override:${key}`,
    status: 'warning',
    subject: shown.join(' / ') || `#${key}`,
    reasonKey: 'control.onAir.pre.row',
    fix: { settings: 'league-schedule' },
  };
}

/** Guests and reserves are meant to be there. */
const isEntryProblem = (kind: EntryProblem) => kind !== 'guest' && kind !== 'reserve';

/**
 * The counts may exceed the rows that came along, and the rest goes into one last row. With 6 not
 * entered, 1 with another number, 3 guests, 2 reserves and 8 rows, `more` is 12 - 8 = 4.
 */
function entryRows(report: EntryReport): readonly Row[] {
  // Without the defaults a report that lacks these two counts would turn the sums into NaN, and
  // the comparisons with them would all be false.
  const { drivers, notEntered, otherNumber, withdrawn = 0, guests, reserves = 0, rows } = report;
  const fix = { settings: 'league-profiles' };
  const problems = notEntered + otherNumber + withdrawn;
  const more = problems + guests + reserves - rows.length;
  // If 5 of those 7 problems are among the 8 rows, 2 stay unseen, so the last row must be a
  // warning. With all 7 in the rows, only guests and reserves would be left over, and it would be
  // unused.
  const isProblemHidden = problems > rows.filter(({ kind }) => isEntryProblem(kind)).length;
  const ofKind = (isProblem: boolean) =>
    isProblem ? { status: 'warning' as const, fix } : { status: 'unused' as const };
  // `entry:ok` can stand above rows of guests and reserves, since these aren't problems.
  return [
    ...(problems === 0
      ? [
          {
            id: 'entry:ok',
            status: 'ready' as const,
            reasonKey: 'control.entryCheck.ok',
            params: { n: drivers },
          },
        ]
      : []),
    ...rows.map(({ custId, carNumber, driverName, kind, entryNumber = '' }) => ({
      id: `entry:${custId}`,
      subject: `#${carNumber} ${driverName}`,
      reasonKey: `control.entryCheck.row.${kind}`,
      params: { entry: entryNumber },
      ...ofKind(isEntryProblem(kind)),
    })),
    ...(more > 0
      ? [
          {
            id: 'entry:more',
            reasonKey: 'control.entryCheck.more',
            params: { n: more },
            ...ofKind(isProblemHidden),
          },
        ]
      : []),
  ];
}

export interface ReadinessVerdict {
  readonly status: Exclude<ReadinessStatus, 'unused'>;
  readonly problems: number;
  readonly warnings: number;
}

/**
 * The worst status wins and both counts are kept: 1 problem and 3 warnings give `problem` with 1
 * and 3. Unused rows don't count, so an empty list, or one of unused rows alone, is `ready`.
 */
export function verdictOf(rows: readonly Pick<ReadinessRow, 'status'>[]): ReadinessVerdict {
  const count = (status: ReadinessStatus) => rows.filter((row) => row.status === status).length;
  const [problems, warnings] = [count('problem'), count('warning')];
  return { status: problems > 0 ? 'problem' : warnings > 0 ? 'warning' : 'ready', problems, warnings };
}
