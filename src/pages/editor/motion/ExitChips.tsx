import { useState } from 'react';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import type { Edit } from '../doc/edit.ts';
import { type ExitChoice, exitChoices, exitsInUse, leavesBy, sharedExit } from '../doc/exits.ts';
import { useBuilder } from '../graphic/builder.ts';
import { playOnCanvas } from '../graphic/canvasShows.ts';
import { OptionChips } from '../style/motion/OptionChips.tsx';
import { moves } from './recipes/feels.ts';

interface Props {
  /** Whose way out is shown. */
  elements: readonly GraphicElement[];
  edit: (choice: ExitChoice) => Edit;
}

/** How layers leave; the canvas shows what was chosen. */
export function ExitChips({ elements, edit }: Props) {
  const t = useTranslate();
  const builder = useBuilder();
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
        if (builder.change(edit(choice)) && choice !== 'none') playOnCanvas('exit');
      }}
    />
  );
}
