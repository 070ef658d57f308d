// The words around set-ups and leagues.
import '../../core/texts/settings/sharedSettingsTexts.ts';
import { addTexts } from '../../core/texts/translate.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);
