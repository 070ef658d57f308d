// The English words for the progress of a race on the pylon, also for its settings; imported for its effect.
import { addTexts } from '../translate.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);
