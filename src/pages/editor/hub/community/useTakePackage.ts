/*
 * Gives components a callback that applies a community package, with the operator's colours taken
 * from the theme hook.
 */
import { applyCommunityPackage, type PackageOutcome } from '../../bundles/applyCommunityPackage.ts';
import { openLook } from '../../look/openLook.ts';
import { goTo } from '../../state/intent.ts';
import { inOwnColours } from './previewLook.ts';
import { useOwnColours } from './useOwnColours.ts';

/** Takes a shared look over; when one can be edited, its studio opens. */
export function useTakePackage() {
  // The callback holds the colours of the render that made it, so a later render gives a new one.
  const own = useOwnColours();
  return async (packageId: string, inMyColours = true): Promise<PackageOutcome> => {
    const outcome = await applyCommunityPackage(
      openLook(),
      packageId,
      inMyColours ? (look) => inOwnColours(look, own) : undefined,
    );
    if (outcome.kind === 'editing') await goTo({ editor: { kind: 'broadcast' } });
    return outcome;
  };
}
