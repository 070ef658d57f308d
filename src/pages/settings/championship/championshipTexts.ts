// The words around championships: their rounds, rules and files.
import { addTexts } from '../../core/texts/translate.ts';
import '../../core/texts/panels/panelTexts.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);
