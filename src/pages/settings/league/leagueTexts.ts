// The words around the league on its hosted backend: its drivers and people, its standings and its paints.
import { addTexts } from '../../core/texts/translate.ts';
import '../settingsTexts.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);
