// What the page shows before the service has told it the scene configuration. Pages on air wait for that, and so spare
// the list of all settings.
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { getOverlayHubClient } from '../live/pageClient.ts';
import { fetchCode } from '../page/fetchCode.ts';
import { isBroadcastOutputPage, isDemoPage } from '../page/pageKind.ts';

/** Longer nothing waits for the service: then the page shows what a new profile has. */
const LONGEST_WAIT_MS = 1000;

let first: SceneConfig | null = null;
let isGuess = false;

/** Before anything is drawn. */
export async function prepareFirstScene(): Promise<void> {
  const told = isBroadcastOutputPage() && !isDemoPage() ? toldScene() : null;
  const late = new Promise<null>((resolve) => setTimeout(resolve, LONGEST_WAIT_MS, null));
  first = told && (await Promise.race([told, late]));
  if (first) return;
  const load = () => import('#common/domain/scene/sceneConfig.ts');
  // The service may have gone since it sent the page. Once it is back, a source in OBS needs no guess.
  const guess = await (told ? load().catch(() => null) : fetchCode(load));
  if (guess) guessFirstScene(guess.defaultSceneConfig);
  else first = await told;
}

export function guessFirstScene(config: SceneConfig): void {
  first = config;
  isGuess = true;
}

export function firstScene(): SceneConfig {
  if (!first) throw new Error('The page is drawn before its first scene configuration is there.');
  return first;
}

/** The service has not told yet what is in it. */
export function isGuessedScene(config: SceneConfig): boolean {
  return isGuess && config === first;
}

function toldScene(): Promise<SceneConfig> {
  return new Promise((resolve) => {
    getOverlayHubClient().on('session', ({ sceneConfig }) => sceneConfig && resolve(sceneConfig));
  });
}
