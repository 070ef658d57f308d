import type { SessionPayload } from '#common/domain/live/payloads.ts';
import { type OverlayKey, overlayRegistry } from '#common/domain/overlays/registry.ts';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import { resolveThemeAlias } from '#common/domain/themes/lookup.ts';
import type { PrepareSession } from '../core/live/hubClient.ts';
import { getOverlayHubClient } from '../core/live/pageClient.ts';
import { preparePage } from '../core/page/lazyPage.ts';
import { loadLocaleCatalogue } from '../core/texts/translate.ts';
import { prepareTheme } from '../core/theme/prepareTheme.ts';
import { sceneAndPageOverrides } from '../core/theme/sceneAndPageOverrides.ts';
import { overlayLooks } from './overlayLooks.ts';
import { overlayTable, overrideGateLoader } from './overlayTable.ts';

/** Longer than a busy machine takes; a dead connection must not hold up the show for good. */
const LONGEST_WAIT_MS = 2000;

/** Fetches what draws these overlays, by default all that are on air. What can't be had now comes when it is drawn. */
export function sessionPreparer(only?: readonly OverlayKey[]): PrepareSession {
  return async (session) => {
    const keys = only ?? overlaysOn(session);
    const needs = [
      prepareTheme(session),
      prepareWords(session),
      ...keys.map((key) => prepareOverlay(key, session)),
    ];
    const ready = Promise.allSettled(needs);
    // Nothing is drawn then, and who hides all is in a hurry.
    if (session.sceneConfig?.overlaysHidden) return;
    const late = new Promise((resolve) => setTimeout(resolve, LONGEST_WAIT_MS));
    await Promise.race([ready, late]);
  };
}

/** Of another language than before: else all that is on air would speak English for a moment. */
async function prepareWords({ sceneConfig }: SessionPayload): Promise<void> {
  const before = getOverlayHubClient().lastPayload('session')?.sceneConfig;
  if (sceneConfig?.language !== before?.language) await loadLocaleCatalogue(sceneConfig?.language);
}

function overlaysOn({ sceneConfig }: SessionPayload): readonly OverlayKey[] {
  if (!sceneConfig) return [];
  return overlayRegistry.map(({ key }) => key).filter((key) => isOverlayOn(sceneConfig, key));
}

export async function prepareOverlay(key: OverlayKey, session: SessionPayload): Promise<void> {
  const { theme, sceneConfig } = session;
  if (!theme || !sceneConfig) return;
  const own = sceneConfig.overlayThemes[key];
  const design = own ? undefined : sceneAndPageOverrides(theme)[key];
  const themeId = resolveThemeAlias(own || theme.themeId);
  const prepareLooks = async () => {
    const looks = [await overlayLooks[key]?.(themeId, sceneConfig)].flat();
    await Promise.all(looks.map((load) => load && preparePage(load)));
  };
  await Promise.all([
    prepareTheme(session, key),
    preparePage(overlayTable[key]),
    prepareLooks(),
    design && preparePage(overrideGateLoader),
    design && import('./custom/prepareGraphic.ts').then(({ prepareGraphic }) => prepareGraphic(design)),
  ]);
}
