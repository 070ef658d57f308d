/*
 * Registers these texts when the module is first imported.
 */
import { addTexts } from '../../../core/texts/translate.ts';
import '../../guides/guideTexts.ts';
import '../hubTexts.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);
