import type { Partner } from '#common/domain/scene/partners/partners.ts';
import { contrastRatio } from '../../../core/theme/colour.ts';

/** Grounds that stand out from black by more than this take dark text. */
const LIGHT_GROUND = 4.58;

export function contrastInk(ground: string): '#111111' | '#ffffff' {
  return (contrastRatio(ground, '#000000') ?? 1) > LIGHT_GROUND ? '#111111' : '#ffffff';
}

export interface TakeoverColours {
  readonly vars: Readonly<Record<`--bt-${string}`, string>>;
  /** Which colours the partner has brought, for the style sheet; undefined = none. */
  readonly own: string | undefined;
}

/** The partner's colours win over the preset's. */
export function takeoverColourVars(
  preset: { readonly accent?: string; readonly ink?: string },
  colours: Partner['colors'],
): TakeoverColours {
  const { background, accent, text } = colours ?? {};
  const ink = text ?? (background ? contrastInk(background) : preset.ink);
  const shownAccent = accent ?? preset.accent;
  const own = [background && 'bg', accent && 'accent', text && 'text'].filter(Boolean).join(' ');
  return {
    vars: {
      ...(background && { '--bt-plate': background }),
      ...(shownAccent && { '--bt-accent': shownAccent }),
      ...(ink && { '--bt-ink': ink }),
    },
    own: own || undefined,
  };
}
