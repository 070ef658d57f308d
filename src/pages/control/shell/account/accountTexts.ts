// The words of the account, the league's live pages and the stream.

import sharedTexts from '../../../core/texts/account/texts.en.json' with { type: 'json' };
import { addTexts } from '../../../core/texts/translate.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(sharedTexts);
addTexts(texts);
