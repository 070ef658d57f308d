import { quietStrip } from '../../core/theme/quietStrip.ts';
import { resolveThemeColours } from '../../core/theme/resolveThemeColours.ts';
import { readabilityChecks } from '../../core/theme/themeContrast.ts';
import { isSameColour } from '../../core/ui/canonicalColour.ts';
import { type LookEdit, setColours } from '../look/edits.ts';
import type { CustomTheme } from '../state/look.ts';

/** One colour by hand. The strips go with plates and texts, unless they have a colour that was chosen for them. */
export const setLookColour =
  (slot: string, colour: string | undefined): LookEdit =>
  (look) => {
    const next = setColours({ [slot]: colour })(look);
    return slot !== 'strip' && stripBelongs(look, next) ? withStripOfPlates(next) : next;
  };

/** Without plates and texts of its own a look has its theme's strips. */
export function withStripOfPlates(look: CustomTheme): CustomTheme {
  const { panel, text } = look.colors ?? {};
  return setColours({ strip: panel || text ? quietStrip(coloursOf(look)) : undefined })(look);
}

function stripBelongs(before: CustomTheme, next: CustomTheme): boolean {
  const [was, is] = [coloursOf(before), coloursOf(next)];
  if (was.panel === is.panel && was.text === is.text) return false;
  const own = before.colors?.strip;
  if (own && isSameColour(own, quietStrip(was))) return true;
  // Where texts can just be read on the plates, "Fix" gives the strips the plates' own colour.
  if (was.panel !== is.panel && isSameColour(own ?? was.panel, was.panel)) return true;
  // Nobody chooses strips on which nothing can be read.
  return readabilityChecks(next.colors ?? {}, next.base).some(({ pair, ok }) => pair.bg === 'strip' && !ok);
}

const coloursOf = ({ colors, base }: CustomTheme) => resolveThemeColours(colors ?? {}, base);
