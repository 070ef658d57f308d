// The words of the pylon tower's rows and results.
import { addTexts } from '../../../core/lib/translate.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);
