// Values of the league that viewers see as samples, as long as there are no real ones.
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { findDataPoint } from '#common/domain/data/find.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import { refOf } from './content.ts';
import { seenVisits } from './texts.ts';
import type { PreflightRule } from './types.ts';

/**
 * Builds two rules from one pattern, for championship and for profiles, that warn when a graphic
 * shows league values for which there are only samples. leagueNeedsOf searches everything an
 * element holds for references to such values, and showsChampionship uses the same search.
 */
export const sampleRules: readonly PreflightRule[] = (['championship', 'profiles'] as const).map(
  (source) => ({
    id: `sample-${source}`,
    check: 'sampleData',
    category: 'fidelity',
    severity: 'advisory',
    // Null gives no answer as to whether real values exist, so the rule is not asked. In find,
    // just a plain false leads to a warning.
    applies: ({ context: { onAir } }) => onAir[source] !== null,
    find({ doc, context }) {
      const readers = seenVisits(doc).filter(({ element }) => leagueNeedsOf(element)[source]);
      if (context.onAir[source] !== false || readers.length === 0) return [];
      const text = source === 'championship' ? 'sampleChampionship' : 'sampleProfiles';
      return [
        {
          ...{ text: { key: `control.te.preflight.${text}` }, items: readers.map(refOf) },
          onAir: { key: `control.te.check.air.${text}` },
          opens: {
            labelKey: `control.te.check.open.${source}`,
            section: 'settings',
            sub: `league-${source}`,
          },
        },
      ];
    },
  }),
);

/** Whether it tells anything of the championship. */
export const showsChampionship = oncePer((doc: GraphicDoc) =>
  seenVisits(doc).some(({ element }) => leagueNeedsOf(element).championship),
);

interface LeagueNeeds {
  readonly championship: boolean;
  readonly profiles: boolean;
}

/** Deeper than any value of an element lies. */
const DEPTH = 8;
/** What an element holds is asked by itself. */
const held = new Set(['row', 'children', 'groupHeader', 'card']);

/**
 * Walks through the values of the element without knowing its shape, so references are found
 * wherever they are nested. Both flags live in one object that the inner function shares, and they
 * are only ever set to true.
 */
function leagueNeedsOf(element: GraphicElement): LeagueNeeds {
  const found = { championship: false, profiles: false };
  const visit = (value: unknown, depth: number): void => {
    if (depth > DEPTH) return;
    if (Array.isArray(value)) for (const entry of value) visit(entry, depth + 1);
    if (!isRecord(value)) return;
    const { scope, field, type } = value;
    if (scope === 'championship' || type === 'championshipStandings') found.championship = true;
    // The scope alone does not tell for a car: its data point must itself state that it requires
    // profiles.
    if (scope === 'car' && typeof field === 'string' && findDataPoint(scope, field)?.requires === 'profiles')
      found.profiles = true;
    // Skips the elements held inside at any depth. Otherwise a list would be reported as a reader
    // because of a text in its row.
    for (const [name, entry] of Object.entries(value)) if (!held.has(name)) visit(entry, depth + 1);
  };
  visit(element, 0);
  return found;
}
