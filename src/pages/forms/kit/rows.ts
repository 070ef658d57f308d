// A form is a table of rows: what each says, reads and writes. `settingsForm` draws it.
import type { ComponentType } from 'react';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { SceneSetters } from '../../core/scene/sceneSetters.ts';

export interface OverlayFormProps {
  readonly overlayKey: string;
}

/** How the overlay is drawn now. */
export interface OverlayLook {
  readonly themeId: string;
  /** A published design stands in its place. */
  readonly isReplaced: boolean;
  /** That design has a list whose pop-out goes by the tower's settings. */
  readonly followsPopout?: boolean;
}

export type Show = (config: SceneConfig, look: OverlayLook) => boolean;

interface When {
  /** Else the row isn't there. */
  readonly show?: Show;
  /** There, but greyed: the overlay, as it is drawn now, leaves the setting aside. */
  readonly unused?: (look: OverlayLook) => boolean;
}

export type RowItem = { readonly value: string } & (
  | { readonly labelKey: string }
  /** Names that are the same in all languages. */
  | { readonly label: string }
);

/** What sets a value, by its kind. `FormControl` draws it. */
export interface Controls {
  readonly check: { readonly kind: 'check' };
  readonly stepper: {
    readonly kind: 'stepper';
    readonly min: number;
    readonly max: number;
    readonly step?: number;
    readonly unit?: string;
    readonly decimals?: number;
    /** Of those that are always written, even when they are 0. */
    readonly leastDecimals?: number;
  };
  readonly select: { readonly kind: 'select'; readonly options: readonly RowItem[] };
  readonly slider: {
    readonly kind: 'slider';
    readonly min: number;
    readonly max: number;
    readonly step?: number;
    readonly unit?: string;
  };
  readonly text: {
    readonly kind: 'text';
    /** So many letters at most. */
    readonly max?: number;
    readonly placeholderKey?: string;
  };
  readonly colour: { readonly kind: 'colour' };
  /** Some of the items, in an order of the operator's own. */
  readonly order: { readonly kind: 'order'; readonly items: readonly RowItem[] };
}
export type ControlKind = keyof Controls;

/** What each kind sets. */
export interface ControlValues {
  readonly check: boolean;
  readonly stepper: number;
  readonly select: string;
  readonly slider: number;
  readonly text: string;
  readonly colour: string;
  readonly order: readonly string[];
}
/** One value of a record: `R` is what it is read from, `W` what writes it. */
export type Setting<R, W, K extends ControlKind = ControlKind> = {
  [Kind in K]: Controls[Kind] & {
    readonly labelKey: string;
    readonly tipKey?: string;
    readonly get: (record: R) => ControlValues[Kind];
    readonly set: (value: ControlValues[Kind], to: W) => void;
    /** What the rest of the record decides: bounds, options. */
    readonly depends?: (record: R) => Partial<Controls[Kind]>;
  };
}[K];

/** A row for any record: `RecordRows` draws a table of them. */
export type RecordRow<R, W, K extends ControlKind = ControlKind> = Setting<R, W, K> & {
  /** Else the row isn't there. */
  readonly show?: (record: R) => boolean;
};

/** A row for the settings of the show, outside the form of an overlay. */
export type SceneSetting = RecordRow<SceneConfig, SceneSetters>;

type SceneRow<K extends ControlKind> = Setting<SceneConfig, SceneSetters, K> & When;
export type StepperRow = SceneRow<'stepper'>;
export type SelectRow = SceneRow<'select'>;
export type TextRow = SceneRow<'text'>;

interface WordsRow extends When {
  readonly kind: 'head' | 'note' | 'warning';
  readonly textKey: string;
  readonly vars?: (config: SceneConfig) => Readonly<Record<string, string | number>>;
}
interface OwnRow extends When {
  readonly kind: 'own';
  readonly Content: ComponentType<OverlayFormProps>;
  /** Those that it draws, so that searches find them. */
  readonly rows?: readonly FormRow[];
}

/** Few enough to stand in the way of nobody during a show. */
export type QuickSettingRow = SceneRow<'check' | 'stepper' | 'select'>;
export type ValueRow = SceneRow<ControlKind>;
export type FormRow = ValueRow | WordsRow | OwnRow;
