// A content bundle as its file holds it, and what is kept of one that was installed.
import type { CustomDataCollection } from '#common/document/data/types.ts';
import type { TemplateRecord } from '#common/document/groups/components.ts';
import type { StoredTheme } from '#common/document/theme/validateThemeDoc.ts';
import type { StoredGraphic } from '#common/document/validate/validateGraphicDoc.ts';
import type { BundleManifest } from '#common/domain/bundles.ts';
import type { ClipPackEntry } from '#common/domain/clips.ts';
import type { LibraryItem } from '#common/domain/mediaLibrary.ts';
import type { DesignRecord } from '../../settings/designs.ts';

export interface BundleContents {
  readonly themes: readonly StoredTheme[];
  readonly overlays: readonly StoredGraphic[];
  readonly animatedGraphics?: readonly ClipPackEntry[];
  readonly media?: readonly LibraryItem[];
  readonly components?: readonly TemplateRecord[];
  readonly fonts?: readonly DesignRecord[];
  readonly customData?: readonly CustomDataCollection[];
}

export interface QorBundle {
  readonly manifest: BundleManifest;
  readonly contents: BundleContents;
}

/** "delivered": signed by the maker. */
export type BundleTier = 'delivered' | 'local';

export interface DeliveredBundleRecord {
  /** That of the manifest. */
  readonly id: string;
  readonly manifest: BundleManifest;
  readonly contents: BundleContents;
  readonly tier: BundleTier;
  /** ISO time. */
  readonly importedAt: string;
  /** What designs are called here whose ids in the file the operator's own have. */
  readonly ownIds?: { readonly [K in 'themes' | 'overlays']: Readonly<Record<string, string>> };
}
