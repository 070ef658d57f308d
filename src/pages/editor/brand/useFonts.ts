import { useCallback, useEffect, useState } from 'react';
import { builtInFonts } from '#common/domain/themes/fonts.ts';
import { type CustomFont, loadCustomFonts } from '../../core/theme/loadFont.ts';

export interface FontOption {
  readonly id: string;
  readonly label: string;
  /** The operator has uploaded it. */
  readonly custom: boolean;
}

/** All fonts that graphics can be set in. `refresh` asks for the uploaded ones again. */
export function useFonts() {
  const [uploaded, setUploaded] = useState<readonly CustomFont[]>([]);
  const refresh = useCallback(async () => {
    // Without an answer what is shown stays.
    const fonts = await loadCustomFonts(true).catch(() => null);
    if (fonts) setUploaded(fonts);
  }, []);
  useEffect(() => void refresh(), [refresh]);
  const options: readonly FontOption[] = [
    ...builtInFonts.map(({ id, label }) => ({ id, label, custom: false })),
    ...uploaded.map(({ id, family }) => ({ id, label: family || id, custom: true })),
  ];
  return { options, uploaded, refresh };
}
