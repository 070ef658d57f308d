// A look, and what waits to go on air with it.
import type { ApplicableTheme } from '#common/domain/themes/themeChanges.ts';

export interface CustomTheme extends ApplicableTheme {
  readonly name: string;
  /** ISO times. */
  readonly createdAt?: string;
  readonly updatedAt?: string;
  readonly derivedFrom?: {
    readonly kind: 'builtin' | 'custom' | 'bundle';
    readonly sourceId: string;
    readonly sourceName?: string;
    readonly bundleId?: string;
    /** Viewers had it when this one was begun from it. */
    readonly wasOnAir?: true;
    /** The id of the league that it is for. */
    readonly league?: string;
  };
}

export interface BundleTheme {
  readonly theme: CustomTheme;
  readonly bundleId: string;
  readonly bundleName: string;
}

export interface PendingPatch {
  readonly path: readonly string[];
  /** What it was made against. */
  readonly base?: unknown;
  /** None: it is taken away. */
  readonly value?: unknown;
  /** The overlay in whose settings it was made. */
  readonly from?: string;
}

/** By the path as text. */
export interface StagedChanges {
  readonly sting?: Readonly<Record<string, PendingPatch>>;
  readonly raceDay?: Readonly<Record<string, PendingPatch>>;
}

/** What one undo takes back, wherever it was changed. */
export interface LookDraft {
  readonly look: CustomTheme;
  readonly staged: StagedChanges;
}
