import '../../../../core/texts/pylon/pylonProgressTexts.ts';
import type { OvalPylon } from '#common/domain/scene/ovalPylon/section.ts';
import { PYLON_WORDS } from '#common/domain/scene/ovalPylon/words.ts';
import type { Translate } from '#common/lib/translateType.ts';
import type { ProgressWords } from './progressLine.ts';

/** The words of the tower's head: the operator's own, else those of the language. */
export function pylonProgressText(t: Translate, labels: OvalPylon['labels']): ProgressWords {
  const words = PYLON_WORDS.map((word) => [
    word,
    labels[word] || t(word === 'lapWord' ? 'overlay.pylon.lapped.lap' : `overlay.pylon.${word}`),
  ]);
  return { ...Object.fromEntries(words), redFlag: t('overlay.flags.red').toUpperCase() };
}
