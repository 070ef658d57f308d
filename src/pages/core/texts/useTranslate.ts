import { useContext, useEffect, useMemo, useSyncExternalStore } from 'react';
import type { Translate } from '#common/lib/translateType.ts';
import { getOverlayHubClient } from '../live/pageClient.ts';
import { SceneConfigOverrideContext } from '../scene/SceneConfigOverrideContext.ts';
import { formatLocale } from './locale.ts';
import { hasDecimalComma } from './numbers.ts';
import {
  catalogueOf,
  type Language,
  loadLocaleCatalogue,
  onCatalogue,
  type Texts,
  translateIn,
} from './translate.ts';

/** `t(key, params)` in the language of the broadcast. A new function only when a text may have changed. */
export function useTranslate(): Translate {
  const { language, catalogue } = useCatalogue();
  // A loaded catalogue changes what the function gives.
  return useMemo<Translate>(() => (key, params) => translateIn(language, key, params), [language, catalogue]);
}

/** Renders the component again when the language changes or its texts arrive. */
export function useLocaleRefresh(): void {
  useCatalogue();
}

/** For numbers and times: "de-DE". */
export function useFormatLocale(): string {
  return formatLocale(useLanguage());
}

/** Whether numbers are typed and read with a decimal comma. */
export function useDecimalComma(): boolean {
  return hasDecimalComma(useLanguage());
}

export function useLanguage(): Language {
  const override = useContext(SceneConfigOverrideContext);
  const live = useSyncExternalStore(onSession, liveLanguage);
  return override?.language ?? live;
}

function useCatalogue(): { language: Language; catalogue: Texts | undefined } {
  const language = useLanguage();
  const catalogue = useSyncExternalStore(onCatalogue, () => catalogueOf(language));
  useEffect(() => void loadLocaleCatalogue(language), [language]);
  return { language, catalogue };
}

function onSession(onChange: () => void): () => void {
  return getOverlayHubClient().on('session', onChange);
}

/** Samples that stand in for live data have no say in it. */
function liveLanguage(): Language {
  return getOverlayHubClient().lastPayload('session')?.sceneConfig?.language ?? 'en';
}
