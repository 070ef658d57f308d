import { type CSSProperties, useCallback } from 'react';
import { useTopic } from '../../core/live/topicHooks.ts';
import { contrastColour, contrastRatio, readableInk } from '../../core/theme/colour.ts';
import { resolveThemeColours } from '../../core/theme/resolveThemeColours.ts';
import { useOverlayThemeId } from '../../core/theme/useOverlayThemeId.ts';

/** For cars whose class has no colour. */
export const NO_CLASS = '#f2f3ef';

/** What a class can be told by on a panel. */
const MIN_CONTRAST = 3;
const known = new Map<string, CSSProperties>();

/** `--cls` and `--cls-ink`, the text on it. A colour that can't be seen on the panel is moved until it can. */
export function classStyle(colour: string, panel: string): CSSProperties {
  const key = `${colour} ${panel}`;
  let style = known.get(key);
  if (!style) {
    const isSeen = (contrastRatio(colour, panel) ?? 0) >= MIN_CONTRAST;
    const shown = isSeen ? colour : (contrastColour(colour, panel, MIN_CONTRAST) ?? colour);
    style = { '--cls': shown, '--cls-ink': readableInk(shown) } as CSSProperties;
    known.set(key, style);
  }
  return style;
}

/** Gives the style for a class colour, on the panels of this overlay; the same object each time. */
export function useClassStyle(): (colour: string) => CSSProperties {
  const themeId = useOverlayThemeId();
  const changed = useTopic('session', ({ theme }) =>
    theme?.themeId === themeId ? theme.colors.panel : undefined,
  );
  const { panel } = resolveThemeColours({ panel: changed }, themeId);
  return useCallback((colour) => classStyle(colour, panel), [panel]);
}
