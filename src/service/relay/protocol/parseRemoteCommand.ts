// Checks what a guest asks for. Only the fields of the command are left afterwards.
import * as v from 'valibot';
import {
  type ChatCommand,
  cleanChatText,
  isAcceptedChatCommand,
  simChatCommand,
} from '#common/domain/chat.ts';
import { horizontalKeys } from '#common/domain/columns/surfaces.ts';
import { remoteFlags, stewardMessageClasses } from '#common/domain/remote.ts';
import { CAMERA_TYPES, cameraSituations } from '#common/domain/scene/autoDirector.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import type { RemoteCommand } from '../room/contracts.ts';

/**
 * Bounds are inclusive, here and in the helpers below. Length counts UTF-16 units, so an emoji
 * takes two or more.
 */
const text = (min: number, max: number) => v.pipe(v.string(), v.minLength(min), v.maxLength(max));
const whole = (min: number, max: number) => v.pipe(v.number(), v.integer(), v.minValue(min), v.maxValue(max));
const decimal = (min: number, max: number) =>
  v.pipe(v.number(), v.finite(), v.minValue(min), v.maxValue(max));
/**
 * v.number() refuses NaN but lets Infinity through, and there is no upper bound here to stop it.
 */
const anyNumber = v.pipe(v.number(), v.finite());
/**
 * Trimmed before it is measured: two spaces become an empty text and are refused, and blanks at
 * the ends don't count towards the 512.
 */
const trimmed = v.pipe(v.string(), v.trim(), v.minLength(1), v.maxLength(512));
const id = text(1, 64);
/** Counted before any of them is looked at: a list of a million would hold up the show. */
const names = v.pipe(
  v.custom<unknown[]>((value) => Array.isArray(value) && value.length <= 16),
  v.array(id),
);

/**
 * v.object keeps only the fields it names: a flag command sent with an action comes out without
 * it.
 */
const command = <const Kind extends RemoteCommand['kind'], Fields extends v.ObjectEntries>(
  kind: Kind,
  fields: Fields,
) => v.object({ kind: v.literal(kind), ...fields });

/**
 * The same for commands with an action. Variants that need different fields stand side by side in
 * a union, so each action brings its own: cam with number needs carNumber and loses a group that
 * was sent along.
 */
const action = <
  const Kind extends RemoteCommand['kind'],
  const Action extends string,
  Fields extends v.ObjectEntries,
>(
  kind: Kind,
  actions: readonly Action[],
  fields: Fields,
) => v.object({ kind: v.literal(kind), action: v.picklist(actions), ...fields });

/** At least one field beside those that name the command. */
const tellsMore = (value: object) =>
  Object.entries(value).some(([key, field]) => key !== 'kind' && key !== 'action' && field !== undefined);

/**
 * Ties the table to RemoteCommand: a kind without a schema, or a schema whose output doesn't fit
 * its command, fails to compile.
 */
type Schemas = {
  [Kind in RemoteCommand['kind']]: v.GenericSchema<unknown, Extract<RemoteCommand, { kind: Kind }>>;
};

/**
 * A union takes the first variant that fits, so order counts: { action: 'clear', flag: 'red' } is
 * a clear, while { action: 'show', flag: 'yellow' } fails that variant and sets the flag. Where
 * all fields are optional, tellsMore refuses a command that would change nothing. For
 * setSituationCamera it gets just the three settings, since the situation alone changes nothing
 * either. A steward message with an unknown cls becomes 'official' rather than being refused, and
 * its rc is left out unless true. Text for the air is cleaned before its length is checked.
 */
const schemas: Schemas = {
  cam: v.union([
    action('cam', ['number'], { carNumber: text(0, 8) }),
    action('cam', ['group'], { group: whole(0, 64) }),
    action('cam', ['leader', 'next', 'prev', 'onTrackNext', 'onTrackPrev'], {}),
  ]),
  replay: v.union([
    action('replay', ['play', 'pause', 'live'], {}),
    action('replay', ['seek'], { frame: anyNumber }),
    action('replay', ['speed'], { value: decimal(-16, 16), slow: v.boolean() }),
  ]),
  overlay: action('overlay', ['show', 'hide'], { key: text(0, 64) }),
  bumper: v.union([action('bumper', ['play'], { id: text(0, 64) }), action('bumper', ['clear'], {})]),
  autoDirector: v.union([
    action('autoDirector', ['arm', 'disarm'], {}),
    v.pipe(
      action('autoDirector', ['config'], {
        scope: v.optional(v.picklist(['constrain', 'favour'])),
        includeClassLeaders: v.optional(v.boolean()),
        cameraAuto: v.optional(v.boolean()),
      }),
      v.check((value) => tellsMore(value)),
    ),
    action('autoDirector', ['selectClasses'], { classNames: names }),
    action('autoDirector', ['selectCars', 'selectDrivers', 'selectTeams'], { values: names }),
    v.pipe(
      action('autoDirector', ['setSituationCamera'], {
        situation: v.picklist(cameraSituations),
        camera: v.optional(v.picklist(CAMERA_TYPES)),
        enabled: v.optional(v.boolean()),
        dwellSec: v.optional(decimal(0, 120)),
      }),
      v.check(({ camera, enabled, dwellSec }) => tellsMore({ camera, enabled, dwellSec })),
    ),
  ]),
  flag: v.union([action('flag', ['clear'], {}), command('flag', { flag: v.picklist(remoteFlags) })]),
  sting: command('sting', { id }),
  popout: v.union([
    action('popout', ['hide'], {}),
    action('popout', ['show', 'fire'], { column: text(1, 32) }),
  ]),
  customGraphic: action('customGraphic', ['show', 'hide', 'toggle', 'take'], { docId: id }),
  hLeaderboard: v.pipe(
    command('hLeaderboard', {
      metric: v.optional(v.picklist(horizontalKeys)),
      topCount: v.optional(whole(0, 30)),
      bottomCount: v.optional(whole(0, 30)),
      cyclePageMs: v.optional(whole(1000, 60_000)),
    }),
    v.check((value) => tellsMore(value)),
  ),
  incident: action('incident', ['jump'], {
    sessionTime: v.pipe(anyNumber, v.minValue(0)),
    carNumber: v.optional(text(1, 8)),
  }),
  stewardMessage: v.pipe(
    command('stewardMessage', {
      text: trimmed,
      cls: v.fallback(v.picklist(stewardMessageClasses), 'official'),
      hold: v.optional(v.boolean()),
      rc: v.optional(v.boolean()),
    }),
    v.transform(({ rc, ...message }) => (rc ? { ...message, rc } : message)),
  ),
  stewardChat: command('stewardChat', {
    text: trimmed,
    important: v.optional(v.boolean()),
    replyToId: v.optional(whole(0, Number.MAX_SAFE_INTEGER)),
  }),
  stewardDirectAir: command('stewardDirectAir', {
    text: v.pipe(v.string(), v.transform(cleanChatText), v.minLength(1), v.maxLength(512)),
  }),
  theme: command('theme', { themeId: id }),
  overlayCue: command('overlayCue', { key: id, mode: v.picklist(['show', 'hold', 'off']) }),
  raceAdmin: command('raceAdmin', { command: v.custom<ChatCommand>(isChatCommand) }),
};

/** Null for anything that guests can't ask for. */
export function parseRemoteCommand(value: unknown): RemoteCommand | null {
  // The kind comes from the guest and is used as a key. Without hasOwn, 'constructor' would find
  // an inherited function instead of a schema.
  if (!isRecord(value) || typeof value.kind !== 'string' || !Object.hasOwn(schemas, value.kind)) return null;
  // The caller gets what the schemas made of the value, with texts trimmed and fallbacks filled
  // in, so it has to go on with the result and not with what came in.
  const checked = v.safeParse(schemas[value.kind as RemoteCommand['kind']], value);
  return checked.success ? checked.output : null;
}

/** Whether a line can be made of it that may be typed into the simulator. */
function isChatCommand(value: unknown): boolean {
  // Only known to be an object at this point; the cast below proves nothing about its fields. The
  // chat line is built on trial, and a value that makes this throw counts as refused.
  if (!isRecord(value)) return false;
  try {
    return isAcceptedChatCommand(simChatCommand(value as unknown as ChatCommand));
  } catch {
    return false;
  }
}
