import { useEffect } from 'react';
import { builtInFonts } from '#common/domain/themes/fonts.ts';
import { type CustomFont, loadCustomFonts, renewFonts } from '../../core/theme/loadFont.ts';
import { createStore, useStore } from '../state/store.ts';

export interface FontOption {
  readonly id: string;
  readonly label: string;
  /** The operator has uploaded it. */
  readonly custom: boolean;
}

/** One list for all views: whatever is uploaded in one can be chosen in the others. Null until it is known. */
export const uploadedFonts = createStore<readonly CustomFont[] | null>(null);

/** Asks for the uploaded fonts again. */
export async function refreshFonts(): Promise<void> {
  // Without an answer what is known stays.
  const fonts = await loadCustomFonts(true).catch(() => null);
  if (!fonts) return;
  uploadedFonts.set(fonts);
  await renewFonts(fonts).catch(() => {});
}

/** All fonts that graphics can be set in. */
export function useFonts() {
  const uploaded = useStore(uploadedFonts, (fonts) => fonts) ?? none;
  useEffect(() => void refreshFonts(), []);
  const options: readonly FontOption[] = [
    ...builtInFonts.map(({ id, label }) => ({ id, label, custom: false })),
    ...uploaded.map(({ id, family }) => ({ id, label: family || id, custom: true })),
  ];
  return { options, uploaded, refresh: refreshFonts };
}

const none: readonly CustomFont[] = [];
