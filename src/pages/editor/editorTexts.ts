// The words that several subjects of the editors show.
import { addTexts } from '../core/texts/translate.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);
