// What guests can choose from, and how the show stands, for the pages on which they work.
import type { MessageTemplate } from '#common/document/textLists.ts';
import { isCueHeld, OVERLAY_CUES } from '#common/domain/control/cues.ts';
import { sessionKey } from '#common/race/sessionKeys.ts';
import type { AppRuntime } from '../../runtime/contracts.ts';
import type { RoomView } from '../room/contracts.ts';
import { showLists } from '../room/showLists.ts';

type Show = Pick<AppRuntime, 'hub' | 'settings'>;

/** What not every room can do, in the order in which guests' pages expect it. */
const abilities = [
  'autoDirector',
  'sting',
  'popout',
  'camGroup',
  'incidentJump',
  'hLeaderboard',
  'stewardMessage',
  'raceAdmin',
  'stewardChat',
  'stewardDirectAir',
  'theme',
  'customGraphic',
  'overlayCue',
] as const;

/**
 * Takes away what this room can't do; the filter keeps the order of abilities. rcTemplates is left
 * out altogether when it is null or empty.
 */
export function guestCapabilities(show: Show, rcTemplates: readonly MessageTemplate[] | null) {
  const lists = showLists(show);
  const state = show.hub.publisher.latestState();
  // Only an explicit false counts. While there is no state, or it says nothing of this, race admin
  // hangs on the setting alone.
  const canAdminister = state?.capabilities?.adminCommands !== false;
  const missing = new Set<string>();
  if (lists.cameraGroups.length === 0) missing.add('camGroup');
  if (!canAdminister || !show.settings.get().allowRemoteRaceAdmin) missing.add('raceAdmin');
  return {
    kinds: abilities.filter((ability) => !missing.has(ability)),
    raceAdminHost: state?.raceAdmin ?? 'unknown',
    flags: [],
    stings: lists.stings,
    popouts: lists.popouts.map((column) => ({ column, label: column })),
    camGroups: lists.cameraGroups,
    themes: lists.themes,
    customGraphics: lists.graphics?.map(({ id, name }) => ({ docId: id, name })) ?? [],
    overlayCues: lists.cues,
    ...(rcTemplates?.length && { rcTemplates }),
  };
}

/**
 * createStatusSender compares this as JSON text, so a value that differs on each read would send a
 * status every second. Without a narration the key is left out, not sent as null.
 */
export function controllerStatus(
  show: Show,
  { status, presence }: Pick<RoomView, 'status' | 'presence'>,
  narration: object | null,
) {
  const { hub } = show;
  const { sceneConfig, theme } = hub.meta;
  const lists = showLists(show);
  const state = hub.publisher.latestState();
  // A held cue belongs to a session, so this key decides below whether it still holds. Without a
  // state there is no key.
  const session = state && sessionKey(state);
  return {
    room: status.state === 'open' ? 'open' : 'closed',
    subscriberCount: presence.length,
    publishing: status.publishingQuality,
    overlayKeys: lists.overlays,
    bumperIds: lists.bumpers.map(({ id }) => id),
    autoDirector: autoDirectorStatus(show),
    ...(narration && { narration }),
    overlayState: sceneConfig.features,
    overlayHeld: Object.fromEntries(
      OVERLAY_CUES.map(({ key }) => [key, isCueHeld(sceneConfig, key, session)]),
    ),
    hLeaderboard: sceneConfig.horizontalLeaderboard,
    themeId: theme.themeId,
  };
}

/** Guests know classes by their names. */
function autoDirectorStatus({ hub }: Show) {
  // The ids are taken out and names go in their place. A class with no car in the shown state has
  // no name and falls away: of [3, 5], with cars of class 3 alone, named GT3, guests get ['GT3'].
  const { selectedClassIds, ...others } = hub.getAutoDirectorState();
  const cars = hub.publisher.shownState()?.cars ?? [];
  const nameOf = (classId: number) => cars.find((car) => car.classId === classId)?.className;
  return { ...others, selectedClassNames: selectedClassIds.map(nameOf).filter(Boolean) };
}
