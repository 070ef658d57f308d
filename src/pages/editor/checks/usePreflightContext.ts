import equal from 'fast-deep-equal';
import { useEffect, useEffectEvent, useMemo, useState } from 'react';
import type { ProfilesSettings } from '#common/domain/settings.ts';
import type { ThemeState } from '#common/domain/themes/state.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { championshipHasConfirmedPoints } from '../../core/live/demoData.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { refreshFonts, uploadedFonts } from '../brand/useFonts.ts';
import { useCustomData } from '../data/customData.ts';
import { fontArrivals } from '../graphic/lookFonts.ts';
import { useTemplateElements } from '../graphic/templateElements.ts';
import { textRulerOf } from '../graphic/textRuler.ts';
import { brandKitOf } from '../look/brandKit.ts';
import { previewScreens } from '../preview/menu/screens.ts';
import { usePreviewSettings } from '../preview/settings.ts';
import { useStore } from '../state/store.ts';
import type { OnAirContext, PreflightContext } from './rules/types.ts';

/**
 * All that the checks of a graphic have to know beside it, in that look; null until it is together. The same until
 * something of it changes, so that no graphic is checked twice.
 */
export function usePreflightContext(
  theme: ThemeState,
  look?: PreflightContext['look'],
): PreflightContext | null {
  const { colours, ...letters } = brandKitOf(theme);
  const kept = useSame({
    colours,
    styles: letters.textStyles,
    fonts: [letters.themeId, letters.fontId, letters.numberFontId],
  });
  // The theme changes more often than what texts are set with.
  const arrivals = useStore(fontArrivals, (count) => count);
  const texts = useMemo(() => textRulerOf(theme), [kept, arrivals]);
  const fontIds = useFontIds();
  const templates = useTemplateElements();
  const onAir = useOnAirContext();
  const tables = useCustomData(({ stored }) => stored?.live.collections ?? null);
  const draftTables = useCustomData(({ working, stored }) => working ?? stored?.draft ?? noTables);
  const screen = usePreviewSettings((settings) => settings.screen);
  const safeAreas = usePreviewSettings((settings) => settings.safeAreas);
  const ofLook = useSame(look);
  return useMemo(() => {
    const { w, h } = previewScreens.find(({ id }) => id === screen) ?? { w: 1920, h: 1080 };
    const around = {
      colours: kept.colours,
      texts,
      fontIds,
      onAir,
      tables,
      draftTables,
      screen: { w, h, safeAreas },
    };
    return templates && { ...around, templates, ...(ofLook && { look: ofLook }) };
  }, [kept, texts, fontIds, templates, onAir, tables, draftTables, screen, safeAreas, ofLook]);
}

const noTables: PreflightContext['draftTables'] = [];

/** The record before as long as nothing in it is other. Its members stay, too. */
function useSame<T>(value: T): T {
  const [same, setSame] = useState(value);
  if (equal(same, value)) return same;
  setSame(value);
  return value;
}

/** Asked for again when somebody comes back to the page: fonts are uploaded elsewhere, too. */
function useFontIds(): ReadonlySet<string> | null {
  const ids = useStore(uploadedFonts, (fonts) => fonts?.map(({ id }) => id));
  useOnReturn(() => void refreshFonts());
  return useMemo(() => (ids ? new Set(ids) : null), [ids]);
}

function useOnAirContext(): OnAirContext {
  const championship = useTopic('championship', championshipHasConfirmedPoints) ?? null;
  const [settings, setSettings] = useState<ProfilesSettings | null>(null);
  useOnReturn(() => {
    getBridge()
      .getProfilesSettings?.()
      .then(setSettings, () => setSettings(null));
  });
  const profiles = settings ? settings.applyToBroadcast === true : null;
  return useMemo(() => ({ championship, profiles }), [championship, profiles]);
}

/** At first, and each time that the window gets the focus. */
function useOnReturn(read: () => void): void {
  const ask = useEffectEvent(read);
  useEffect(() => {
    const onFocus = () => ask();
    onFocus();
    addEventListener('focus', onFocus);
    return () => removeEventListener('focus', onFocus);
  }, []);
}
