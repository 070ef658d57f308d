// What the search of the settings finds around drivers' cameras.
import type { SearchRow } from '../searchRow.ts';
import './cameraTexts.ts';

export const cameraRows: readonly SearchRow[] = [{ labelKey: 'control.rigcams.quality' }];
