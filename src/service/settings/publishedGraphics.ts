// The graphics that are ready for the air: the operator's own, those that came in bundles, and those of another machine
// whose race is shown here.
import { createHash } from 'node:crypto';
import { canvasOffAir } from '#common/document/format/canvas.ts';
import { normaliseRaceDay } from '#common/document/format/raceDay.ts';
import { migrateGraphicDoc } from '#common/document/migrateGraphicDoc.ts';
import { validateAssetDataUrl } from '#common/document/validateAssetDataUrl.ts';
import type { PublishedGraphic } from '#common/domain/live/payloads.ts';
import { normaliseRegionClaim } from '#common/domain/regions.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import type { DesignRecord } from './designs.ts';
import type { SettingsStore } from './store.ts';

type Designs = Pick<SettingsStore, 'received' | 'graphics' | 'bundles'>;

export function findPublishedGraphic(designs: Designs, id: string): DesignRecord | null {
  return (
    designs.received.graphics.get(id) ??
    designs.graphics.published.get(id) ??
    delivered(designs, 'overlays').find((doc) => doc.id === id) ??
    null
  );
}

/** One for each id, the one that is found by it. */
export function publishedGraphics(designs: Designs): DesignRecord[] {
  const all = [
    ...designs.received.graphics.list(),
    ...designs.graphics.published.list(),
    ...delivered(designs, 'overlays'),
  ];
  const ids = new Set<unknown>();
  return all.filter(({ id }) => !ids.has(id) && ids.add(id));
}

/** What pages know of each graphic before they draw it. Those that can't go on air are left out. */
export function listPublishedGraphics(designs: Designs): PublishedGraphic[] {
  return publishedGraphics(designs).flatMap(listed);
}

function listed(record: DesignRecord): PublishedGraphic | [] {
  const { id, name, box, elements } = record;
  if (typeof id !== 'string' || typeof name !== 'string' || !isRecord(box) || !Array.isArray(elements))
    return [];
  // Pictures for posts have a size of their own.
  if (canvasOffAir(record)) return [];
  const region = normaliseRegionClaim(record.region);
  return {
    id,
    name: normaliseRaceDay(record.raceDay)?.boardName ?? name,
    box: { w: Number(box.w) || 0, h: Number(box.h) || 0 },
    ...(region && { region }),
    ...(record.isSting === true && { isSting: true }),
    revision: graphicForPages(record).revision,
  };
}

/** A graphic as pages fetch it: in today's form, and with addresses in place of its pictures. */
export interface GraphicForPages {
  readonly revision: string;
  readonly document: DesignRecord;
  /** Data addresses, by the hash that names them in their address. */
  readonly pictures: ReadonlyMap<string, string>;
}

const forPages = new WeakMap<DesignRecord, GraphicForPages>();

/** Made once for each stored record: a change stores another one. */
export function graphicForPages(record: DesignRecord): GraphicForPages {
  const made = forPages.get(record);
  if (made) return made;
  const pictures = new Map<string, string>();
  const addressOf = (asset: unknown) => {
    if (!isRecord(asset) || !validateAssetDataUrl(asset.dataUrl).ok) return asset;
    const picture = String(asset.dataUrl);
    const hash = hashOf(picture);
    pictures.set(hash, picture);
    return { ...asset, dataUrl: `${GRAPHIC_PICTURES}${hash}?id=${encodeURIComponent(String(record.id))}` };
  };
  const { assets } = record;
  const document = migrateGraphicDoc({
    ...record,
    ...(Array.isArray(assets) && { assets: assets.map(addressOf) }),
  });
  const graphic = { revision: hashOf(JSON.stringify(document)), document, pictures };
  forPages.set(record, graphic);
  return graphic;
}

/** Where pages find the pictures of graphics. */
export const GRAPHIC_PICTURES = '/assets/graphic/';

function hashOf(text: string): string {
  return createHash('sha256').update(text).digest('hex').slice(0, 16);
}

/** A section of all installed bundles, the last one first: of two graphics with one id it has the newer. */
export function delivered(designs: Pick<SettingsStore, 'bundles'>, section: string): DesignRecord[] {
  return latestBundles(designs).flatMap((bundle) => bundleSection(bundle, section));
}

/** The one that was installed last comes first. */
export function latestBundles(designs: Pick<SettingsStore, 'bundles'>): DesignRecord[] {
  const time = ({ importedAt }: DesignRecord) => String(importedAt);
  return designs.bundles.list().toSorted((a, b) => time(b).localeCompare(time(a)));
}

export function bundleSection({ contents }: DesignRecord, section: string): DesignRecord[] {
  const records = isRecord(contents) ? contents[section] : null;
  return Array.isArray(records) ? records.filter(isRecord) : [];
}
