// The words of the forms about single drivers: their card, those to watch, and what each brings along.
import { addTexts } from '../../core/texts/translate.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);
