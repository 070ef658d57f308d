// The words around what leaves this machine: OBS, NDI, pictures and clips.
import '../../core/texts/settings/sharedSettingsTexts.ts';
import { addTexts } from '../../core/texts/translate.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);
