/*
 * Registers the guides' texts as a side effect of being imported.
 */
import { addTexts } from '../../core/texts/translate.ts';
import '../../core/texts/settings/sharedSettingsTexts.ts';
import '../editorTexts.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);
