// What is said when tables go on air.
import { addTexts } from '../../../core/texts/translate.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);
