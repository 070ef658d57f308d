// What the sting engine hands to those who draw stings. It decides what plays and when; all below is fetched at need.
import type { Partner } from '#common/domain/scene/partners/partners.ts';
import type { TakeoverPreset } from '#common/domain/scene/stings/presets.ts';
import type { StingFire } from '#common/domain/scene/stings/section.ts';
import type { FlagMoment, StingKind } from '#common/domain/stings.ts';
import type { Translate } from '#common/lib/translateType.ts';
import type { TakeoverPhases } from '../../../logic/stings/takeoverPhases.ts';
import type { StingTimeline } from './pictures/stingTimeline.ts';

/** "live": back from the replay, and at flags. */
export type StingDirection = 'replay' | 'live';

/** For one full-screen style. */
export interface StingStyleContext {
  /** All layers stand in here; it is emptied when the sting ends. */
  readonly root: HTMLElement;
  readonly dir: StingDirection;
  /** It marks a flag, not a replay. */
  readonly atFlag: boolean;
  readonly t: TakeoverPhases;
  /** Always "#rrggbb": styles append their transparency. */
  readonly accent: string;
  readonly ink: string;
  /** Empty when hidden. */
  readonly label: string;
  /** The moment's own word, for styles that can't do without one. */
  readonly fallbackLabel: string;
  readonly hideLabel: boolean;
  readonly brandText: string;
  /** Five rows of words; the third is empty. */
  readonly wallRows: readonly string[];
  readonly eventText: string;
  readonly subject: { readonly carNumber: string; readonly surname: string } | null;
  readonly tr: Translate;
  readonly imperial: boolean;
  /** A partner's logo beside the label. */
  readonly inlineLogo: string | null;
  /** A partner's plate takes the place below the label. */
  readonly hasPlate: boolean;
  /** Absent: the product's mark; null: none. */
  readonly logoSrc?: string | null;
  /** The outline of the session's track, and its name. */
  readonly venuePath?: string;
  readonly venueLabel?: string;
  /** All that moves goes through here: it can be held for a still picture, and ends with the sting. */
  readonly run: StingTimeline['run'];
}

/** Builds the layers and starts their animations, once for each sting. */
export type StingPainter = (context: StingStyleContext) => void;

export interface TakeoverStingProps {
  readonly preset: TakeoverPreset;
  readonly partners: readonly Partner[];
  readonly dir: StingDirection;
  /** As the viewers know it. */
  readonly subjectCarNumber?: string;
  readonly subjectCarIdx?: number;
  readonly incident?: StingFire['incident'];
  /** The flag that it marks; absent around replays. */
  readonly moment?: FlagMoment;
  /** The moment's colour, where the operator has chosen one. */
  readonly stateAccent?: string;
  readonly muted?: boolean;
  /** A picture of the cover that stays and never ends. */
  readonly still?: boolean;
  readonly onDone: () => void;
}

export interface StingBandProps {
  readonly kind: StingKind;
  readonly logo: 'qor' | 'league' | null;
  readonly still?: boolean;
}

export interface ZebStingProps {
  readonly kind: StingKind | 'finalLap';
  readonly label: string;
}

export interface FerroFlagStingProps {
  readonly kind: FlagMoment | 'finalLap' | 'red';
  /** Green again after a caution. */
  readonly restart?: boolean;
}

export interface FerroPenaltyFlashProps {
  /** A flag has the place; penalties wait. */
  readonly busy: boolean;
  readonly holdMs: number;
}
