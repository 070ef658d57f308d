// What the checks before air answer.
import type { ElementRef } from '../doc/elements.ts';

/** A text with what it names. */
export interface FindingText {
  readonly key: string;
  /** Its key when `count` is 1. */
  readonly one?: string;
  readonly vars?: Readonly<Record<string, string | number>>;
  /** Keys themselves. */
  readonly labels?: Readonly<Record<string, string>>;
}

/** Where "Show me" leads. */
export type FindingPlace =
  | { readonly kind: 'layout' | 'scene'; readonly scene: string }
  | { readonly kind: 'save' | 'theme' | 'overview' | 'output' };

type ById = Readonly<Record<string, string>>;
interface Ids {
  readonly ids: readonly string[];
}
interface Distance {
  readonly dx: number;
  readonly dy: number;
}

interface FixFields {
  popupShowWhen: { readonly trigger: string };
  closeBattleShowWhen: object;
  removeUnusedUploads: object;
  fitNames: Ids;
  textContrast: { readonly colours: ById; readonly tokens?: ById };
  ruleTextContrast: {
    readonly fixes: readonly { readonly id: string; readonly when: object; readonly colour: string }[];
  };
  shadowText: { readonly shadows: ById };
  panelBehind: { readonly backs: Readonly<Record<string, 'panel' | 'text'>>; readonly radius: number };
  moveIntoPanel: Ids;
  moveInMargin: Distance;
  moveClear: Distance;
  shrinkNames: Ids;
  glowImage: { readonly glows: ById };
  shrinkText: Ids;
  shortenText: Ids;
  slowBlinks: Ids;
}

/** What one press mends. */
export type PreflightFix = { [K in keyof FixFields]: { readonly kind: K } & FixFields[K] }[keyof FixFields];

export interface PreflightFinding {
  /** Once in a report. */
  readonly id: string;
  /** The family of its rule, which has a name of its own. */
  readonly check: string;
  readonly category: 'assets' | 'save' | 'layout' | 'motion' | 'fidelity';
  /** "disclosable": may go on air once the operator has confirmed it. */
  readonly severity: 'blocking' | 'disclosable' | 'advisory';
  readonly text: FindingText;
  /** What viewers would see. */
  readonly onAir?: FindingText;
  readonly scene?: string;
  readonly place: FindingPlace;
  readonly items?: readonly ElementRef[];
  readonly fix?: PreflightFix;
  readonly otherFix?: PreflightFix;
  /** A size that a look gives to a part of a built-in graphic. */
  readonly partFix?: {
    readonly scene: string;
    readonly slot: string;
    readonly prop: string;
    readonly value: string;
  };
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
  readonly scene: string;
  readonly level: CostLevel;
  /** The dearest first. */
  readonly reasons: readonly { readonly part: CostPart; readonly n: number }[];
}

export interface PreflightReport {
  readonly findings: readonly PreflightFinding[];
  /** Checks that ran and found nothing. */
  readonly passed: readonly string[];
  readonly costs: readonly GraphicCost[];
}

export function findingsOf(
  { findings }: PreflightReport,
  severity: PreflightFinding['severity'],
): readonly PreflightFinding[] {
  return findings.filter((finding) => finding.severity === severity);
}
