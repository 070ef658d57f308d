// Whether a file can be a logo of the look.
import { themeLimits } from '#common/document/theme/validateThemeDoc.ts';
import type { ThemeBrand } from '#common/domain/themes/state.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { logoToPng } from '../../../forms/kit/logoToPng.ts';
import { refusedLogoText } from '../../../forms/kit/refusedLogoText.ts';
import type { CustomTheme } from '../../state/look.ts';
import '../brandTexts.ts';
import './kitTexts.ts';

export const logoTypes = 'image/png,image/svg+xml,image/webp,image/jpeg';

/** Full screens show a logo at about this size, px. */
const SHARP_FROM = 240;

const slots = ['leagueLogo', 'teamLogo', 'leagueLogoOnLight', 'leagueMark'] as const;
export type LogoSlot = (typeof slots)[number] & keyof ThemeBrand;

export type LogoCheck =
  | { readonly ok: true; readonly dataUrl: string; readonly notice?: string }
  | { readonly ok: false; readonly problem: string };

/** Whether all logos of the look, with this one in that place, are more than it can carry. */
function exceedsLogoBudget({ brand, teamTable }: CustomTheme, slot: LogoSlot, dataUrl: string): boolean {
  const { byCarNumber, byTeam, byClassName } = teamTable ?? {};
  const teams = [byCarNumber, byTeam, byClassName].flatMap((entries) => Object.values(entries ?? {}));
  const logos = [
    dataUrl,
    ...slots.filter((other) => other !== slot).map((other) => brand?.[other]),
    ...teams.map(({ logo }) => logo),
  ];
  return logos.reduce((sum, logo) => sum + (logo?.length ?? 0), 0) > themeLimits.images;
}

/** Answers the logo as it is stored, or a sentence that says why it can't be. `look`: as it is when the file is read. */
export async function checkLogo(
  file: File,
  size: Parameters<typeof logoToPng>[1],
  look: () => CustomTheme,
  slot: LogoSlot,
  t: Translate,
): Promise<LogoCheck> {
  const no = (problem: string) => ({ ok: false, problem }) as const;
  if (!file.type.startsWith('image/')) return no(t('control.themes.logoErrType'));
  let dataUrl: string;
  try {
    dataUrl = await logoToPng(file, size);
  } catch (error) {
    return no(refusedLogoText(t, error) ?? t('control.themes.logoErrRead'));
  }
  if (dataUrl.length > size.maxBytes) return no(t('control.themes.logoErrSize'));
  if (exceedsLogoBudget(look(), slot, dataUrl)) return no(t('control.studio.kit.logoBudget'));
  const isSmall = longestSide(dataUrl) < Math.min(SHARP_FROM, size.maxW);
  return { ok: true, dataUrl, ...(isSmall && { notice: t('control.studio.kit.logoSmall') }) };
}

/** The header of a PNG holds its width and height, at the bytes 16 and 20. */
function longestSide(dataUrl: string): number {
  const start = dataUrl.indexOf(',') + 1;
  const header = Uint8Array.from(atob(dataUrl.slice(start, start + 32)), (letter) => letter.charCodeAt(0));
  const view = new DataView(header.buffer);
  return Math.max(view.getUint32(16), view.getUint32(20));
}
