/*
 * Adds these texts on import, once both imported text modules have run.
 */
import { addTexts } from '../../../core/texts/translate.ts';
import '../../../core/theme/surfaces/slotTexts.ts';
import '../broadcastTexts.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);
