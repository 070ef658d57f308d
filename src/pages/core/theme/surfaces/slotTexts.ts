// The names of the graphics' parts. Whoever shows them imports this file: most pages don't.
import { addTexts } from '../../texts/translate.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);
