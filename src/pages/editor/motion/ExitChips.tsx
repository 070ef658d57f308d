import type { GraphicElement } from '#common/document/format/elements.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import type { Edit } from '../doc/edit.ts';
import { type ExitChoice, exitChoices, exitsInUse, sharedExit } from '../doc/exits.ts';
import { useBuilder } from '../graphic/builder.ts';
import { OptionChips } from '../style/motion/OptionChips.tsx';
import { usePlayedChanges } from '../style/motion/usePlayedChanges.ts';
import { moves } from './recipes/feels.ts';
import './motionTexts.ts';

interface Props {
  /** Whose way out is shown. */
  elements: readonly GraphicElement[];
  /** What was chosen last. */
  picked: ExitChoice | undefined;
  onPick: (choice: ExitChoice) => void;
  edit: (choice: ExitChoice) => Edit;
}

/** How layers leave; the canvas plays what is chosen, or only under the pointer. */
export function ExitChips({ elements, picked, onPick, edit }: Props) {
  const t = useTranslate();
  const builder = useBuilder();
  const played = usePlayedChanges('exit');
  return (
    <OptionChips
      label={t('control.studio.animate.exit')}
      value={sharedExit(elements, picked)}
      mixed={exitsInUse(elements.filter(({ enter }) => moves(enter)))}
      options={exitChoices.map((choice) => ({
        value: choice,
        label: t(`control.studio.animate.exit.${choice}`),
      }))}
      onPick={(choice) => {
        onPick(choice);
        // What has no way out is gone at once: there is nothing to be seen of it.
        (choice === 'none' ? builder : played).change(edit(choice));
      }}
      onTry={(choice) => played.tryOut(choice === null || choice === 'none' ? null : edit(choice))}
    />
  );
}
