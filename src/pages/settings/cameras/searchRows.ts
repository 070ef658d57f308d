// What the search of the settings finds around drivers' cameras.
import type { SearchRow } from '../sections.ts';
import './cameraTexts.ts';

export const cameraRows: readonly SearchRow[] = [{ labelKey: 'control.rigcams.quality' }];
