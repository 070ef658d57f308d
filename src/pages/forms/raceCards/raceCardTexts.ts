// The words of the forms of race information, pit stops and the cards in the tower.
import { addTexts } from '../../core/texts/translate.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);
