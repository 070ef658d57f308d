import type { CommandDef } from '#common/domain/control/commands.ts';
import type { Translate } from '#common/lib/translateType.ts';
import texts from './commands/texts.en.json' with { type: 'json' };
import { overlayDisplayName } from './overlayName.ts';
import { addTexts } from './translate.ts';

addTexts(texts);

/** What a command does, as lists of keys, controllers and sequences write it. */
export function commandLabel({ labelKey, labelVars, overlay }: CommandDef, t: Translate): string {
  const name = overlay && overlayDisplayName(overlay, undefined, t);
  return t(labelKey, name ? { ...labelVars, name } : labelVars);
}
