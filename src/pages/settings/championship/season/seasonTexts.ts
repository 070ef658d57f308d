// The words around a championship that follows a season of its league.
import { addTexts } from '../../../core/texts/translate.ts';
import '../championshipTexts.ts';
import '../../../core/texts/settings/sharedSettingsTexts.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);
