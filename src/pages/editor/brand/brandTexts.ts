/*
 * Registers the English texts of this folder as soon as it's imported.
 */
import { addTexts } from '../../core/texts/translate.ts';
import '../editorTexts.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);
