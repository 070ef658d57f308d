// A graphic that comes ready with the program, for operators to make their own from.
import type { GraphicDesign } from '../document/format/document.ts';

/** English, German, Spanish, Portuguese. */
export type InFour = readonly [en: string, de: string, es: string, pt: string];

/** Kinds of graphics, and looks of one league or one design. */
export type TemplateCategory =
  | 'basic'
  | 'lowerThirds'
  | 'info'
  | 'popups'
  | 'towers'
  | 'results'
  | 'stream'
  | 'moments'
  | 'championship'
  | 'social'
  | 'qorClassic'
  | 'qorBroadcastV2'
  | 'tamsarLook'
  | 'plovLook'
  | 'rastilLook'
  | 'drovanLook'
  | 'kelpLook';

/** What it does on air. */
export type TemplatePurpose =
  'events' | 'timing' | 'driver' | 'session' | 'results' | 'sponsors' | 'championship' | 'social';

/** Graphics of different kinds that go together. */
export type TemplatePack = 'f1' | 'aurora' | 'editorial' | 'midnight' | 'pulse';

export interface LibraryTemplate {
  readonly id: string;
  /** Keys of its name and its description; `templateTexts` has the texts. */
  readonly labelKey: string;
  readonly descKey: string;
  readonly name: InFour;
  /** What it is good for, and when, in one line. */
  readonly about: InFour;
  readonly category: TemplateCategory;
  readonly purpose: TemplatePurpose;
  readonly pack?: TemplatePack;
  /** The tables that its values come from; whoever makes a graphic from it brings them along. */
  readonly customData?: 'kelpDrivingFactors';
  /** Never changed: a graphic is made from a copy. */
  readonly doc: GraphicDesign;
}
