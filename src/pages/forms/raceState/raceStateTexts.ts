// The words of the forms about the state of the race: flags, status, map, telemetry, ticker.
import { addTexts } from '../../core/texts/translate.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);
