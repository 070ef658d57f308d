import { useEffect, useMemo, useState } from 'react';
import type { ProfilesSettings } from '#common/domain/settings.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { championshipHasConfirmedPoints } from '../../core/live/demoData.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { loadCustomFonts } from '../../core/theme/loadFont.ts';
import { useCustomData } from '../data/customData.ts';
import { useTextSetting } from '../graphic/useTextSetting.ts';
import { useBrandKit } from '../look/brandKit.ts';
import { previewScreens } from '../preview/menu/screens.ts';
import { usePreviewSettings } from '../preview/settings.ts';
import { loadTemplateElements, noTemplates, type TemplateElements } from './rules/templateElements.ts';
import type { OnAirContext, PreflightContext } from './rules/types.ts';

/** All that the checks of a graphic have to know beside it; null until it is together. The same until it changes. */
export function usePreflightContext(): PreflightContext | null {
  const { colours } = useBrandKit();
  const texts = useTextSetting();
  const fontIds = useFontIds();
  const templates = useTemplateElements();
  const onAir = useOnAirContext();
  const tables = useCustomData(({ stored }) => stored?.live.collections ?? null);
  const draftTables = useCustomData(({ working, stored }) => working ?? stored?.draft ?? noTables);
  const screen = usePreviewSettings((settings) => settings.screen);
  const safeAreas = usePreviewSettings((settings) => settings.safeAreas);
  return useMemo(() => {
    const { w, h } = previewScreens.find(({ id }) => id === screen) ?? { w: 1920, h: 1080 };
    const around = { colours, texts, fontIds, onAir, tables, draftTables, screen: { w, h, safeAreas } };
    return templates && { ...around, templates };
  }, [colours, texts, fontIds, templates, onAir, tables, draftTables, screen, safeAreas]);
}

const noTables: PreflightContext['draftTables'] = [];

/** Asked for again when somebody comes back to the page: fonts are uploaded elsewhere, too. */
function useFontIds(): ReadonlySet<string> | null {
  const [ids, setIds] = useState<ReadonlySet<string> | null>(null);
  useOnReturn(() => {
    loadCustomFonts(true).then(
      (fonts) => setIds(new Set(fonts.map(({ id }) => id))),
      // Without an answer what is known stays.
      () => {},
    );
  });
  return ids;
}

function useTemplateElements(): TemplateElements | null {
  const [elements, setElements] = useState<TemplateElements | null>(null);
  useEffect(() => {
    loadTemplateElements().then(setElements, () => setElements(noTemplates));
  }, []);
  return elements;
}

export function useOnAirContext(): OnAirContext {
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
  useEffect(() => {
    read();
    addEventListener('focus', read);
    return () => removeEventListener('focus', read);
  }, []);
}
