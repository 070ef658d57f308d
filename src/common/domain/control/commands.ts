// Commands that keys, control surfaces and sequences can run: one table of ids, groups and order.

export const COMMAND_GROUPS = [
  'overlays',
  'customGraphics',
  'popouts',
  'stings',
  'cameras',
  'cameraGroups',
  'transport',
  'autoDirector',
  'sequences',
  'media',
  'app',
] as const;

export type CommandGroup = (typeof COMMAND_GROUPS)[number];

/** A key with its modifiers, as the scene configuration stores it. */
export interface HotkeyBinding {
  /** The keyboard event's code: KeyA, Digit1, Numpad3. */
  code: string;
  ctrl?: boolean;
  alt?: boolean;
  shift?: boolean;
  label: string;
  /** Works in other programs too. */
  global?: boolean;
}

/** Null means unbound on purpose: the command's own default key is off. */
export type HotkeyBindings = Record<string, HotkeyBinding | null>;
