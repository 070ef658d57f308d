// The lines of the simulator's race-administration chat, a key each.
import { type ChatCommand, type ChatKind, simChatCommand } from '#common/domain/chat.ts';
import { type IconName, panelIconSet } from '../../core/ui/icons.ts';

/**
 * Describes the one argument that a command may take. The name in "of" is also the property that
 * adminLine writes into the ChatCommand: "laps" with the value 2 becomes { kind: 'pacelaps', laps:
 * 2 }.
 */
export interface AdminField {
  /** The argument that it sets. */
  readonly of: 'laps' | 'seconds' | 'minutes' | 'pct' | 'mode' | 'message';
  /**
   * A number for the counted arguments, a string for "mode" and "message". With options it has to
   * be one of them, as "double" is for restart.
   */
  readonly first: number | string;
  /**
   * adminLine passes a value on without comparing it with these bounds.
   */
  readonly min?: number;
  readonly max?: number;
  readonly unit?: string;
  readonly options?: readonly string[];
}

export interface AdminCommand {
  readonly kind: ChatKind;
  readonly icon: IconName;
  /** Wants a second press. */
  readonly isGrave?: true;
  /**
   * Without it adminLine ignores the value that it is given.
   */
  readonly field?: AdminField;
  /** It is about the chosen car, though it doesn't stand among its penalties. */
  readonly ofCar?: true;
}

/**
 * The type below is derived from this list, and adminCommands is a Record over that type, so a
 * group added here doesn't compile until it has its commands.
 */
export const adminGroups = ['race', 'car', 'session', 'chat'] as const;
export type AdminGroup = (typeof adminGroups)[number];

const icons = panelIconSet;
/**
 * Shared by both commands that take free text. Without "as const" its "of" would widen to string
 * and no longer fit AdminField.
 */
const message = { of: 'message', first: '' } as const;

// biome-ignore format: one key a line
export const adminCommands: Readonly<Record<AdminGroup, readonly AdminCommand[]>> = {
  race: [
    { kind: 'yellow', icon: icons.flag, isGrave: true },
    { kind: 'pacelaps', icon: icons.pace, field: { of: 'laps', first: 2, min: 1, max: 99, unit: 'laps' } },
    { kind: 'restart', icon: icons.restart, field: { of: 'mode', first: 'double', options: ['single', 'double'] } },
    { kind: 'pitclose', icon: icons.pitClose },
    { kind: 'pitopen', icon: icons.pitOpen },
    { kind: 'clearall', icon: icons.clearAll, isGrave: true },
  ],
  car: [
    { kind: 'blackDriveThrough', icon: icons.blackFlag, isGrave: true },
    { kind: 'blackStopGo', icon: icons.blackFlag, isGrave: true },
    { kind: 'blackTimed', icon: 'clock', isGrave: true, field: { of: 'seconds', first: 10, min: 1, max: 3600, unit: 's' } },
    { kind: 'blackLaps', icon: 'refresh', isGrave: true, field: { of: 'laps', first: 1, min: 1, max: 99, unit: 'laps' } },
    { kind: 'eol', icon: icons.eol, isGrave: true },
    { kind: 'waveby', icon: icons.waveby, isGrave: true },
    { kind: 'clear', icon: icons.clear },
    { kind: 'dq', icon: icons.dq, isGrave: true },
    { kind: 'remove', icon: icons.remove, isGrave: true },
  ],
  session: [
    { kind: 'advance', icon: icons.advance, isGrave: true },
    { kind: 'gridset', icon: icons.grid, field: { of: 'minutes', first: 2, min: 1, max: 10, unit: 'min' } },
    { kind: 'gridstart', icon: icons.gridStart, isGrave: true },
    { kind: 'trackstateGet', icon: icons.track },
    { kind: 'trackstateSet', icon: icons.track, isGrave: true, field: { of: 'pct', first: 30, min: -1, max: 100, unit: '%' } },
  ],
  chat: [
    { kind: 'broadcast', icon: icons.broadcast, field: message },
    { kind: 'raceControlMsg', icon: icons.radio, field: message },
    { kind: 'chatAll', icon: icons.chat },
    { kind: 'nchatAll', icon: icons.chatOff },
    { kind: 'spchat', icon: icons.chat },
    { kind: 'nspchat', icon: icons.chatOff },
    { kind: 'showdqs', icon: icons.showdqs, ofCar: true },
    { kind: 'chatDriver', icon: icons.chat, ofCar: true },
    { kind: 'nchatDriver', icon: icons.chatOff, ofCar: true },
    { kind: 'admin', icon: icons.adminGrant, isGrave: true, ofCar: true },
    { kind: 'nadmin', icon: icons.adminRevoke, isGrave: true, ofCar: true },
    { kind: 'help', icon: icons.help },
  ],
};

/** What the panel's keys are called. */
export const adminWords = [
  ...Object.values(adminCommands).flatMap((group) =>
    group.map(({ kind }) => `control.raceadmin.cmd.${kind}`),
  ),
  'control.raceadmin.autostew.title',
];

/** Null while something is missing. */
export function adminLine(
  { kind, field }: AdminCommand,
  value: string | number | undefined,
  driver: string | null,
): string | null {
  // A null or empty driver adds no property at all, while a field always adds its own, even with
  // an undefined value. For blackTimed with the value 10 and no driver this gives { kind:
  // 'blackTimed', seconds: 10 }.
  const command: ChatCommand = { kind, ...(driver && { driver }), ...(field && { [field.of]: value }) };
  try {
    return simChatCommand(command);
  } catch {
    // Any throw of simChatCommand counts as a line that can't be built yet, so callers test for
    // null and need no try of their own.
    return null;
  }
}
