import type { SearchRow } from '../searchRow.ts';
import './sceneTexts.ts';

/** What the search of the settings finds beside the groups of the scenes. */
export const presetsRow: SearchRow = {
  labelKey: 'control.settings.scene.presets.label',
  termsKey: 'control.settings.terms.presets',
};
