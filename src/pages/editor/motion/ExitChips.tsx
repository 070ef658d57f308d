import { useState } from 'react';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import type { Edit } from '../doc/edit.ts';
import { type ExitChoice, exitChoices, exitsInUse, leavesBy, sharedExit } from '../doc/exits.ts';
import { useBuilder } from '../graphic/builder.ts';
import { OptionChips } from '../style/motion/OptionChips.tsx';
import { usePlayedChanges } from '../style/motion/usePlayedChanges.ts';
import { moves } from './recipes/feels.ts';
import './motionTexts.ts';

interface Props {
  /** Whose way out is shown. */
  elements: readonly GraphicElement[];
  edit: (choice: ExitChoice) => Edit;
}

/** How layers leave; the canvas plays what is chosen, or only under the pointer. */
export function ExitChips({ elements, edit }: Props) {
  const t = useTranslate();
  const builder = useBuilder();
  const played = usePlayedChanges('exit');
  // Of what fades in, "as it came" and "fades" are the same.
  const [picked, setPicked] = useState<ExitChoice | null>(null);
  const isPicked = picked !== null && elements.every((element) => leavesBy(element, picked));
  return (
    <OptionChips
      label={t('control.studio.animate.exit')}
      value={isPicked ? picked : sharedExit(elements)}
      mixed={exitsInUse(elements.filter(({ enter }) => moves(enter)))}
      options={exitChoices.map((choice) => ({
        value: choice,
        label: t(`control.studio.animate.exit.${choice}`),
      }))}
      onPick={(choice) => {
        setPicked(choice);
        // What has no way out is gone at once: there is nothing to be seen of it.
        (choice === 'none' ? builder : played).change(edit(choice));
      }}
      onTry={(choice) => played.tryOut(choice === null || choice === 'none' ? null : edit(choice))}
    />
  );
}
