// Bundles of looks and graphics that were installed here.
import { isRecord } from '#common/lib/isRecord.ts';
import type { DesignRecord } from '../../settings/designs.ts';
import { bundleSection, delivered } from '../../settings/publishedGraphics.ts';
import type { Route } from '../contracts.ts';
import { type DesignRouteOptions, idIn, written } from './designStore.ts';
import { getJson, postJson, refuse, succeed } from './replies.ts';

export function bundleRoutes({ store, refreshDesigns, forgetGraphics }: DesignRouteOptions): Route[] {
  const all = () => store.bundles.list();

  function uninstall(value: unknown) {
    const bundleId = idIn(value, 'bundleId');
    if (!bundleId) return refuse(400, 'id_required');
    const bundle = store.bundles.get(bundleId);
    if (!bundle) return refuse(404, 'not_found');
    store.bundles.delete(bundleId);
    // Another bundle or the operator may have the same graphic.
    const kept = new Set(
      [...store.graphics.published.list(), ...delivered(store, 'overlays')].map(({ id }) => id),
    );
    const gone = bundleSection(bundle, 'overlays').flatMap(({ id }) =>
      typeof id === 'string' && !kept.has(id) ? [id] : [],
    );
    if (gone.length > 0) forgetGraphics(gone);
    refreshDesigns();
    return written(store);
  }

  return [
    getJson('/api/editor/bundles', () =>
      succeed({
        bundles: all().map((bundle) => ({
          manifest: bundle.manifest,
          tier: bundle.tier,
          themes: bundleSection(bundle, 'themes').length,
          overlays: bundleSection(bundle, 'overlays').length,
        })),
      }),
    ),
    getJson('/api/editor/bundle-themes', () =>
      succeed({
        themes: all().flatMap((bundle) => {
          const { bundleId, bundleName } = manifestOf(bundle);
          return bundleSection(bundle, 'themes').map((theme) => ({ theme, bundleId, bundleName }));
        }),
      }),
    ),
    getJson('/api/editor/components/imported', () =>
      succeed({ components: all().flatMap((bundle) => bundleSection(bundle, 'components')) }),
    ),
    getJson('/api/editor/media/imported', () =>
      succeed({ media: all().flatMap((bundle) => bundleSection(bundle, 'media')) }),
    ),
    postJson('/api/editor/bundle/delete', uninstall),
    getJson('/api/bundles/installed', () =>
      succeed({
        bundles: all().map((bundle) => {
          const { bundleId, bundleName, version } = manifestOf(bundle);
          return { bundleId, bundleName, version, tier: bundle.tier };
        }),
      }),
    ),
    postJson('/api/bundles/uninstall', uninstall),
  ];
}

function manifestOf({ manifest }: DesignRecord): DesignRecord {
  return isRecord(manifest) ? manifest : {};
}
