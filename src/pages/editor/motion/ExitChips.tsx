import type { GraphicElement } from '#common/document/format/elements.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import type { Edit } from '../doc/edit.ts';
import { type ExitChoice, exitChoices, exitsInUse, sharedExit } from '../doc/exits.ts';
import { useBuilder } from '../graphic/builder.ts';
import { OptionChips } from '../style/motion/OptionChips.tsx';
import { usePlayedChanges } from '../style/motion/usePlayedChanges.ts';
import { moves } from './recipes/feels.ts';
import { usePickedExits } from './usePickedExits.ts';
import './motionTexts.ts';

interface Props {
  /** Whose way out is shown. */
  elements: readonly GraphicElement[];
  /** Those that get what is chosen, if there are more. */
  targets?: readonly GraphicElement[];
  edit: (choice: ExitChoice) => Edit;
}

/** How layers leave; the canvas plays what is chosen, or only under the pointer. */
export function ExitChips({ elements, targets = elements, edit }: Props) {
  const t = useTranslate();
  const builder = useBuilder();
  const played = usePlayedChanges('exit');
  const { exitOf, pick } = usePickedExits();
  const [picked, ...others] = new Set(elements.map(exitOf));
  return (
    <OptionChips
      label={t('control.studio.animate.exit')}
      value={sharedExit(elements, others.length === 0 ? picked : undefined)}
      mixed={exitsInUse(elements.filter(({ enter }) => moves(enter)))}
      options={exitChoices.map((choice) => ({
        value: choice,
        label: t(`control.studio.animate.exit.${choice}`),
      }))}
      onPick={(choice) => {
        pick(targets, choice);
        // What has no way out is gone at once: there is nothing to be seen of it.
        (choice === 'none' ? builder : played).change(edit(choice));
      }}
      onTry={(choice) => played.tryOut(choice === null || choice === 'none' ? null : edit(choice))}
    />
  );
}
