// The words around the operator's account and his profile as a driver.
import sharedTexts from '../../core/texts/account/texts.en.json' with { type: 'json' };
import { addTexts } from '../../core/texts/translate.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(sharedTexts);
addTexts(texts);
