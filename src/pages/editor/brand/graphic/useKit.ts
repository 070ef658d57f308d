import { useBrandKit } from '../../look/brandKit.ts';

/** The fonts that can be shown by their names. */
export function useBrandFont(fonts: readonly { readonly id: string; readonly label: string }[]) {
  const { fontId } = useBrandKit();
  return { fontId, name: fonts.find(({ id }) => id === fontId)?.label ?? fontId };
}
