// What a graphic that has been called up waits for.
import { studioApplyOn } from '#common/domain/scene/features.ts';
import { raceRecapSettings } from '#common/domain/scene/ovalPylon/raceRecapShow.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { resolveThemeAlias } from '#common/domain/themes/lookup.ts';
import type { AvailabilityContext } from './availabilityContext.ts';
import type { HeldReason } from './reasons.ts';

/** Null = nothing, as far as is known. */
export function heldCueReason(
  key: string,
  context: AvailabilityContext | null,
  config: SceneConfig,
): HeldReason | null {
  if (!context) return null;
  const isReplaced = context.replacedScenes.includes(key);
  // A replaced scene gets no reason, so its switch is never reached. The grid is the one
  // exception, while `studioApplyOn` holds for it.
  if (isReplaced && !(key === 'grid' && studioApplyOn(config, 'grid'))) return null;
  const reason = heldCode(key, context, config);
  return reason && { reason };
}

/**
 * Facts from the context that may be unknown are compared with `false` outright: a missing
 * `focusFight`, `oneToGreen` or `focusCarFlagged` gives null, not a reason.
 */
function heldCode(
  key: string,
  { gridHeld, gridRaceStarted, focusFight, oneToGreen, flag, focusCarFlagged, themeId }: AvailabilityContext,
  { grid, localYellowFlags, ovalPylon, raceInfo, overlayThemes }: SceneConfig,
): HeldReason['reason'] | null {
  switch (key) {
    case 'grid':
      // The order decides: a grid that is active waits for nothing, and the start of the race
      // matters only once the grid is held. Inactive, held and race started gives
      // 'gridRaceStarted'; the same without `gridHeld` gives 'gridNotFired'.
      if (grid.active) return null;
      if (!gridHeld) return 'gridNotFired';
      return gridRaceStarted ? 'gridRaceStarted' : 'gridNotReady';
    case 'race-info':
      return raceInfo.active ? null : 'infoNotFired';
    case 'battle':
    case 'battle-card':
      return focusFight === false ? 'noFight' : null;
    case 'laps-led': {
      const { onCaution, everyMin } = ovalPylon.lapsLedAuto;
      // One of the two triggers is enough: `onCaution` off with `everyMin` 5 gives
      // 'chosenMoments', with 0 it gives null.
      return onCaution || everyMin > 0 ? 'chosenMoments' : null;
    }
    case 'race-recap':
      return raceRecapSettings(ovalPylon).show === 'fired' ? 'chosenMoments' : null;
    case 'restart-grid':
      return oneToGreen === false ? 'notOneToGreen' : null;
    case 'flag-board': {
      // A yellow counts as no flag while `localYellowFlags` is off. Even then the board is idle
      // only if the focused car is known to have no flag of its own.
      const isFlagless = flag === 'none' || (flag === 'yellow' && !localYellowFlags);
      return isFlagless && focusCarFlagged === false ? 'flagIdle' : null;
    }
    case 'driver-card':
      // A theme set for this overlay goes before the one of the context.
      return resolveThemeAlias(overlayThemes[key] ?? themeId ?? '') === 'norvane' ? 'nextDriver' : null;
    default:
      return null;
  }
}
