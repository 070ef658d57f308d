// What all previews of the page show: one race situation and one screen for all of them.
import type { Language } from '../../core/texts/translate.ts';
import { createStore, useStore } from '../state/store.ts';

export interface PreviewSettings {
  /** Of the table of race situations. */
  readonly scenario: string;
  /** The scripted race; null while none runs. */
  readonly raceClock: { readonly ms: number; readonly playing: boolean } | null;
  /** Of the table of screens. */
  readonly screen: string;
  /** Of the operator's tables: who drives the followed car of an invented race; null: nobody in particular. */
  readonly previewAs: number | null;
  /** In which texts are shown; null: that of the broadcast. */
  readonly language: Language | null;
  readonly safeAreas: boolean;
  readonly reducedMotion: boolean;
  readonly showsExit: boolean;
  /** Goes up when all graphics are to come in once more. */
  readonly replays: number;
  /** The part of the preview menu that something else has asked for. */
  readonly openPart: 'situation' | 'screen' | null;
}

export const previewSettings = createStore<PreviewSettings>({
  scenario: 'normal',
  raceClock: null,
  screen: '1080p',
  previewAs: null,
  language: null,
  safeAreas: false,
  reducedMotion: false,
  showsExit: false,
  replays: 0,
  openPart: null,
});

export function changePreview(change: Partial<PreviewSettings>): void {
  previewSettings.set({ ...previewSettings.get(), ...change });
}

export function usePreviewSettings<V>(select: (settings: PreviewSettings) => V): V {
  return useStore(previewSettings, select);
}
