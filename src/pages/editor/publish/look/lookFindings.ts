// What is worth a look before a look is published.
import type { PreflightFinding } from '../../checks/findings.ts';
import type { PublishFailure } from '../../look/lookEditor.ts';
import { validateTheme } from '../../look/validateTheme.ts';
import type { CustomTheme } from '../../state/look.ts';

interface Context {
  /** The graphics that the look puts in the place of built-in ones, by the overlay. */
  readonly links: Readonly<Record<string, string>>;
  /** The ids of all that there are; null while they aren't known. */
  readonly known: ReadonlySet<string> | null;
  /** What the last publishing could not take along. */
  readonly failures: readonly PublishFailure[];
}

export function lookFindings(look: CustomTheme, { links, known, failures }: Context): PreflightFinding[] {
  const linked = Object.entries(links);
  const missing = linked.filter(([, id]) => known && !known.has(id) && !id.startsWith('builtin:'));
  const failed = linked.flatMap(([scene, id]) => {
    const failure = failures.find(({ docId }) => docId === id);
    return failure ? [{ scene, failure }] : [];
  });
  return [
    ...missing.map(
      ([scene]): PreflightFinding => ({
        ...{ id: `missing:${scene}`, check: 'missingGraphic', category: 'assets', severity: 'disclosable' },
        ...{ scene, place: { kind: 'scene', scene } },
        text: { key: 'control.publish.look.finding.missing' },
        onAir: { key: 'control.publish.look.finding.missingOnAir' },
      }),
    ),
    ...failed.map(
      ({ scene, failure }): PreflightFinding => ({
        ...{ id: `link:${scene}`, check: 'linkFailure', category: 'save', severity: 'disclosable' },
        ...{ scene, place: { kind: 'layout', scene } },
        text: { key: 'control.publish.look.finding.link', vars: { name: failure.docName } },
        onAir: { key: 'control.publish.look.finding.linkOnAir' },
      }),
    ),
    ...warnings(look),
  ];
}

/** Colours that viewers can hardly tell apart. */
function warnings(look: CustomTheme): readonly PreflightFinding[] {
  return validateTheme(look, []).warnings.map((text) => ({
    ...{ id: text.key, check: 'colours', category: 'fidelity', severity: 'advisory' },
    ...{ place: { kind: 'theme' }, text },
  }));
}
