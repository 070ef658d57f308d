// What is wrong with a whole look, in the operator's words: errors keep it off air, warnings are told beside it.

import { isColourValue, themeColourTokens } from '#common/domain/themes/colours.ts';
import { isFontId } from '#common/domain/themes/fonts.ts';
import type { TextVars } from '#common/lib/translateType.ts';
import { readabilityChecks, readabilityNotes, shownRatio } from '../../core/theme/themeContrast.ts';
import type { CustomTheme } from '../state/look.ts';
import './lookTexts.ts';

interface ThemeProblem {
  /** Of a text. */
  readonly key: string;
  readonly vars?: TextVars;
}

export interface ThemeValidation {
  readonly ok: boolean;
  readonly errors: readonly ThemeProblem[];
  readonly warnings: readonly ThemeProblem[];
}

/** `usable`: the ids of the themes that a look can be based on; while none is known, the base isn't checked. */
export function validateTheme(look: CustomTheme, usable: readonly string[]): ThemeValidation {
  const { name, fontId, base, colors = {} } = look;
  const colours: Readonly<Record<string, string | undefined>> = colors;
  const errors: readonly ThemeProblem[] = [
    ...(name.trim() ? [] : [{ key: 'control.te.validate.nameRequired' }]),
    ...(isFontId(fontId) ? [] : [{ key: 'control.te.validate.fontUnknown', vars: { font: String(fontId) } }]),
    ...(base && usable.length > 0 && !usable.includes(base)
      ? [{ key: 'control.te.validate.baseUnusable', vars: { base } }]
      : []),
    ...themeColourTokens.flatMap(({ key }) => {
      const value = colours[key]?.trim() ?? '';
      const isWrong = value !== '' && !isColourValue(value);
      return isWrong ? [{ key: 'control.te.validate.colourInvalid', vars: { slot: key, value } }] : [];
    }),
  ];
  const unreadable = readabilityChecks(colors, base).flatMap(({ pair, ratio, ok }) =>
    ok || ratio === null
      ? []
      : [
          {
            key: `control.te.validate.contrast.${pair.id}`,
            vars: { ratio: shownRatio(ratio), min: pair.min },
          },
        ],
  );
  const notes = readabilityNotes(colors, base).map(({ id, a }) => ({
    key: `control.te.validate.${id}.${a}`,
  }));
  return { ok: errors.length === 0, errors, warnings: [...unreadable, ...notes] };
}
