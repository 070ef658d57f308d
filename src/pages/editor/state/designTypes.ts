// What operators make, in their words. The home offers these kinds, the gallery is filtered by them, cards name them.
import type { GraphicKind } from '#common/document/format/document.ts';
import { findOverlay } from '#common/domain/overlays/lookup.ts';
import type { OverlaySuite } from '#common/domain/overlays/registry.ts';
import type { Translate } from '#common/lib/translateType.ts';
import type { IconName } from '../../core/ui/icons.ts';

// biome-ignore format: one kind a line
const kinds = [
  { id: 'broadcast', icon: 'device-desktop' },
  { id: 'lowerThird', icon: 'design-lower-third' },
  { id: 'leaderboard', icon: 'design-tower' },
  { id: 'popup', icon: 'picture-in-picture' },
  { id: 'fullScreen', icon: 'design-full' },
  { id: 'sting', icon: 'design-sting' },
  { id: 'stream', icon: 'design-stream' },
  { id: 'sponsor', icon: 'tag' },
  { id: 'results', icon: 'trophy' },
  { id: 'social', icon: 'photo' },
] as const satisfies readonly { id: 'broadcast' | GraphicKind; icon: IconName }[];

export type DesignTypeId = (typeof kinds)[number]['id'];

export interface DesignType {
  readonly id: DesignTypeId;
  readonly icon: IconName;
  readonly labelKey: string;
  /** What it is good for, in one line. */
  readonly hintKey: string;
}

/** In the order of the home. "broadcast" is a look, all others are graphics. */
export const designTypes: readonly DesignType[] = kinds.map((kind) => ({
  ...kind,
  labelKey: `control.studio.designType.${kind.id}`,
  hintKey: `control.studio.designType.${kind.id}.hint`,
}));

export function findDesignType(id: string | null | undefined): DesignType | undefined {
  return designTypes.find((type) => type.id === id);
}

/** Its name, and what it is looked for as. */
export function wordsOfKind(t: Translate, kind: DesignTypeId): string {
  const name = t(`control.studio.designType.${kind}`);
  return kind === 'lowerThird' ? `${name} ${t('control.studio.designType.lowerThird.terms')}` : name;
}

const typeOfSuite: Readonly<Record<OverlaySuite, DesignTypeId>> = {
  timing: 'leaderboard',
  driver: 'lowerThird',
  session: 'popup',
  popup: 'popup',
  takeover: 'fullScreen',
  oval: 'popup',
  league: 'results',
};

/** Where the group of the overlay doesn't tell. */
const typeOfOverlay: Readonly<Record<string, DesignTypeId | undefined>> = {
  results: 'results',
  podium: 'results',
  grid: 'results',
  'series-logo': 'sponsor',
  'battle-card': 'fullScreen',
  battle: 'popup',
  telemetry: 'popup',
  'sector-info': 'popup',
  'corner-bug': 'popup',
  stings: 'sting',
};

/** The kind of a built-in overlay; null for an unknown key. */
export function designTypeOfOverlay(key: string): DesignTypeId | null {
  const suite = findOverlay(key)?.suite;
  return typeOfOverlay[key] ?? (suite ? typeOfSuite[suite] : null);
}
