// The words of the forms of the championship boards and of what the scoring service shows.
import { addTexts } from '../../core/texts/translate.ts';
import '../../core/texts/graphics/graphicsTexts.ts';
import '../../core/texts/settings/sharedSettingsTexts.ts';
import '../../core/texts/yazrek/yazrekTexts.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);
