// The words about OBS and the first steps of an operator.
import { addTexts } from '../../core/lib/translate.ts';
import panelTexts from '../../core/texts/panels/texts.en.json' with { type: 'json' };
import texts from './texts.en.json' with { type: 'json' };

addTexts(panelTexts);
addTexts(texts);
