// Design records: one file a record, so that an autosave writes one graphic and a damaged file costs one.

/** Stored as given; whoever reads one checks what it needs. */
export type DesignRecord = { readonly id: string; readonly [field: string]: unknown };
/**
 * What saving asks for: an id and nothing more. Without the index signature of `DesignRecord`, a
 * value typed by an interface can be passed without a cast.
 */
type Saved = { readonly id: string };

/**
 * Each kind of record has its own list, lookup, save and delete, keyed by id; a lookup can answer
 * null, which callers must handle. Drafts and published overlays are separate kinds, so the same
 * id may be looked up in either.
 */
export interface DesignStore {
  listDrafts(): DesignRecord[];
  getDraft(id: string): DesignRecord | null;
  saveDraft(draft: Saved): void;
  deleteDraft(id: string): void;

  listThemes(): DesignRecord[];
  getTheme(id: string): DesignRecord | null;
  saveTheme(theme: Saved): void;
  deleteTheme(id: string): void;

  listFonts(): DesignRecord[];
  getFont(id: string): DesignRecord | null;
  saveFont(font: Saved): void;
  deleteFont(id: string): void;

  listOverlayDrafts(): DesignRecord[];
  getOverlayDraft(id: string): DesignRecord | null;
  saveOverlayDraft(draft: Saved): void;
  saveOverlayDrafts(drafts: readonly Saved[]): void;
  deleteOverlayDraft(id: string): void;

  listPublishedOverlays(): DesignRecord[];
  getPublishedOverlay(id: string): DesignRecord | null;
  publishOverlay(overlay: Saved): void;
  publishOverlays(overlays: readonly Saved[]): void;
  deletePublishedOverlay(id: string): void;

  listMyTemplates(): DesignRecord[];
  getMyTemplate(id: string): DesignRecord | null;
  saveMyTemplate(template: Saved): void;
  deleteMyTemplate(id: string): void;

  listDeliveredBundles(): DesignRecord[];
  getDeliveredBundle(bundleId: string): DesignRecord | null;
  /**
   * The id is passed separately because the bundle is typed as a plain object and need not carry
   * one.
   */
  saveDeliveredBundle(bundleId: string, bundle: object): void;
  deleteDeliveredBundle(bundleId: string): void;

  getLastPublishedTheme(): object | null;
  /**
   * A single value rather than a keyed record; null is accepted, as the getter may also answer it.
   */
  setLastPublishedTheme(theme: object | null): void;
}
