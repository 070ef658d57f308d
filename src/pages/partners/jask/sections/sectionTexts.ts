// The words of the studio's sections.
import { addTexts } from '../../../core/texts/translate.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);
