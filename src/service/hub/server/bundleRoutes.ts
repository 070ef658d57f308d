// Bundles of looks and graphics: those that were installed here, and those that go out.
import { customFieldRefs } from '#common/document/data/customFieldRefs.ts';
import { bundleLimits } from '#common/domain/bundles.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import type { DesignRecord } from '../../settings/designs.ts';
import { bundleSection, delivered, latestBundles } from '../../settings/publishedGraphics.ts';
import { keepUsedFonts } from '../bundles/bundleParts.ts';
import type { ExportStores } from '../bundles/exportBundle.ts';
import { isSameDesign } from '../bundles/isSameDesign.ts';
import type { Route } from '../contracts.ts';
import { readJsonBody, sendJson } from '../http.ts';
import { type DesignRouteOptions, idIn, written } from './designStore.ts';
import { getJson, postJson, type Reply, refuse, succeed } from './replies.ts';

/**
 * Options of the design routes plus what an export reads. `designs` is taken out of ExportStores
 * because pack fills it with `store`, so both always work on the same design store.
 */
export interface BundleRouteOptions extends DesignRouteOptions, Omit<ExportStores, 'designs'> {
  /** The look and the settings of the show, and all that the operator has saved of them. */
  show(): object;
}

export function bundleRoutes(options: BundleRouteOptions): Route[] {
  const { store, refreshDesigns, forgetGraphics } = options;
  // Asks the store afresh on each call, so a list made after an import or a removal has no stale
  // bundles.
  const all = () => store.bundles.list();

  // Their code is loaded with the first bundle: most shows have none.
  async function install(bundle: DesignRecord) {
    const { deliverBundle } = await import('../bundles/deliverBundle.ts');
    return deliverBundle(options, bundle);
  }
  // Exports with the stores of these options. A failed export answers 422 with its own error;
  // `lacksFont` goes out beside the bundle, so a font that is lacking doesn't make the export
  // fail.
  async function pack(request: DesignRecord) {
    const { exportBundle } = await import('../bundles/exportBundle.ts');
    const packed = await exportBundle({ ...options, designs: store }, request);
    if (!packed.ok) return refuse(422, packed.error);
    const { bundle, lacksFont } = packed;
    return succeed({ bundle, lacksFont });
  }

  // Removes a bundle and then cleans up what pointed to it. Answers 400 without an id and 404 for
  // an unknown one, in both cases before anything has changed. Two paths lead here, one for the
  // editor and one for `/api/bundles`.
  function uninstall(value: unknown) {
    const bundleId = idIn(value, 'bundleId');
    if (!bundleId) return refuse(400, 'id_required');
    const bundle = store.bundles.get(bundleId);
    if (!bundle) return refuse(404, 'not_found');
    // Has to come before the delete: it is given the bundle and the show's present settings while
    // the bundle is still in the store.
    keepUsedFonts(store, bundle, options.show());
    store.bundles.delete(bundleId);
    // Another bundle or the operator may have the same graphic.
    const kept = new Set(
      [...store.graphics.published.list(), ...delivered(store, 'overlays')].map(({ id }) => id),
    );
    // `kept` was read after the delete, so the removed bundle no longer vouches for its own
    // graphics. With overlays a and b in the bundle and a also published by the operator, `gone`
    // is [b]: the show's settings keep a and forget b.
    const gone = bundleSection(bundle, 'overlays').flatMap(({ id }) =>
      typeof id === 'string' && !kept.has(id) ? [id] : [],
    );
    // Skipped when nothing is gone, for instance with a bundle of looks alone; the refresh below
    // happens regardless, as its themes are gone too.
    if (gone.length > 0) forgetGraphics(gone);
    refreshDesigns();
    return written(store);
  }

  return [
    getJson('/api/editor/bundles', () =>
      succeed({
        bundles: all().map((bundle) => ({
          manifest: bundle.manifest,
          importedAt: bundle.importedAt,
          tier: bundle.tier,
          themes: bundleSection(bundle, 'themes').length,
          overlays: bundleSection(bundle, 'overlays').length,
          /** How many of them stand among the operator's own designs. */
          own: bundleSection(bundle, 'overlays').filter(({ id }) => store.graphics.draft.get(String(id)))
            .length,
          isHidden: bundleSection(bundle, 'overlays').some((overlay) => {
            // Hidden means that the operator has published a graphic under the same id and it
            // differs from the bundle's. No such graphic, or an identical one, hides nothing; one
            // differing overlay is enough to mark the bundle.
            const own = store.graphics.published.get(String(overlay.id));
            return own !== null && !isSameDesign(own, overlay);
          }),
        })),
      }),
    ),
    getJson('/api/editor/bundle-themes', () => {
      // Theme ids seen so far in this answer, across all bundles. It is made per request, or a
      // second request would get no themes.
      const ids = new Set<unknown>();
      return succeed({
        themes: latestBundles(store).flatMap((bundle) => {
          const { bundleId, bundleName } = manifestOf(bundle);
          // Of a look that came twice the newer one counts, as of a graphic.
          const themes = bundleSection(bundle, 'themes').filter(({ id }) => !ids.has(id) && ids.add(id));
          return themes.map((theme) => ({ theme, bundleId, bundleName }));
        }),
      });
    }),
    getJson('/api/editor/components/imported', () =>
      succeed({ components: all().flatMap((bundle) => bundleSection(bundle, 'components')) }),
    ),
    getJson('/api/editor/media/imported', () =>
      succeed({ media: all().flatMap((bundle) => bundleSection(bundle, 'media')) }),
    ),
    getJson('/api/editor/custom-data/templates', () =>
      succeed({
        templates: all().flatMap((bundle) => {
          const { bundleId: id, bundleName: name } = manifestOf(bundle);
          const collections = bundleSection(bundle, 'customData');
          // Offers as templates the graphics that refer to at least one custom field; the others
          // have no use for the tables.
          const overlays = bundleSection(bundle, 'overlays').filter((doc) => customFieldRefs(doc).length > 0);
          // A bundle without tables is left out altogether, even if its graphics refer to custom
          // fields.
          return collections.length > 0 ? [{ id, name, collections, overlays }] : [];
        }),
      }),
    ),
    postRecord('/api/editor/bundle/export', pack),
    postRecord('/api/editor/bundle/import', install),
    postRecord('/api/bundles/import', install),
    postJson('/api/editor/bundle/delete', uninstall),
    getJson('/api/bundles/installed', () =>
      succeed({
        bundles: all().map((bundle) => {
          const { bundleId, bundleName, version } = manifestOf(bundle);
          return { bundleId, bundleName, version, tier: bundle.tier, importedAt: bundle.importedAt };
        }),
      }),
    ),
    postJson('/api/bundles/uninstall', uninstall),
  ];
}

/** For bodies that are a record; whatever else comes is no bundle. */
function postRecord(path: string, answer: (value: DesignRecord) => Promise<Reply>): Route {
  // Reads up to the size allowed for bundles. A body that is too large, is no JSON or holds no
  // record answers 400 `invalid_json`, and `answer` is not called.
  return {
    method: 'POST',
    path,
    async handle({ request, response }) {
      const json = await readJsonBody(request, bundleLimits.bytes);
      const { status, body } =
        json.ok && isRecord(json.value) ? await answer(json.value) : refuse(400, 'invalid_json');
      sendJson(response, status, body);
    },
  };
}

/**
 * A bundle without a readable manifest counts as one with an empty manifest: its names come out
 * undefined, but the list still goes out.
 */
function manifestOf({ manifest }: DesignRecord): DesignRecord {
  return isRecord(manifest) ? manifest : {};
}
