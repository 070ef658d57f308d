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
}

export type Show = (config: SceneConfig, look: OverlayLook) => boolean;

interface When {
  /** Else the row isn't there. */
  readonly show?: Show;
  /** There, but greyed: the overlay, as it is drawn now, leaves the setting aside. */
  readonly unused?: (look: OverlayLook) => boolean;
}

interface Value<K extends string, V> extends When {
  readonly kind: K;
  readonly labelKey: string;
  readonly tipKey?: string;
  readonly get: (config: SceneConfig) => V;
  readonly set: (value: V, setters: SceneSetters) => void;
}

export type RowItem = { readonly value: string } & (
  | { readonly labelKey: string }
  /** Names that are the same in all languages. */
  | { readonly label: string }
);

export interface StepperRow extends Value<'stepper', number> {
  readonly min: number;
  readonly max: number | ((config: SceneConfig) => number);
  readonly step?: number;
  readonly unit?: string;
  readonly decimals?: number;
}
export interface SelectRow extends Value<'select', string> {
  readonly options: readonly RowItem[];
}
export interface SliderRow extends Value<'slider', number> {
  readonly min: number;
  readonly max: number;
  readonly step?: number;
  readonly unit?: string;
}
export interface TextRow extends Value<'text', string> {
  /** So many letters at most. */
  readonly max: number;
  readonly placeholderKey?: string;
}
/** Some of the items, in an order of the operator's own. */
export interface OrderRow extends Value<'order', readonly string[]> {
  readonly items: readonly RowItem[];
}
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
export type QuickSettingRow = Value<'check', boolean> | StepperRow | SelectRow;
export type ValueRow = QuickSettingRow | SliderRow | TextRow | Value<'colour', string> | OrderRow;
export type FormRow = ValueRow | WordsRow | OwnRow;
