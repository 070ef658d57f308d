/*
 * Registers the timing texts and the grid's own as soon as it is imported.
 */
import '../../core/texts/panels/panelTexts.ts';
import timingTexts from '../../core/texts/timing/texts.en.json' with { type: 'json' };
import { addTexts } from '../../core/texts/translate.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(timingTexts);
addTexts(texts);
