/*
 * Builds the form rows for the results screen. Small conditions on style and manual decide which
 * rows belong to the card style, and most card rows share them through ofCards. Plain fields go
 * through the section's row builder, while the parts and headings are generated from their lists,
 * one row for each entry, with their own get and set. The rows about the finish depend on
 * autoAtFinish and not on the style.
 */
import { RESULT_HEADINGS, RESULT_PARTS, results } from '#common/domain/scene/results.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { isReplaced } from '../kit/isReplaced.ts';
import type { FormRow } from '../kit/rows.ts';
import { StudioApplyRow } from '../kit/StudioApplyRow.tsx';
import { sectionRows } from '../kit/sectionRows.ts';
import { NextResultsPage } from './NextPageRow.tsx';
import { ResultsSourceRow } from './ResultsSourceRow.tsx';
import './boardFormTexts.ts';

const rows = sectionRows(
  results,
  (config) => config.results,
  (part, { setResults }) => setResults(part),
);

const inCards = (config: SceneConfig) => config.results.style === 'cards';
/**
 * This and turnsByItself aren't opposites: outside the card style both are false, so neither the
 * page button nor the page time appears, whatever manual says.
 */
const turnsByHand = (config: SceneConfig) => inCards(config) && config.results.manual;
const turnsByItself = (config: SceneConfig) => inCards(config) && !config.results.manual;
/**
 * Spread or passed whole into each row that makes sense for cards alone.
 */
const ofCards = { show: inCards, unused: isReplaced };

/** All but the quick settings: names of the teams, and whether they come by themselves. */
export const resultsRows: readonly FormRow[] = [
  rows.select('style', 'control.ovf.results.styleLabel', 'control.ovf.results.style.', {
    unused: isReplaced,
  }),
  rows.stepper('pageSize', 'control.ovf.results.pageSize', ofCards),
  rows.check('manual', 'control.ovf.results.manual', ofCards),
  rows.stepper('pageSec', 'control.ovf.results.pageSec', {
    unit: 's',
    show: turnsByItself,
    unused: isReplaced,
  }),
  { kind: 'own', Content: NextResultsPage, show: turnsByHand, unused: isReplaced },
  { kind: 'note', textKey: 'control.ovf.results.manualNote', show: turnsByHand },
  { kind: 'note', textKey: 'control.ovf.results.pageNote', show: turnsByItself },
  rows.check('showTeamDrivers', 'control.ovf.results.showTeamDrivers', { unused: isReplaced }),
  rows.stepper('autoAtFinishHoldMs', 'control.ovf.results.podiumHoldSec', {
    as: 'seconds',
    // How long to hold matters only if the results come at the finish. The two notes that follow
    // hang on the same flag, so the three come and go together.
    show: (config) => config.results.autoAtFinish,
  }),
  {
    kind: 'note',
    textKey: 'control.ovf.results.podiumHoldNote',
    show: (config) => config.results.autoAtFinish,
  },
  {
    kind: 'note',
    textKey: 'control.ovf.results.autoAtFinishNote',
    show: (config) => config.results.autoAtFinish,
  },

  { kind: 'own', Content: () => StudioApplyRow({ section: 'results' }) },
  { kind: 'head', textKey: 'control.ovf.results.showHead', show: inCards },
  rows.check('showCar', 'control.ovf.results.showCar', {
    ...ofCards,
    tipKey: 'control.ovf.results.showCarNote',
  }),
  ...RESULT_PARTS.map(
    (part): FormRow => ({
      kind: 'check',
      labelKey: `control.ovf.results.part.${part}`,
      // A part counts as shown until it is switched off: a missing entry gives a ticked box, and
      // only a stored false clears it.
      get: (config) => config.results.show[part] !== false,
      // Sends just the part that changed, for example { show: { [part]: false } }, and not the
      // whole set.
      set: (on, { setResults }) => setResults({ show: { [part]: on } }),
      ...ofCards,
    }),
  ),
  { kind: 'head', textKey: 'control.ovf.results.headingsHead', show: inCards },
  ...RESULT_HEADINGS.map(
    (heading): FormRow => ({
      kind: 'text',
      labelKey: `control.ovf.results.heading.${heading}`,
      placeholderKey: heading === 'mark' ? undefined : 'control.ovf.results.headingUsual',
      max: results.fields.headings.of.max,
      // A heading that was never set appears as an empty field, where the placeholder shows.
      // 'mark' has no placeholder, so its field stays bare.
      get: (config) => config.results.headings[heading] ?? '',
      // Clearing the field stores an empty text; it doesn't remove the entry.
      set: (text, { setResults }) => setResults({ headings: { [heading]: text } }),
      ...ofCards,
    }),
  ),
  { kind: 'note', textKey: 'control.ovf.results.headingsNote', show: inCards },

  { kind: 'head', textKey: 'control.ovf.results.sourceHead' },
  { kind: 'own', Content: () => ResultsSourceRow({ page: 'results' }) },
  { kind: 'note', textKey: 'control.ovf.results.note' },
];
