// What all checks together answer.
import { checkFamilies, type PreflightFinding, type PreflightReport } from './findings.ts';
import type { PreflightRun } from './preflight.ts';

/** What viewers see comes before what only the operator has to do with. */
const order: readonly PreflightFinding['category'][] = ['save', 'layout', 'motion', 'fidelity', 'assets'];

/** Of several runs. A finding that is there already isn't said twice. */
export function reportOf(runs: readonly Partial<PreflightRun>[]): PreflightReport {
  const first = new Map<string, PreflightFinding>();
  for (const finding of runs.flatMap((run) => run.findings ?? []))
    if (!first.has(finding.id)) first.set(finding.id, finding);
  const rankOf = ({ category }: PreflightFinding) => order.indexOf(category);
  const findings = [...first.values()].toSorted((a, b) => rankOf(a) - rankOf(b));
  const failed = new Set(findings.map(({ check }) => check));
  const ran = new Set(runs.flatMap((run) => run.ran ?? []));
  return {
    findings,
    passed: checkFamilies.filter((family) => ran.has(family) && !failed.has(family)),
    costs: runs.flatMap((run) => run.costs ?? []),
  };
}
