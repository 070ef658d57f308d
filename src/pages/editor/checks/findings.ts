// What the checks before air answer.

import type { GraphicDoc } from '#common/document/format/document.ts';
import type { TextVars } from '#common/lib/translateType.ts';
import type { ElementRef } from '../doc/elements.ts';
import type { LookEdit } from '../look/edits.ts';

/** A text with what it names. */
export interface FindingText {
  readonly key: string;
  /** Its key when `count` is 1. */
  readonly one?: string;
  readonly vars?: TextVars;
  /** Keys themselves. */
  readonly labels?: Readonly<Record<string, string>>;
}

/** Where "Show me" leads. */
export type FindingPlace =
  | { readonly kind: 'layout' | 'overlay'; readonly overlayKey: string }
  | { readonly kind: 'save' | 'theme' | 'overview' | 'output' };

/** What one press puts right. */
export interface Mend {
  /** On its key. */
  readonly labelKey: string;
  /** What it does. */
  readonly hintKey: string;
  /** The very same graphic when there is nothing to mend any more. */
  readonly apply: (doc: GraphicDoc) => GraphicDoc;
}

/** What rules are about, as lists show them: what belongs together stands together. */
export const checkFamilies = [
  'saved',
  'links',
  'document',
  'data',
  'limits',
  'uploads',
  'fonts',
  'theme',
  'contrast',
  'textContrast',
  'imageContrast',
  'panels',
  'textSize',
  'names',
  'nameRoom',
  'rowTexts',
  'textOffCanvas',
  'titleSafe',
  'overlap',
  'sameDriver',
  'variants',
  'blink',
  'timing',
  'animation',
  'sweep',
  'blur',
  'renderCost',
  'sampleData',
] as const;
export type CheckFamily = (typeof checkFamilies)[number];

export interface PreflightFinding {
  /** Once in a report. */
  readonly id: string;
  /** Of its rule. Null: nothing is said about it while all is in order. */
  readonly check: CheckFamily | null;
  readonly category: 'assets' | 'save' | 'layout' | 'motion' | 'fidelity';
  /** "disclosable": may go on air once the operator has confirmed it. */
  readonly severity: 'blocking' | 'disclosable' | 'advisory';
  readonly text: FindingText;
  /** What viewers would see. */
  readonly onAir?: FindingText;
  readonly overlayKey?: string;
  readonly place: FindingPlace;
  readonly items?: readonly ElementRef[];
  /** The best first. Each was tried: with it the rules find less than before. */
  readonly mends?: readonly Mend[];
  /** The same where the look has to change. */
  readonly lookMend?: { readonly hintKey: string; readonly apply: LookEdit };
  readonly opens?: { readonly labelKey: string; readonly section: string; readonly sub: string };
  /** The case of the stress test that it came from. */
  readonly scenario?: string;
  /** Matters once the graphic is switched on. */
  readonly whenOn?: true;
}

export const costLevels = ['light', 'medium', 'heavy'] as const;
export type CostLevel = (typeof costLevels)[number];
export const costParts = ['blurs', 'animations', 'clips', 'cells', 'filterBlurs', 'shadows'] as const;
export type CostPart = (typeof costParts)[number];

/** What a graphic costs the machine to draw. */
export interface GraphicCost {
  readonly overlayKey: string;
  readonly level: CostLevel;
  /** The dearest first. */
  readonly reasons: readonly { readonly part: CostPart; readonly n: number }[];
}

export interface PreflightReport {
  /** More may be found: nobody knows whether all is in order, or nobody knows yet. */
  readonly unfinished?: 'failed' | 'running';
  readonly findings: readonly PreflightFinding[];
  /** Checks that ran and found nothing. */
  readonly passed: readonly CheckFamily[];
  readonly costs: readonly GraphicCost[];
}

export function findingsOf(
  { findings }: PreflightReport,
  severity: PreflightFinding['severity'],
): readonly PreflightFinding[] {
  return findings.filter((finding) => finding.severity === severity);
}
