import type { Translate } from '#common/lib/translateType.ts';
import { addTexts } from '../../core/texts/translate.ts';
import texts from './texts.en.json' with { type: 'json' };

addTexts(texts);

/** The class as viewers and operators read it: simulators leave those of one car model without a name. */
export function classLabel(className: string, t: Translate): string {
  return className.trim() || t('overlay.class.others');
}
