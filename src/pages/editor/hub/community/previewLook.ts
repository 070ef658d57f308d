// What a shared look would be like here, before somebody takes it.
import type { CommunityPackageSummary } from '#common/domain/bridge/community.ts';
import { defaultFontId } from '#common/domain/themes/fonts.ts';
import { findTheme } from '#common/domain/themes/lookup.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import type { CustomTheme } from '../../state/look.ts';

/** What an operator's broadcast has of its own, in whatever look. */
export type OwnColours = Pick<ThemeState, 'colors' | 'brand'>;

export function communityPreviewTheme(
  name: string,
  preview: CommunityPackageSummary['preview'],
  own?: OwnColours,
): CustomTheme {
  const { base, colors = {}, fontId, motionFeel } = preview ?? {};
  const look: CustomTheme = {
    ...{ id: `community-preview-${name}`, name, base: findTheme(base ?? '')?.id ?? 'qor', colors },
    ...{ fontId: fontId ?? defaultFontId, fontOverride: fontId !== undefined },
    brand: { focusTeam: null },
    ...(motionFeel !== undefined && { motionFeel: motionFeel as CustomTheme['motionFeel'] }),
  };
  return own ? inOwnColours(look, own) : look;
}

/** Colours that the operator hasn't set stay those of the look. */
export function inOwnColours(look: CustomTheme, { colors, brand }: OwnColours): CustomTheme {
  const chosen = Object.entries(colors ?? {}).filter(([, colour]) => colour);
  return {
    ...look,
    colors: { ...look.colors, ...Object.fromEntries(chosen) },
    brand: { ...brand, focusTeam: null },
  };
}
