// The checks of one graphic before it goes on air. They read, and change nothing.
import type { GraphicDoc } from '#common/document/format/document.ts';
import { allOf, type Steps } from '../state/slices.ts';
import { type RenderCost, renderCost } from './cost.ts';
import type { CheckFamily, GraphicCost, Mend, PreflightFinding } from './findings.ts';
import { backingRules } from './rules/backing.ts';
import { contentRules } from './rules/content.ts';
import { contrastRules } from './rules/contrast.ts';
import { motionRules } from './rules/motion.ts';
import { placeRules } from './rules/places.ts';
import { sampleRules } from './rules/sampleData.ts';
import { textRules } from './rules/texts.ts';
import type { PreflightContext, PreflightRule, Subject } from './rules/types.ts';

/**
 * What the rules say about one overlay, or a part of it: `reportOf` joins several runs.
 */
export interface PreflightRun {
  readonly findings: readonly PreflightFinding[];
  /** The families of the rules that had something to judge. */
  readonly ran: readonly CheckFamily[];
  readonly costs: readonly GraphicCost[];
}

/**
 * Reports an overlay for which the look has both a variant and styles of its own; either of them
 * alone is fine.
 */
const variantRule: PreflightRule = {
  id: 'fidelity-variant',
  check: 'variants',
  category: 'fidelity',
  severity: 'advisory',
  // Without a look there is nothing to compare. The rule is skipped then and doesn't add its
  // family to `ran`.
  applies: ({ context }) => context.look !== undefined,
  find({ overlayKey, context: { look } }) {
    const { sceneVariants = {}, sceneStyles = {} } = look ?? {};
    const hasBoth =
      Reflect.get(sceneVariants, overlayKey) &&
      Object.keys(Reflect.get(sceneStyles, overlayKey) ?? {}).length > 0;
    if (!hasBoth) return [];
    return [
      {
        text: { key: 'control.te.preflight.variantRestyle' },
        onAir: { key: 'control.te.check.air.variantRestyle' },
        place: { kind: 'overlay', overlayKey },
      },
    ];
  },
};

/**
 * The order shows in the report: its sorting is stable, so findings of the same category stay in
 * the order of their rules.
 */
const rules: readonly PreflightRule[] = [
  ...contentRules,
  ...textRules,
  ...placeRules,
  ...backingRules,
  ...contrastRules,
  ...motionRules,
  ...sampleRules,
  variantRule,
];

/**
 * Asks all rules once, then once more for each mend that changes the graphic, to offer only mends
 * that prove to help. With four such mends that makes five passes, hence the steps.
 */
function* preflightSteps(
  overlayKey: string,
  doc: GraphicDoc,
  context: PreflightContext,
): Steps<PreflightRun> {
  const subject = { overlayKey, doc, context };
  const run = yield* askRules(subject);
  const findings: PreflightFinding[] = [];
  for (const finding of run.findings) {
    const mends: Mend[] = [];
    for (const mend of finding.mends ?? [])
      if (yield* helps(mend, finding, run.findings, subject)) mends.push(mend);
    // A finding that came with mends keeps the list even if none is left; one that came without
    // stays as it is.
    findings.push(finding.mends ? { ...finding, mends } : finding);
  }
  return { ...run, findings, costs: [costOf(overlayKey, renderCost(doc))] };
}

/** Whether the same rules find less afterwards, and nothing new. */
function* helps(
  { apply }: Mend,
  finding: PreflightFinding,
  before: readonly PreflightFinding[],
  subject: Subject,
): Steps<boolean> {
  const doc = apply(subject.doc);
  // The same object back means that the mend found nothing to do. So a mend has to return a new
  // document for a change and leave the old one alone.
  if (doc === subject.doc) return false;
  const { findings } = yield* askRules({ ...subject, doc });
  const left = new Set(findings.flatMap(faultsOf));
  const known = new Set(before.flatMap(faultsOf));
  // With faults 1 and 2 before, a mend for both that leaves only 2 helps. One that leaves 2 and
  // brings 3 doesn't, nor does one that leaves both.
  return faultsOf(finding).some((fault) => !left.has(fault)) && [...left].every((fault) => known.has(fault));
}

/**
 * Counted by item where there are items, so that a mend for one of several is seen as progress
 * although the finding remains.
 */
const faultsOf = ({ id, items = [] }: PreflightFinding) =>
  items.length > 0 ? items.map((item) => `${id} ${item.id}`) : [id];

function* askRules(subject: Subject): Steps<Omit<PreflightRun, 'costs'>> {
  const { overlayKey } = subject;
  const findings: PreflightFinding[] = [];
  const ran = new Set<CheckFamily>();
  for (const { id, check, category, severity, applies, find } of rules) {
    if (applies && !applies(subject)) continue;
    // Noted before anything is found: a family in `ran` without findings is what the report lists
    // as passed.
    ran.add(check);
    for (const { part, place, ...found } of find(subject)) {
      // The overlay and the part keep ids apart, as in "fidelity-variant-leaderboard". `reportOf`
      // keeps only the first finding of an id, so a rule that finds several things needs a `part`
      // for each.
      const name = [id, overlayKey, part].filter((word) => word !== undefined).join('-');
      findings.push({
        ...found,
        id: name,
        check,
        category,
        severity,
        overlayKey,
        place: place ?? { kind: 'layout', overlayKey },
      });
    }
    // A pause after each rule that ran, so that whoever drives the steps can do other work in
    // between.
    yield;
  }
  return { findings, ran: [...ran] };
}

const costOf = (overlayKey: string, { level, reasons }: RenderCost): GraphicCost => ({
  overlayKey,
  level,
  reasons,
});

export function runPreflight(overlayKey: string, doc: GraphicDoc, context: PreflightContext): PreflightRun {
  return allOf(preflightSteps(overlayKey, doc, context));
}

interface Known {
  readonly overlayKey: string;
  readonly context: PreflightContext;
  readonly run: PreflightRun;
}

/**
 * Keyed by the document object, so an edit has to make a new one to be checked again. Entries go
 * with their documents.
 */
const known = new WeakMap<GraphicDoc, Known>();

/** The same, once for each graphic as long as nothing around it changes. */
export function* knownPreflight(
  overlayKey: string,
  doc: GraphicDoc,
  context: PreflightContext,
): Steps<PreflightRun> {
  const before = known.get(doc);
  // The context is compared by identity: a caller that builds an equal one each time never gets
  // the kept run.
  if (before?.overlayKey === overlayKey && before.context === context) return before.run;
  const run = yield* preflightSteps(overlayKey, doc, context);
  // Stored only at the end, so steps that are given up halfway leave no partial run. There is one
  // entry per document; another overlay key or context replaces it.
  known.set(doc, { overlayKey, context, run });
  return run;
}
