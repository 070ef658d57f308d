import { isPylonFamilyTheme } from '../../themes/lookup.ts';
import { chosenColour } from '../chosenColour.ts';
import { onlyIf } from '../onlyIf.ts';
import { RACE_STATES, type RaceState } from '../raceStates.ts';
import {
  bool,
  counter,
  decimal,
  field,
  filledText,
  idOrNull,
  int,
  list,
  map,
  oneOf,
  optional,
  orNull,
  orZero,
  record,
  required,
  same,
  section,
  text,
  type ValueOf,
  whenTrue,
  whole,
} from '../section.ts';
import { takeoverInterval } from '../takeoverInterval.ts';
import { variant } from '../variant.ts';
import type { Partner } from './partners.ts';

const video = record(
  {
    /** A path on this machine's server or a web address; "" = no video yet. */
    url: field('', (value) => {
      const url = typeof value === 'string' ? value.trim() : '';
      return /^https?:/i.test(url) || !/^[a-z][a-z0-9+.-]*:/i.test(url) ? url : undefined;
    }),
    durationMs: orZero(int(0, 1000, 30_000)),
    width: int(0, 0, 8192),
    height: int(0, 0, 8192),
    /** The tower's rows, or all of it. */
    coverage: oneOf(['rows', 'tower']),
    fit: oneOf(['cover', 'contain']),
    /** Where a held takeover stands still. */
    holdAtMs: optional(int(0, 0, 30_000)),
  },
  (clip) =>
    clip.holdAtMs === undefined ? clip : { ...clip, holdAtMs: Math.min(clip.holdAtMs, clip.durationMs) },
);
export type TakeoverVideo = ValueOf<typeof video>;

const logoScale = optional(onlyIf(decimal(1, 0.5, 2), (scale) => scale !== 1));

const preset = record({
  id: required(filledText(64)),
  name: text(80),
  style: oneOf(['wipe', 'panel', 'ribbon', 'signature', 'video']),
  accent: chosenColour(),
  ink: chosenColour(),
  label: optional(filledText(60)),
  /** Stored only when it is off. */
  eventFromSession: optional(onlyIf(bool(true), (on) => !on)),
  sponsors: list(record({ partnerId: required(filledText(64)), slot: oneOf(['corner', 'plate']) })),
  /** Shows one sponsor at a time, the next with each play. */
  rotate: whenTrue(),
  logoScale,
  cornerLogoScale: logoScale,
  video: optional(video),
});
export type BoardTakeoverPreset = ValueOf<typeof preset>;

const previewFire = variant('kind', {
  preset: { presetId: required(filledText(64)), nonce: required(counter()) },
  state: { state: required(oneOf(RACE_STATES)), nonce: required(counter()) },
});

/** A partner's piece that fills the timing tower for a moment. Whatever names a preset that is gone is forgotten. */
export const boardTakeover = section(
  {
    enabled: bool(false),
    /** Also on towers without a takeover of their own. */
    anyBoard: bool(false),
    intervalSec: takeoverInterval(),
    presets: list(preset),
    /** The presets that the timer plays in turn; empty = the one of `presetId`. */
    rotation: list(filledText(64), { by: same }),
    /** The presets offered for firing by hand; empty = all. */
    manual: list(filledText(64), { by: same }),
    presetId: idOrNull(),
    fireTarget: idOrNull(),
    /** What follows a wipe of the race state. */
    stateSponsors: whole(map(record({ on: bool(false), presetId: idOrNull() }), { keys: RACE_STATES })),
    fire: counter(),
    held: bool(false),
    /** A rehearsal: only preview pages play it. */
    previewFire: orNull(previewFire),
  },
  (value) => {
    const ids = new Set(value.presets.map((one) => one.id));
    const known = (id: string): boolean => ids.has(id);
    const knownOrNull = (id: string | null): string | null => (id !== null && known(id) ? id : null);
    const rehearsal = value.previewFire;
    return {
      ...value,
      rotation: value.rotation.filter(known),
      manual: value.manual.filter(known),
      presetId: knownOrNull(value.presetId),
      fireTarget: knownOrNull(value.fireTarget),
      stateSponsors: Object.fromEntries(
        Object.entries(value.stateSponsors).map(([state, entry]) => [
          state,
          { ...entry, presetId: knownOrNull(entry.presetId) },
        ]),
      ),
      previewFire: rehearsal?.kind === 'preset' && !known(rehearsal.presetId) ? null : rehearsal,
    };
  },
);
export type BoardTakeover = ValueOf<typeof boardTakeover>;

/** Whether the tower of this look can show takeovers. */
export function takeoverAvailable(themeId: string, { anyBoard }: Pick<BoardTakeover, 'anyBoard'>): boolean {
  return anyBoard || isPylonFamilyTheme(themeId);
}

/** The presets that the timer plays in turn. */
export function takeoverRotation({ presets, rotation, presetId }: BoardTakeover): BoardTakeoverPreset[] {
  const ids = rotation.length || presetId === null ? rotation : [presetId];
  return presetsOf(presets, ids);
}

/** The presets offered for firing by hand. */
export function takeoverManualPresets({ presets, manual }: BoardTakeover): readonly BoardTakeoverPreset[] {
  return manual.length ? presetsOf(presets, manual) : presets;
}

/** The preset that the fire button plays. */
export function takeoverFireTarget(section: BoardTakeover): BoardTakeoverPreset | undefined {
  const offered = takeoverManualPresets(section);
  return offered.find((one) => one.id === section.fireTarget) ?? offered[0];
}

/** The video that a preset plays; one of another style may still have its old one. */
export function playableVideo({ style, video }: BoardTakeoverPreset): TakeoverVideo | undefined {
  return style === 'video' && video?.url && video.durationMs > 0 ? video : undefined;
}

interface PartnersShow {
  readonly boardTakeover: BoardTakeover;
  readonly partners: readonly Partner[];
}

/** Whether the fire button has something to show. */
export function canFireTakeover({ boardTakeover, partners }: PartnersShow): boolean {
  const target = takeoverFireTarget(boardTakeover);
  return target !== undefined && hasContent(target, partners);
}

/** What may play when nobody presses a key: without the presets that have nothing to show yet. */
export function unattendedTakeover({ boardTakeover, partners }: PartnersShow): BoardTakeover {
  const filled = boardTakeover.presets.filter((one) => hasContent(one, partners)).map(({ id }) => id);
  return {
    ...boardTakeover,
    rotation: takeoverRotation(boardTakeover)
      .map(({ id }) => id)
      .filter((id) => filled.includes(id)),
    presetId: null,
    stateSponsors: Object.fromEntries(
      Object.entries(boardTakeover.stateSponsors).filter(
        ([, { presetId }]) => presetId !== null && filled.includes(presetId),
      ),
    ),
  };
}

/** A new preset would cover the board with the event's name only. */
function hasContent(preset: BoardTakeoverPreset, partners: readonly Partner[]): boolean {
  if (preset.label || playableVideo(preset)) return true;
  return preset.sponsors.some(({ partnerId }) =>
    partners.some(({ id, logo, name }) => id === partnerId && (logo || name)),
  );
}

/** The preset that follows the wipe of this race state. */
export function stateFollowPreset({ stateSponsors }: BoardTakeover, state: RaceState): string | null {
  const entry = stateSponsors[state];
  return entry?.on ? entry.presetId : null;
}

function presetsOf(presets: readonly BoardTakeoverPreset[], ids: readonly string[]): BoardTakeoverPreset[] {
  return ids.flatMap((id) => presets.find((one) => one.id === id) ?? []);
}
