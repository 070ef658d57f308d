// The words around the drivers and classes of a broadcast.
import { addTexts } from '../../core/texts/translate.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);
