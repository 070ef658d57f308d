// The English words that the forms of several graphics show; imported for its effect.
import { addTexts } from '../translate.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);
