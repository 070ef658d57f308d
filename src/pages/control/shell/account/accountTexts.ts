// The words of the account, the league's live pages and the stream.
import { addTexts } from '../../../core/lib/translate.ts';
import sharedTexts from '../../../core/texts/account/texts.en.json' with { type: 'json' };
import texts from './texts.en.json' with { type: 'json' };

addTexts(sharedTexts);
addTexts(texts);
