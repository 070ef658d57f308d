import { useState } from 'react';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import type { Edit } from '../doc/edit.ts';
import { type ExitChoice, exitChoiceOf, exitChoices, leavesBy } from '../doc/exits.ts';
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
  const [first] = elements;
  const usual = first ? exitChoiceOf(first) : null;
  const value = [picked, usual, ...exitChoices].find(
    (choice) => choice !== null && elements.every((element) => leavesBy(element, choice)),
  );
  const inUse = elements.filter(({ enter }) => moves(enter)).map(exitChoiceOf);
  return (
    <OptionChips
      label={t('control.studio.animate.exit')}
      value={(first && value) ?? null}
      mixed={new Set(inUse.filter((choice) => choice !== null))}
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
