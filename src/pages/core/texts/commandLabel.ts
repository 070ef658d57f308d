import type { CommandDef } from '#common/domain/control/commands.ts';
import type { Translate } from '#common/lib/translateType.ts';
import texts from './commands/texts.en.json' with { type: 'json' };
import { overlayDisplayName } from './overlayName.ts';
import { addTexts } from './translate.ts';

addTexts(texts);

/** What a command does, as lists of keys, controllers and sequences write it. */
export function commandLabel(command: CommandDef, t: Translate): string {
  const { labelKey, labelVars } = command;
  const name = nameIn(command, t);
  return t(labelKey, name ? { ...labelVars, name } : labelVars);
}

function nameIn({ group, labelVars, overlay }: CommandDef, t: Translate): string | null {
  // Graphics of one's own may be called like one that comes with the program.
  if (group === 'customGraphics') return t('control.ob.yours', { name: labelVars?.name ?? '' });
  return overlay ? overlayDisplayName(overlay, undefined, t) : null;
}
