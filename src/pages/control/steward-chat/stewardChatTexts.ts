/*
 * Registers this folder's texts as a side effect of being imported.
 */
import '../../core/texts/panels/panelTexts.ts';
import { addTexts } from '../../core/texts/translate.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);
