// The words of "My data".
import { addTexts } from '../../core/texts/translate.ts';
import texts from './texts.en.json' with { type: 'json' };
import '../data/dataTexts.ts';
import '../values/valueTexts.ts';

addTexts(texts);
