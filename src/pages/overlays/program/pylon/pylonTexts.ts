// The words of the pylon tower's head and of its wipes.
import { addTexts } from '../../../core/lib/translate.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);
