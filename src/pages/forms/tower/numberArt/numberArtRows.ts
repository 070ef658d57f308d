/*
 * Lists the form rows for number art: a head, the switch for the enabled field, and a component
 * with the remaining settings. The switch reads config.ovalPylon.numberArt and writes back through
 * setOvalPylon as a numberArt part.
 */
import { numberArt } from '#common/domain/scene/ovalPylon/numberArt.ts';
import type { FormRow } from '../../kit/rows.ts';
import { sectionRows } from '../../kit/sectionRows.ts';
import { NumberArtSettings } from './NumberArtSettings.tsx';
import '../towerFormTexts.ts';

const art = sectionRows(
  numberArt,
  (config) => config.ovalPylon.numberArt,
  (part, { setOvalPylon }) => setOvalPylon({ numberArt: part }),
);

/** Pictures in place of plain car numbers. */
export const numberArtRows: readonly FormRow[] = [
  { kind: 'head', textKey: 'control.pylonArt.head' },
  art.check('enabled', 'control.pylonArt.enabled'),
  { kind: 'own', Content: NumberArtSettings },
];
