// The graphics of the set, by the moment of the broadcast that they serve.
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { type NorvaneCard, type NorvaneCards, norvaneCardParts } from '#common/domain/scene/norvane/cards.ts';

export const cardGroups = ['before', 'racing', 'moments', 'after', 'history'] as const;
type CardGroup = (typeof cardGroups)[number];

interface StudioCard {
  readonly overlay: OverlayKey;
  readonly group: CardGroup;
  /** It fills the picture: there is nothing to come closer to. */
  readonly isBoard?: true;
  /** It draws the track, and shows nothing on one without a drawing. */
  readonly needsTrack?: true;
  /** It shows more with the time. */
  readonly moves?: true;
}

/** In the order of the menu. */
// biome-ignore format: one card a line
export const studioCards = {
  trackIntro: { overlay: 'norvane-track-intro', group: 'before', isBoard: true, needsTrack: true, moves: true },
  trackFacts: { overlay: 'norvane-track-facts', group: 'before', needsTrack: true },
  pitStrategy: { overlay: 'norvane-pit-strategy', group: 'before', isBoard: true, moves: true },
  tower: { overlay: 'leaderboard', group: 'racing' },
  bugBar: { overlay: 'status', group: 'racing' },
  driverCard: { overlay: 'driver-card', group: 'racing' },
  battle: { overlay: 'battle', group: 'racing' },
  pitStop: { overlay: 'pit-popup', group: 'moments' },
  fastestLap: { overlay: 'fastest-lap', group: 'moments' },
  raceControl: { overlay: 'penalty', group: 'moments' },
  results: { overlay: 'results', group: 'after', isBoard: true },
  lastHere: { overlay: 'norvane-last-here', group: 'history' },
  career: { overlay: 'norvane-career', group: 'history' },
  championship: { overlay: 'norvane-championship', group: 'history' },
  headToHead: { overlay: 'norvane-head-to-head', group: 'history' },
} as const satisfies { readonly [C in NorvaneCard]: StudioCard };

export const cardIds = Object.keys(studioCards) as readonly NorvaneCard[];
export const cardOverlays: readonly OverlayKey[] = cardIds.map((card) => studioCards[card].overlay);

export function studioCard(card: NorvaneCard): StudioCard {
  return studioCards[card];
}

export function cardsOf(group: CardGroup): readonly NorvaneCard[] {
  return cardIds.filter((card) => studioCards[card].group === group);
}

export type StudioTab = 'overview' | 'series' | NorvaneCard;

export function isStudioTab(value: string | undefined): value is StudioTab {
  return value === 'overview' || value === 'series' || cardIds.some((card) => card === value);
}

/** How many parts of a card are on, and how many there are. */
export function partsCount({ off }: NorvaneCards, card: NorvaneCard): { n: number; m: number } {
  const m = norvaneCardParts[card].length;
  return { n: m - off.filter((key) => key.startsWith(`${card}.`)).length, m };
}
