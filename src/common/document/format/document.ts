// A custom graphic: drafts, published graphics, templates and what bundles carry all have this form.
import type { DataBinding } from '../../domain/data/binding.ts';
import type { RegionClaim } from '../../domain/regions.ts';
import type { SceneConfig } from '../../domain/scene/sceneConfig.ts';
import type { VisibilityCondition } from '../visibility.ts';
import type { GraphicElement } from './elements.ts';
import type { MotionPresetId } from './motion.ts';
import type { ColourValue, Point, Size, StyleSpec } from './style.ts';

/** Languages that texts can have a version for. */
export type DocLanguage = NonNullable<SceneConfig['language']>;
export const docLanguages: readonly DocLanguage[] = ['en', 'de', 'es', 'pt-BR'];

type Scalar = string | number | boolean;

/** Something that happens in the race and shows a part of the graphic for a while. */
export interface GraphicTrigger {
  readonly id: string;
  /** "car": fires for each car by itself. */
  readonly scope?: 'session' | 'car';
  /** Fires when this value changes. */
  readonly source: DataBinding;
  /** Values kept from the moment it fired. */
  readonly snapshot?: readonly { readonly key: string; readonly binding: DataBinding }[];
  readonly fireOn?: readonly Scalar[];
  readonly ignore?: readonly Scalar[];
  readonly holdMs?: number;
  readonly settleMs?: number;
  readonly retrigger?: 'restart' | 'ignore' | 'queue';
  readonly initial?: 'ignore' | 'fire';
  readonly once?: 'session';
  readonly onSessionChange?: 'reset' | 'keep';
  readonly every?: { readonly sec: number; readonly whileRunning?: true };
  readonly maxCars?: number;
  readonly holdWhile?: VisibilityCondition;
  readonly armedWhile?: VisibilityCondition;
}

/** Style fields that a colour control can set. */
export const controlColourProps = ['fill', 'colorStyle', 'borderColorStyle'] as const;
/** What an option of a choice may change; of the style only the fields that it names. */
export const patchableFields = ['frame', 'style', 'off', 'text', 'format', 'rowCount'] as const;

export interface ControlTarget {
  readonly elementId: string;
}

export interface ControlOption {
  readonly id: string;
  readonly label: string;
  readonly patches: readonly {
    readonly elementId: string;
    readonly set: Readonly<Partial<Record<(typeof patchableFields)[number], unknown>>>;
  }[];
}

/** A setting that the operator changes without opening the design. */
export type QuickControl = {
  readonly id: string;
  readonly label: string;
  /** Not offered while the graphic is on air. */
  readonly live?: false;
} & (
  | {
      readonly kind: 'color';
      readonly targets: readonly (ControlTarget & { readonly prop: (typeof controlColourProps)[number] })[];
    }
  | { readonly kind: 'toggle' | 'image'; readonly targets: readonly ControlTarget[] }
  | { readonly kind: 'text'; readonly targets: readonly ControlTarget[]; readonly maxLength?: number }
  | {
      readonly kind: 'dataField';
      readonly targets: readonly ControlTarget[];
      readonly fields: readonly DataBinding[];
    }
  | {
      readonly kind: 'motion';
      readonly targets: readonly ControlTarget[];
      readonly presets: readonly MotionPresetId[];
    }
  | { readonly kind: 'choice'; readonly options: readonly ControlOption[]; readonly value?: string }
);

export const componentPropertyKinds = ['text', 'toggle', 'image', 'color', 'dataField'] as const;
export type ComponentPropertyKind = (typeof componentPropertyKinds)[number];

/** Which revision of a component the group shows. */
export interface ComponentLink {
  readonly sourceId: string;
  readonly revisionId: string;
  /** The revision that this one was made from. */
  readonly basedOn?: string;
  /** One for each member. */
  readonly slots: readonly { readonly slotId: string; readonly elementId: string }[];
  readonly variant?: string;
  /** By the id of the property. */
  readonly props?: Readonly<Record<string, string | boolean | ColourValue | DataBinding>>;
}

/** What can be changed about a component without leaving it. */
export interface ComponentSpec {
  readonly properties?: readonly {
    readonly id: string;
    readonly label: string;
    readonly kind: ComponentPropertyKind;
    readonly targets: readonly { readonly slotId: string }[];
  }[];
  readonly variants?: readonly {
    readonly id: string;
    readonly label: string;
    readonly overrides: readonly {
      readonly slotId: string;
      readonly style?: StyleSpec;
      readonly hide?: boolean;
      readonly text?: string;
    }[];
  }[];
}

/** Elements that the editors move together. */
export interface ElementGroup {
  readonly id: string;
  readonly name: string;
  readonly elementIds: readonly string[];
  /** The list in whose row the members stand. */
  readonly repeaterId?: string;
  readonly component?: ComponentLink;
  readonly spec?: ComponentSpec;
}

export interface SequenceStep {
  readonly id: string;
  /** Elements and groups. */
  readonly targets: readonly string[];
  /** After the end of the step before, or with its start. */
  readonly start?: 'after' | 'with';
  readonly offsetMs?: number;
  readonly holdMs: number;
  /** Until the end of the sequence. */
  readonly stay?: boolean;
}

/** Shows parts of the graphic one after another. */
export interface GraphicSequence {
  readonly steps: readonly SequenceStep[];
  readonly loop?: boolean;
  readonly loopGapMs?: number;
  readonly startOn?: 'show' | { readonly trigger: string };
}

export interface RaceDaySettings {
  /** How the overlays board calls the graphic. */
  readonly boardName?: string;
  /** "pick": the operator names the car on the day. */
  readonly follow?: 'focused' | 'pick' | 'none';
}

/** What a template holds; the rest is added when a graphic is made from it. */
export interface GraphicDesign {
  readonly box: Size;
  /** Where the box lies on the picture. */
  readonly anchor?: Point;
  readonly canvas?: Size;
  readonly canvasOnAir?: boolean;
  /** Between the entrances of one element and the next. */
  readonly stagger?: { readonly stepMs: number };
  readonly motion?: 'full' | 'reduced' | 'off';
  readonly elements: readonly GraphicElement[];
  readonly triggers?: readonly GraphicTrigger[];
  readonly controls?: readonly QuickControl[];
  readonly groups?: readonly ElementGroup[];
  readonly sequence?: GraphicSequence;
}

/** What operators begin a graphic as. Its shape doesn't always tell. */
export const graphicKinds = [
  'lowerThird',
  'leaderboard',
  'popup',
  'fullScreen',
  'sting',
  'stream',
  'sponsor',
  'results',
  'social',
] as const;
export type GraphicKind = (typeof graphicKinds)[number];

export interface GraphicDoc extends GraphicDesign {
  readonly id: string;
  readonly slug: string;
  readonly name: string;
  readonly schemaVersion?: number;
  /** Of the texts; English when absent. */
  readonly language?: DocLanguage;
  /** The graphic that this one is another size or look of. */
  readonly variantOf?: string;
  readonly begunAs?: GraphicKind;
  /** Published to play at a moment of the show: nobody switches it on for longer. */
  readonly isSting?: boolean;
  /** How long it then stands before it leaves, in ms. */
  readonly stingMs?: number;
  readonly region?: RegionClaim;
  readonly assets?: readonly { readonly id: string; readonly dataUrl: string }[];
  readonly raceDay?: RaceDaySettings;
  /** ISO times. */
  readonly createdAt?: string;
  readonly updatedAt?: string;
}
