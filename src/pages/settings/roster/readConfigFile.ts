// A copy of the settings that comes back from a file.
import { isLayoutStorageKey } from '#common/domain/layoutStorage.ts';
import { withoutLive } from '#common/domain/scene/liveOnly.ts';
import { normaliseSceneConfig, scenePatchTo } from '#common/domain/scene/mergeSceneConfig.ts';
import { withOlderDetection } from '#common/domain/scene/olderDetection.ts';
import { defaultSceneConfig, type SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { sceneInLook } from '#common/domain/scene/sceneInLook.ts';
import type { Settings } from '#common/domain/settings.ts';
import { defaultThemeState } from '#common/domain/themes/defaultThemeState.ts';
import { applyThemePatch } from '#common/domain/themes/themePatch.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import type { OverlayHubClient } from '../../core/live/hubClient.ts';

export interface ConfigFile {
  readonly settings: Partial<
    Pick<Settings, 'theme' | 'sceneConfig' | 'seriesNames' | 'classNames' | 'trackCorners' | 'cleanNames'>
  >;
  /** How the control window is arranged. */
  readonly layout: readonly (readonly [key: string, text: string])[];
  /** The driver list as CSV, where there was one. */
  readonly roster?: string;
  /** The championships of the leagues that weren't live. */
  readonly leagues?: object;
  /** The operator's own, of all leagues. */
  readonly tables?: object;
}

const FORMAT = 'qor-tv-config';

export function readConfigFile(text: string): ConfigFile | 'notExport' | 'damaged' {
  const file = parsed(text);
  // Of a copy that was cut off, its beginning is left.
  if (file === undefined && text.slice(0, 100).includes(`"${FORMAT}`)) return 'damaged';
  if (!isRecord(file) || !String(file._format).startsWith(FORMAT)) return 'notExport';
  const stored = isRecord(file.localStorage) ? file.localStorage : {};
  const settings = isRecord(file.settings) ? file.settings : {};
  // A spoilt part would count as one that was never set.
  const { theme = {}, sceneConfig = {} } = settings;
  if (!isShapedLike(theme, defaultThemeState) || !isShapedLike(sceneConfig, defaultSceneConfig))
    return 'damaged';
  return {
    settings: {
      ...settings,
      ...(settings.sceneConfig !== undefined && {
        sceneConfig: withOlderDetection(sceneConfig as SceneConfig, stored),
      }),
    },
    layout: Object.entries(stored).filter(
      (entry): entry is [string, string] => isLayoutStorageKey(entry[0]) && typeof entry[1] === 'string',
    ),
    ...(typeof file.roster === 'string' && { roster: file.roster }),
    ...(isRecord(file.leagues) && { leagues: file.leagues }),
    ...(isRecord(file.tables) && { tables: file.tables }),
  };
}

function parsed(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}

/** Whatever is a record there is one here, too, or is missing. */
function isShapedLike(value: unknown, model: object): boolean {
  return (
    isRecord(value) &&
    Object.entries(model).every(([key, part]) => !isRecord(part) || isRecord(value[key] ?? part))
  );
}

/** The service takes a hundred messages a second from a page and drops the others. */
const MESSAGE_EVERY_MS = 15;

/** Rejects when the service can't be reached. */
export async function applyConfigFile(
  { settings }: ConfigFile,
  client: OverlayHubClient,
  wait: (ms: number) => Promise<unknown>,
): Promise<void> {
  const { theme, sceneConfig, seriesNames, classNames, trackCorners } = settings;
  const live = { ...defaultThemeState, ...client.lastPayload('session')?.theme };
  const before = client.lastPayload('session')?.sceneConfig ?? defaultSceneConfig;
  const themed = theme ? sceneInLook(before, live.themeId, applyThemePatch(live, theme)) : before;
  // What has come since goes, and nothing that was on air for a moment comes back.
  const scene = sceneConfig && scenePatchTo(themed, withoutLive(normaliseSceneConfig(sceneConfig)));
  const byId = <T>(
    values: Readonly<Record<number, T>> | undefined,
    send: (id: number, value: T) => boolean,
  ) =>
    Object.entries(values ?? {}).map(
      ([id, value]) =>
        () =>
          send(Number(id), value),
    );
  const messages = [
    ...(theme ? [() => client.setTheme(theme)] : []),
    ...(scene ? [() => client.setSceneConfig(scene)] : []),
    ...byId(seriesNames, (id, name) => client.setSeriesName(id, name)),
    ...byId(classNames, (id, name) => client.setClassName(id, name)),
    ...byId(trackCorners, (id, corners) => client.setTrackCorners(id, corners)),
  ];
  for (const send of messages) {
    if (!send()) throw new Error('the service is away');
    await wait(MESSAGE_EVERY_MS);
  }
}
