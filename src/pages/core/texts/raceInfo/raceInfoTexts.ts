// The English words for the facts of a race; imported for its effect.
import { addTexts } from '../translate.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);
