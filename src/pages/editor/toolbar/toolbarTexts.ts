// The words of the toolbar's panels, of the context menu and of the shortcuts.
import { addTexts } from '../../core/texts/translate.ts';
import '../editorTexts.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);
