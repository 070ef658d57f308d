/*
 * Builds the form rows for the podium: scrolling time, team names, the studio row and the source
 * of the results. One builder binds the fields to the podium section, and the remaining rows are
 * notes, headings or components that are told which page they serve.
 */
import { findOverlay } from '#common/domain/overlays/lookup.ts';
import { podium } from '#common/domain/scene/podium.ts';
import type { FormRow, OverlayLook } from '../kit/rows.ts';
import { StudioApplyRow } from '../kit/StudioApplyRow.tsx';
import { sectionRows } from '../kit/sectionRows.ts';
import { ResultsSourceRow } from './ResultsSourceRow.tsx';
import './boardFormTexts.ts';

const rows = sectionRows(
  podium,
  (config) => config.podium,
  (part, { setPodium }) => setPodium(part),
);

/** Leagues with a podium of their own. */
const hasOwnDrawing = ({ themeId }: OverlayLook) =>
  findOverlay('podium')?.looks?.some((look) => look === themeId) === true;

/** All but the quick settings: its classes, and whether it comes by itself. */
export const podiumRows: readonly FormRow[] = [
  { kind: 'note', textKey: 'control.ovf.podium.note1' },
  rows.stepper('cycleMs', 'control.ovf.podium.scrollInterval', {
    as: 'seconds',
    // Goes by any replaced look. The showTeam row asks hasOwnDrawing instead, which holds for
    // themes listed under the podium overlay's looks and is false when there is no overlay or
    // list.
    unused: (look) => look.isReplaced,
  }),
  rows.check('showTeam', 'control.ovf.podium.showTeam', { unused: hasOwnDrawing }),
  {
    kind: 'note',
    textKey: 'control.ovf.podium.autoAtFinishNote',
    // The note depends on a setting that has no row in this list.
    show: (config) => config.podium.autoAtFinish,
  },
  { kind: 'own', Content: () => StudioApplyRow({ section: 'podium' }) },
  { kind: 'head', textKey: 'control.ovf.results.sourceHead' },
  { kind: 'own', Content: () => ResultsSourceRow({ page: 'podium' }) },
  { kind: 'note', textKey: 'control.ovf.podium.note2' },
];
