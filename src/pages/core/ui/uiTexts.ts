// The words of the shared controls.
import { addTexts } from '../texts/translate.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);
