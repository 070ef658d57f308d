// The words of the monitor, its layers and its boards.
import { addTexts } from '../../core/texts/translate.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);
