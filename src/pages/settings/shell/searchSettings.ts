// What the search of the settings finds, and in which sections.
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { overlayDisplayName } from '../../core/texts/overlayName.ts';
import { translateIn } from '../../core/texts/translate.ts';
import {
  parseSearchQuery,
  rankSearchResults,
  type SearchText,
  scoreSearchText,
} from '../../core/ui/fuzzySearch.ts';
import { type FormLabels, noFormLabels } from '../../forms/formLabels.ts';
import { shownSceneGroups } from '../scenes/sceneGroups.ts';
import { type SettingsSection, settingsPlace, shownSettingsGroups } from '../sections.ts';

/** The English words, which guides use, whatever the operator's language. */
const ENGLISH_WEIGHT = 0.85;
/** A whole word counts more than letters in the middle of a title. */
const TERMS_WEIGHT = 1;
const LATER_WEIGHT = 0.9;
const CONTEXT_WEIGHT = 0.5;
/** A form that is called so comes before one that has a row of that name. */
const FORM_ROW_WEIGHT = 0.6;

/** A row in a section. */
export interface SettingsHit {
  readonly label: string;
  /** The row that is shown in its place. */
  readonly focus?: string;
  /** The section that has it, where it isn't the one that names it. */
  readonly section?: string;
  /** Finds the group of the scenes. */
  readonly sceneQuery?: string;
}

export interface SettingsEntry {
  readonly id: string;
  /** Null for the section itself. */
  readonly hit: SettingsHit | null;
  readonly own: readonly SearchText[];
  /** Can lift an entry, but not find it. */
  readonly context: readonly SearchText[];
}

export interface SettingsResults {
  /** By section, the best first; a section that was found by its own name may have none. */
  readonly hits: ReadonlyMap<string, readonly SettingsHit[]>;
  readonly best: { readonly id: string; readonly hit: SettingsHit | null } | null;
}

export function settingsEntries(
  t: Translate,
  newStudio: boolean,
  formLabels: FormLabels = noFormLabels,
): SettingsEntry[] {
  const textsOf = (key: string, termsKey?: string, termsWeight = TERMS_WEIGHT): SearchText[] => [
    t(key),
    { text: translateIn('en', key), weight: ENGLISH_WEIGHT },
    { text: termsKey && t(termsKey), weight: termsWeight },
  ];
  const entriesOf = (section: SettingsSection): SettingsEntry[] => {
    const { id, labelKey, termsKey } = section;
    const context = [labelKey, termsKey].map((key) => ({ text: key && t(key), weight: CONTEXT_WEIGHT }));
    const rows = section.newStudio && !newStudio ? [] : (section.rows ?? []);
    const scenes = id === 'scenes' ? shownSceneGroups() : [];
    return [
      { id, hit: null, own: textsOf(labelKey, termsKey), context: [] },
      ...rows
        .filter((row) => row.section === undefined || settingsPlace(row.section))
        .map((row) => {
          const { labelKey, labelOf, termsKey, comesLater } = row;
          const label = labelOf ? labelOf(t) : t(labelKey);
          return {
            id,
            hit: { label, focus: row.atKey && t(row.atKey), section: row.section },
            // The title would count most.
            own: labelOf
              ? [null, { text: label, weight: FORM_ROW_WEIGHT }]
              : textsOf(labelKey, termsKey, comesLater && LATER_WEIGHT),
            context,
          };
        }),
      ...scenes.map(({ titleKey, overlayKey, termsKey: ownTerms }) => ({
        id,
        hit: { label: t(titleKey), sceneQuery: t(titleKey) },
        own: [
          ...textsOf(titleKey, ownTerms),
          overlayKey ? overlayDisplayName(overlayKey, undefined, t) : null,
        ],
        context,
      })),
      ...formEntries(t, id, formLabels),
    ];
  };
  return shownSettingsGroups().flatMap((group) => group.sections.flatMap(entriesOf));
}

/** The overlays' forms and their rows: those that the scenes don't have stand in the cards beside the sources. */
function formEntries(t: Translate, section: string, formLabels: FormLabels): SettingsEntry[] {
  if (section !== 'scenes' && section !== 'obs-sources') return [];
  const groups = new Map(shownSceneGroups().map(({ overlayKey, titleKey }) => [overlayKey, titleKey]));
  return [...formLabels].flatMap(([overlayKey, labelKeys]) => {
    const titleKey = groups.get(overlayKey as OverlayKey);
    if ((titleKey !== undefined) !== (section === 'scenes')) return [];
    const title = titleKey ? t(titleKey) : (overlayDisplayName(overlayKey, undefined, t) ?? overlayKey);
    const card = { id: section, hit: { label: title, focus: title }, own: [title], context: [] };
    return [
      ...(titleKey ? [] : [card]),
      ...labelKeys.map((labelKey) => ({
        id: section,
        hit: {
          label: `${title}: ${t(labelKey)}`,
          ...(titleKey ? { sceneQuery: title, focus: t(labelKey) } : { focus: title }),
        },
        own: [
          // The title would count most.
          null,
          { text: t(labelKey), weight: FORM_ROW_WEIGHT },
          { text: translateIn('en', labelKey), weight: FORM_ROW_WEIGHT * ENGLISH_WEIGHT },
        ],
        context: [{ text: title, weight: CONTEXT_WEIGHT }],
      })),
    ];
  });
}

/** Null when there is nothing to search for. */
export function searchSettings(entries: readonly SettingsEntry[], text: string): SettingsResults | null {
  const query = parseSearchQuery(text);
  if (query.tokens.length === 0) return null;
  const isFoundByItself = ({ own }: SettingsEntry) =>
    query.tokens.some((token) => scoreSearchText({ phrase: token, tokens: [token] }, own) > 0);
  const found = rankSearchResults(entries, query, ({ own, context }) => [...own, ...context]).filter(
    ({ item }) => isFoundByItself(item),
  );
  const sectionScores = new Map(found.flatMap(({ item, score }) => (item.hit ? [] : [[item.id, score]])));
  const hits = new Map<string, SettingsHit[]>();
  for (const { item, score } of found) {
    const ofSection = hits.get(item.id) ?? [];
    hits.set(item.id, ofSection);
    const isBetter = item.hit && score > (sectionScores.get(item.id) ?? 0);
    if (isBetter && !ofSection.some(({ label }) => label === item.hit?.label)) ofSection.push(item.hit);
  }
  const first = found[0]?.item;
  const firstHit = first && hits.get(first.id)?.find((hit) => hit === first.hit);
  return { hits, best: first ? { id: first.id, hit: firstHit ?? null } : null };
}
