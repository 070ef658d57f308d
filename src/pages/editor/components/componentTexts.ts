/*
 * Registers the component texts and loads their styles when imported.
 */
import { addTexts } from '../../core/texts/translate.ts';
import './components.css';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);
