// The words of the results in the pylon tower.
import { addTexts } from '../../../core/lib/translate.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);
