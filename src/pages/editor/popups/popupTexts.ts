/*
 * Importing this registers the popups' English texts and loads their styles.
 */
import { addTexts } from '../../core/texts/translate.ts';
import '../editorTexts.ts';
import texts from './texts.en.json' with { type: 'json' };
import '../rules/rules.css';
import './popups.css';

addTexts(texts);
