// Every key of "settings.json": what it is at first and which values count. A bad value costs its own key only.

import { randomBytes, randomUUID } from 'node:crypto';
import { defaultDataScope, isDataScopeId } from '#common/domain/dataScope.ts';
import { showNotes } from '#common/domain/live/showNotes.ts';
import { normalizeNdiSettings } from '#common/domain/ndiSettings.ts';
import { mergeSceneConfig, normaliseSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import {
  bool,
  entry,
  type Field,
  field,
  filledText,
  int,
  list,
  map,
  oneOf,
  optional,
  orNull,
  read,
  record,
  required,
  section,
  text,
} from '#common/domain/scene/section.ts';
import type { Settings, StoredChampionship } from '#common/domain/settings.ts';
import { readSimId } from '#common/domain/simulators.ts';
import { readThemeState } from '#common/domain/themes/readThemeState.ts';
import { readTrackCorners } from '#common/domain/tracks.ts';
import { readChampionship } from '#common/league/points/readChampionship.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { isLoopbackUrl } from '../lib/isLoopbackUrl.ts';
import { classColors, classNames } from './classFields.ts';
import type { RawSettings } from './settingsFile.ts';
import { readSeriesProfile } from './setups.ts';

/**
 * Above this, neighbouring whole numbers can't be told apart. As the length of a text, as for
 * baseline, it is a limit that none reaches.
 */
const ANY_NUMBER = Number.MAX_SAFE_INTEGER;
const NAME_LENGTH = 200;
/**
 * onAirNoticeDone keeps the end of its list: of 201 ids the first one goes. Entries that aren't
 * text are filtered out before that and take no place.
 */
const MAX_NOTICES = 200;

/**
 * Lets one spelling through for each number: "7" passes, while "0", "07", "-7" and "1.5" don't.
 * Otherwise one id could stand in a map twice.
 */
const isPositiveId = (key: string) => /^[1-9]\d*$/.test(key);

/**
 * The -? asks for a field for the optional keys of Settings too, so a key added to the type
 * doesn't compile until it has one here. The table is built while the module loads: the constants
 * it uses must stand above it, and the helpers below can be called only because they are function
 * declarations.
 */
export const settingsKeys: { readonly [K in keyof Settings]-?: Field<Settings[K]> } = {
  schemaVersion: field(1, () => 1),
  theme: cleaned(readThemeState),
  sceneConfig: cleaned(normaliseSceneConfig),
  seriesNames: map(filledText(NAME_LENGTH), { keys: isPositiveId }),
  classNames,
  classColors,
  trackCorners: map(entry(readTrackCorners), { keys: isPositiveId }),
  showNotes,
  leagueId: int(0, 0, ANY_NUMBER),
  cleanNames: bool(true),
  simulator: cleaned(readSimId),
  simulatorChosen: bool(false),
  simulatorLinks: section({
    'assetto-corsa': simulatorLink(12000, ''),
    // As the simulator sets itself up.
    acc: simulatorLink(9000, 'asd'),
  }),
  championships: map(entry(readStoredChampionship)),
  activeChampionshipId: text(64),
  championshipSheetTokens: map(filledText(4096)),
  activeDataScope: optional(
    entry((value) => (isDataScopeId(value) && value !== defaultDataScope ? value : undefined)),
  ),
  seriesProfiles: map(entry(readSeriesProfile)),
  seriesBindings: map(filledText(NAME_LENGTH), { keys: isPositiveId }),
  leagueBindings: map(filledText(NAME_LENGTH), { keys: isPositiveId }),
  loadedSetup: orNull(
    record({ name: required(filledText(NAME_LENGTH)), baseline: text(ANY_NUMBER), loadedAt: text(40) }),
  ),
  profiles: section({
    applyToBroadcast: bool(false),
    leagueId: orNull(filledText(NAME_LENGTH)),
    publishStandings: bool(false),
    standingsChampionshipId: orNull(filledText(64)),
    offlineTestMode: bool(false),
  }),
  yazrek: section({ enabled: bool(false), address: optional(filledText(500)) }),
  liverySyncEnabled: bool(true),
  carCompositeEnabled: bool(false),
  ndiOutput: cleaned(normalizeNdiSettings),
  dataLink: section({
    receiver: orNull(
      record({
        host: required(filledText(255)),
        port: required(int(0, 1, 65535)),
        // Encrypted it is longer than typed.
        code: text(200),
        name: text(NAME_LENGTH),
        senderId: optional(filledText(64)),
      }),
    ),
    sender: orNull(
      record({
        name: text(NAME_LENGTH),
        role: oneOf(['live', 'replay', 'spare']),
        code: required(filledText(200)),
      }),
    ),
  }),
  telemetryConsent: orNull(bool(false)),
  policyAcceptedVersion: orNull(filledText(40)),
  firstRunLoginSeen: bool(false),
  studioAccess: section({ operatorMode: bool(false), brandControls: bool(false) }),
  previewsOnTop: bool(false),
  previewOverlay: bool(false),
  startMaximized: bool(false),
  gpuMode: text(20, 'default'),
  onAirNoticeDone: field([], (value) =>
    Array.isArray(value) ? value.filter((id) => typeof id === 'string').slice(-MAX_NOTICES) : undefined,
  ),
  allowRemoteRaceAdmin: bool(false),
  stewardOperator: section({ name: text(80), color: text(40) }),
  relayOptions: section({
    accessMode: oneOf(['open', 'invite']),
    maxViewers: int(200, 0, ANY_NUMBER),
    maxControllers: int(5, 0, ANY_NUMBER),
    publicColumns: bool(false),
  }),
  liveRoom: section({ autoOpen: bool(false) }),
  leagueLive: section({ enabled: bool(false), adoptOpenRoom: bool(false), publicName: text(NAME_LENGTH) }),
  defaultSheetToken: text(4096),
  backend: section({
    url: field('', (value) => (isBackendUrl(value) ? value : undefined)),
    publishableKey: text(4096),
  }),
  windows: section({
    bounds: map(
      record({
        x: required(int(0, -ANY_NUMBER, ANY_NUMBER)),
        y: required(int(0, -ANY_NUMBER, ANY_NUMBER)),
        w: required(int(0, 1, ANY_NUMBER)),
        h: required(int(0, 1, ANY_NUMBER)),
        maximized: bool(false),
      }),
    ),
    open: list(record({ key: required(filledText(NAME_LENGTH)), title: text(NAME_LENGTH) })),
  }),
  lastRunVersion: text(40),
  machineId: text(64),
  lanAccessKey: text(128),
};

/**
 * What a start goes on with: automations disarmed, nothing on air that covers the whole picture or the tower, and an
 * identity of its own for a new installation.
 */
export function readSettings(stored: RawSettings): Settings {
  // Comes before the fields are read, since a field sees the value of its own key alone: the one
  // of seriesProfiles could not reach the shared classNames and classColors.
  const raw = withSharedClasses(stored);
  // Goes through the table, not through the file: a key of the file that has no field is dropped,
  // and one missing from the file is read as undefined.
  const values = Object.entries(settingsKeys).map(([key, of]) => [key, read<unknown>(of, raw[key])]);
  const settings = Object.fromEntries(values) as Settings;
  // What follows the spread replaces the values just read. The championship id is taken from raw,
  // before its field has made a text of it, so a missing one can still be noticed. While no
  // machineId or lanAccessKey is stored, each call makes new ones, so the result has to be saved
  // for them to last.
  return {
    ...settings,
    sceneConfig: mergeSceneConfig(settings.sceneConfig, {
      autoDirector: { armed: false },
      autoRaceControl: { armed: false },
      grid: { active: false },
      gridIntro: { active: false },
      raceInfo: { active: false },
      boardTakeover: { held: false },
      morvat: { held: false },
      qorPromo: { held: false },
    }),
    activeChampionshipId: existingChampionship(settings.championships, raw.activeChampionshipId),
    machineId: settings.machineId || randomUUID(),
    lanAccessKey: settings.lanAccessKey || randomBytes(32).toString('base64url'),
  };
}

/** In older files all leagues share the names and colours of their classes. */
export function withSharedClasses<Raw extends Readonly<Record<string, unknown>>>(raw: Raw): Raw {
  const { seriesProfiles, classNames: names, classColors: colors } = raw;
  if (!isRecord(seriesProfiles)) return raw;
  // The profile is spread after the shared classes, so one with classes of its own keeps them and
  // a second pass changes nothing. The shared values go in unchecked, and an entry that is no
  // record passes as it is.
  const own = Object.entries(seriesProfiles).map(([name, profile]) => [
    name,
    isRecord(profile) ? { classes: { names, colors }, ...profile } : profile,
  ]);
  return { ...raw, seriesProfiles: Object.fromEntries(own) };
}

/**
 * The id when it names a championship, else the first one's that doesn't wait to be chosen. "" stays: nobody has chosen
 * one yet.
 */
export function existingChampionship(championships: Readonly<Record<string, unknown>>, id: unknown): string {
  if (typeof id === 'string' && (id === '' || Object.hasOwn(championships, id))) return id;
  // Object.entries puts keys that are whole numbers first, in rising order, then the others as
  // they were added. With { a: { waits: true }, b: {} } and the unknown id "gone" the answer is
  // "b".
  const first = Object.entries(championships).find(([, one]) => !(isRecord(one) && one.waits === true));
  return first?.[0] ?? '';
}

/** For records with a reader of their own that makes something valid of anything. */
function cleaned<T>(clean: (value: unknown) => T): Field<T> {
  // clean is called with undefined right here, while the table is built, so a reader that throws
  // on undefined would keep the module from loading.
  return field(clean(undefined), clean);
}

function simulatorLink(port: number, password: string) {
  return section({
    host: field('127.0.0.1', (value) => filledText(255).parse(value)),
    port: int(port, 1, 65535),
    password: text(4096, password),
    commandPassword: text(4096),
  });
}

function readStoredChampionship(value: unknown): StoredChampionship | undefined {
  const championship = readChampionship(value);
  if (!championship || !isRecord(value)) return undefined;
  // The order counts: what readChampionship answers replaces a revision or waits set before it.
  // waits is kept for exactly true, the same test as in existingChampionship; otherwise the key is
  // left out.
  return {
    revision: read(int(0, 0, ANY_NUMBER), value.revision),
    ...(value.waits === true && { waits: true }),
    ...championship,
  };
}

function isBackendUrl(value: unknown): value is string {
  if (typeof value !== 'string') return false;
  // URL.parse answers null for text that is no address, where new URL would throw, so such text is
  // refused like any other bad value.
  const protocol = URL.parse(value)?.protocol;
  return value === '' || protocol === 'https:' || (protocol === 'http:' && isLoopbackUrl(value));
}
