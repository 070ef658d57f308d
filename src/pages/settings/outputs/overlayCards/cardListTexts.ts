// The words of the list of all graphics.
import { addTexts } from '../../../core/texts/translate.ts';
import engineTexts from '../../../overlays/custom/engine/texts.en.json' with { type: 'json' };
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);
addTexts(engineTexts);
