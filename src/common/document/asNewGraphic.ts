import { nameSlug } from '../lib/nameSlug.ts';
import type { GraphicDesign, GraphicDoc } from './format/document.ts';
import { overlaySchemaVersion } from './migrateGraphicDoc.ts';

/**
 * A draft that the service doesn't have yet, with an id, a name and a file of its own, also when the design is that of
 * another graphic: whatever begins a new one asks here, or it writes over the old one.
 */
export function asNewGraphic(design: GraphicDesign, name: string): GraphicDoc {
  const slug = nameSlug(name);
  const suffix = Math.random().toString(36).slice(2, 8).padEnd(6, '0');
  const time = new Date().toISOString();
  return {
    schemaVersion: overlaySchemaVersion,
    ...design,
    id: `custom-${slug}-${suffix}`,
    slug,
    name,
    createdAt: time,
    updatedAt: time,
  };
}
