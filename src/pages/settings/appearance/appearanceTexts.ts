// The words around how the operator's windows look, and around this installation.
import { addTexts } from '../../core/texts/translate.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);
