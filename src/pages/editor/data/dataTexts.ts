// The words of the operator's own tables: what their rows, units and calculations are called.
import { addTexts } from '../../core/texts/translate.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);
