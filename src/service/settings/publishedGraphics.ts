// The graphics that are ready for the air: the operator's own, and those that came in bundles.
import { isRecord } from '#common/lib/isRecord.ts';
import type { DesignRecord } from './designs.ts';
import type { SettingsStore } from './store.ts';

type Designs = Pick<SettingsStore, 'graphics' | 'bundles'>;

export function findPublishedGraphic(designs: Designs, id: string): DesignRecord | null {
  return (
    designs.graphics.published.get(id) ?? delivered(designs, 'overlays').find((doc) => doc.id === id) ?? null
  );
}

/** A section of all installed bundles. */
export function delivered(
  designs: Pick<SettingsStore, 'bundles'>,
  section: 'overlays' | 'themes',
): DesignRecord[] {
  return designs.bundles.list().flatMap((bundle) => bundleSection(bundle, section));
}

export function bundleSection({ contents }: DesignRecord, section: string): DesignRecord[] {
  const records = isRecord(contents) ? contents[section] : null;
  return Array.isArray(records) ? records.filter(isRecord) : [];
}
