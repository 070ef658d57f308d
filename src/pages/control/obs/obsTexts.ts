// The words about OBS and the first steps of an operator.
import { addTexts } from '../../core/lib/translate.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);
