/*
 * Checks a bundle from outside, lets `besideOwn` settle its ids with the operator's own, and
 * stores it along with drafts of its graphics. Each refusal comes before the first save here, so a
 * bundle that is turned down is not kept in part. After the last check the order matters: overlays
 * are handed to `startOffAir`, drafts are compared with what earlier bundles brought, and only
 * then is the new record saved and the designs refreshed.
 */
import { jsonLength } from '#common/lib/jsonPieces.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import type { DesignRecord } from '../../settings/designs.ts';
import { bundleSection, delivered } from '../../settings/publishedGraphics.ts';
import { type DesignRouteOptions, nextRevision, written } from '../server/designStore.ts';
import { type Reply, refuse } from '../server/replies.ts';
import { besideOwn } from './besideOwn.ts';
import type { DeliveredBundleRecord } from './contracts.ts';
import { isSameDesign } from './isSameDesign.ts';
import { bundleSigningKeys, validateContentBundle } from './validateContentBundle.ts';

/** Of all installed bundles together: they are kept in memory. */
const installedLimits = { count: 20, bytes: 64 * 1024 * 1024 } as const;

const sizeOf = oncePer((bundle: DesignRecord) => jsonLength(bundle));

/** Installs a bundle from outside, or refuses it and keeps nothing. */
export async function deliverBundle(
  {
    store,
    startOffAir,
    refreshDesigns,
  }: Pick<DesignRouteOptions, 'store' | 'startOffAir' | 'refreshDesigns'>,
  bundle: unknown,
  keys: readonly string[] = bundleSigningKeys,
): Promise<Reply> {
  const checked = await validateContentBundle(bundle, keys);
  if (!checked.ok) return refuse(422, checked.error);
  const { record, names: beside, drafts } = besideOwn(checked.record, store);
  const { manifest, contents, tier } = record;
  // The id of a signed bundle can be taken over only by another signed one; a local bundle gives
  // way to either tier.
  const isSigned = store.bundles.get(record.id)?.tier === 'delivered';
  if (isSigned && tier !== 'delivered') return refuse(422, 'bundle_id_conflict');

  // With an id that is already installed this shortcut is skipped, so a later file under that id
  // still replaces the earlier one.
  if (
    tier === 'local' &&
    !store.bundles.get(record.id) &&
    holdsOnlyOwn(record, store, bundle as DesignRecord)
  )
    return written(store, { tier, manifest, themes: 0, overlays: contents.overlays.length, isOwn: true });

  const { count, bytes } = installedLimits;
  // The bundle of the same id is about to be replaced and takes no place: with 20 installed, a new
  // version of one sees 19 others and passes, while a new id sees 20 and is refused.
  const others = store.bundles.list().filter(({ id }) => id !== record.id);
  if (others.length >= count) return refuse(422, 'bundle_limit_count', { limit: count });
  const stored = record as unknown as DesignRecord & { id: string };
  if ([...others, stored].reduce((sum, other) => sum + sizeOf(other), 0) > bytes)
    return refuse(422, 'bundle_limit_bytes', { limit: bytes });

  startOffAir(contents.overlays.map(({ id }) => id));
  for (const draft of drafts) {
    const own = store.graphics.draft.get(draft.id);
    // Has to be read before the new record is saved, while the earlier file's design can still be
    // found.
    const before = own && delivered(store, 'overlays').find(({ id }) => id === draft.id);
    // What the operator has changed about an earlier file's stays.
    const isUntouched = before && isSameDesign(own, before) && !isSameDesign(own, draft);
    const dated = { ...draft, updatedAt: nextRevision(own) };
    if (!own) store.graphics.draft.save(dated);
    else if (isUntouched) store.graphics.draft.save({ ...dated, ...renamed(own, before) });
  }
  store.bundles.save(stored);
  refreshDesigns();
  return written(store, {
    tier,
    manifest,
    themes: contents.themes.length,
    overlays: contents.overlays.length,
    ...(beside.length > 0 && { beside }),
  });
}

/** What he calls a graphic and uses it for is his, though its design is still that of the file. */
function renamed(own: DesignRecord, before: DesignRecord): DesignRecord {
  const changed = ['name', 'slug', 'begunAs', 'isSting', 'stingMs'].filter((key) => own[key] !== before[key]);
  return Object.fromEntries(changed.map((key) => [key, own[key]]));
}

/** Published graphics of the operator's own that come back as they went out: a bundle of them would stand for nothing. */
function holdsOnlyOwn(
  { contents }: DeliveredBundleRecord,
  { graphics, templates }: DesignRouteOptions['store'],
  file: DesignRecord,
): boolean {
  // Components are looked up by their ids in the file, since those in the record were renamed when
  // it was checked.
  const { overlays, components: _, ...others } = contents;
  return (
    overlays.length > 0 &&
    Object.values(others).every((section) => section.length === 0) &&
    bundleSection(file, 'components').every(({ id }) => templates.get(String(id))) &&
    overlays.every((graphic) => {
      // The name is compared on its own, as `isSameDesign` leaves it out.
      const own = graphics.published.get(graphic.id);
      return own !== null && own.name === graphic.name && isSameDesign(own, graphic);
    })
  );
}
