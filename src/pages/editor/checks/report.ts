// What all checks together answer.
import type { PreflightFinding, PreflightReport } from './findings.ts';
import type { PreflightRun } from './preflight.ts';

/** The families of rules, as lists show them: what belongs together stands together. */
const families = [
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

export const emptyReport: PreflightReport = { findings: [], passed: [], costs: [] };

/** Of several runs. A finding that is there already isn't said twice. */
export function reportOf(runs: readonly Partial<PreflightRun>[]): PreflightReport {
  const findings = new Map<string, PreflightFinding>();
  for (const finding of runs.flatMap((run) => run.findings ?? []))
    if (!findings.has(finding.id)) findings.set(finding.id, finding);
  const failed = new Set([...findings.values()].map(({ check }) => check));
  const ran = new Set(runs.flatMap((run) => run.ran ?? []));
  return {
    findings: [...findings.values()],
    passed: families.filter((family) => ran.has(family) && !failed.has(family)),
    costs: runs.flatMap((run) => run.costs ?? []),
  };
}
