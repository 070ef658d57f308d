// The operator's own graphics with their fonts and clips, as linked machines tell and ask for them.
import { hash } from 'node:crypto';
import { readFile } from 'node:fs/promises';
import { graphicClipIds } from '#common/document/graphicClipIds.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import { listFonts, withDeliveredClips } from '../../hub/bundles/bundleParts.ts';
import type { Picture } from '../../hub/images/contracts.ts';
import type { ClipLibrary } from '../../hub/stores/contracts.ts';
import type { DesignRecord, DesignStore } from '../../settings/designs.ts';
import {
  findPublishedGraphic,
  graphicForPages,
  publishedGraphics,
} from '../../settings/publishedGraphics.ts';
import type { SharedDesigns } from '../contracts.ts';

export type SharedKind = keyof SharedDesigns;

/** What this machine has for the air. Asked for every second: what a design holds is looked at once. */
export function sharedDesigns(store: DesignStore): SharedDesigns {
  const graphics = publishedGraphics(store);
  return {
    fonts: revisions(listFonts(store), fontRevision),
    // Their names are made from what they hold.
    clips: Object.fromEntries(graphics.flatMap(clipsOf).map((id) => [id, id])),
    graphics: revisions(graphics, graphicRevision),
  };
}

/** One of them as it is sent; null when it is gone. */
export async function readSharedDesign(
  store: DesignStore,
  clips: ClipLibrary | undefined,
  kind: string,
  id: string,
): Promise<Picture | null> {
  if (kind === 'clips') {
    const file = clips && (await withDeliveredClips(clips, store).fileOf(id));
    return file ? { buffer: await readFile(file), contentType: 'video/webm' } : null;
  }
  const design =
    kind === 'graphics' ? findPublishedGraphic(store, id) : listFonts(store).find((font) => font.id === id);
  return design ? { buffer: Buffer.from(JSON.stringify(design)), contentType: 'application/json' } : null;
}

function revisions(designs: readonly DesignRecord[], revisionOf: (design: DesignRecord) => string) {
  return Object.fromEntries(
    designs.flatMap((design) => (typeof design.id === 'string' ? [[design.id, revisionOf(design)]] : [])),
  );
}

export function graphicRevision(graphic: DesignRecord): string {
  return graphicForPages(graphic).revision;
}

// Stored designs are replaced, never changed.

/** When it was stored doesn't count: each machine has stored it at another time. */
export const fontRevision = oncePer(({ family, weight, style, dataUrl }: DesignRecord) =>
  hash('sha1', JSON.stringify([family, weight, style, dataUrl])),
);

const clipsOf = oncePer((graphic: DesignRecord) => [...graphicClipIds([graphic])]);
