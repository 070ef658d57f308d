// The English words for states that the live data names: flags, kinds of sessions, skies; imported for its effect.
import { addTexts } from '../translate.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);
