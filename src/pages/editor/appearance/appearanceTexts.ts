/*
 * Importing this module registers the appearance texts, after those of the styles.
 */
import { addTexts } from '../../core/texts/translate.ts';
import texts from './texts.en.json' with { type: 'json' };
import '../style/styleTexts.ts';

addTexts(texts);
