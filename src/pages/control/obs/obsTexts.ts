// The words about OBS and the first steps of an operator.

import panelTexts from '../../core/texts/panels/texts.en.json' with { type: 'json' };
import { addTexts } from '../../core/texts/translate.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(panelTexts);
addTexts(texts);
