// The words of what holds for all graphics, and of the leaderboard's columns.
import { addTexts } from '../../core/texts/translate.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);
