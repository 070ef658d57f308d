// The words of live values: their names, as a commentator would say them, and whose values they are.
import { addTexts } from '../../core/texts/translate.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);
