// Graphics that came in a file for their own sake, not for a look: from then on they are the operator's own.
import type { DesignRecord, DesignStore } from '../../settings/designs.ts';
import { bundleSection, latestBundles } from '../../settings/publishedGraphics.ts';

type Bundles = Pick<DesignStore, 'bundles'>;

/** The graphics that stand in these looks in the place of overlays. */
export function graphicsIn(themes: readonly DesignRecord[]): ReadonlySet<unknown> {
  return new Set(
    themes.flatMap(({ sceneOverrides, pageOverrides }) =>
      [sceneOverrides, pageOverrides].flatMap((overrides) => Object.values(overrides ?? {})),
    ),
  );
}

/** As the newest file has brought it, which shows it also without the operator's own version. */
export function looseGraphic(designs: Bundles, id: string): DesignRecord | null {
  const bundle = latestBundles(designs).find((one) => bringsLoose(one, id));
  return (bundle && bundleSection(bundle, 'overlays').find((graphic) => graphic.id === id)) ?? null;
}

/** The files forget it: else viewers could be shown what the operator has deleted. */
export function dropLoose({ bundles }: Bundles, id: string): void {
  for (const bundle of bundles.list().filter((one) => bringsLoose(one, id))) {
    const contents = bundle.contents as Readonly<Record<string, readonly DesignRecord[]>>;
    const left = { ...contents, overlays: bundleSection(bundle, 'overlays').filter((one) => one.id !== id) };
    const bundleId = String(bundle.id);
    // Fonts and clips stay: the graphic may come back from the trash.
    if (Object.values(left).every((section) => section.length === 0)) bundles.delete(bundleId);
    // Without the hash of the whole file, that can be brought in again.
    else {
      const rest = { ...bundle, id: bundleId, contents: left, manifest: withoutHash(bundle.manifest) };
      bundles.save(rest);
    }
  }
}

function bringsLoose(bundle: DesignRecord, id: string): boolean {
  return (
    bundle.tier === 'local' &&
    bundleSection(bundle, 'overlays').some((graphic) => graphic.id === id) &&
    !graphicsIn(bundleSection(bundle, 'themes')).has(id)
  );
}

function withoutHash(manifest: unknown): object {
  const { contentsHash: _, ...others } = manifest as DesignRecord;
  return others;
}
