/*
 * Applies a community package from outside a component, reading the page's theme at the moment of
 * the call.
 */
import { currentThemeState } from '../../../core/theme/pageTheme.ts';
import { applyCommunityPackage, type PackageOutcome } from '../../bundles/applyCommunityPackage.ts';
import { openLook } from '../../look/openLook.ts';
import { storableBrand } from '../../look/record.ts';
import { goTo } from '../../state/intent.ts';
import { inOwnColours } from './previewLook.ts';

/** Takes a shared look over; when one can be edited, its studio opens. */
export async function takePackage(packageId: string, inMyColours = true): Promise<PackageOutcome> {
  // Read before the package is applied, so that the colours are those from before it. With
  // `inMyColours` false they aren't handed on.
  const { colors, brand } = currentThemeState();
  const own = { colors, brand: storableBrand(brand) };
  const outcome = await applyCommunityPackage(
    openLook(),
    packageId,
    inMyColours ? (look) => inOwnColours(look, own) : undefined,
  );
  if (outcome.kind === 'editing') await goTo({ editor: { kind: 'broadcast' } });
  return outcome;
}
