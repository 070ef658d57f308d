// The English words that the settings share with other pages; imported for its effect.
import { addTexts } from '../translate.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);
