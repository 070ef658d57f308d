// The words of the Norvane studio.
import { addTexts } from '../../../core/texts/translate.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);
