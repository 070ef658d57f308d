// The one way from the editors to the service: graphics, looks, templates, pictures and tables.
import type { CustomDataAction, CustomDataState } from '#common/document/data/customDataState.ts';
import type { DataFeedAction, TableFeeds } from '#common/document/data/dataFeeds.ts';
import type { CustomDataCollection } from '#common/document/data/types.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { TemplateRecord } from '#common/document/groups/components.ts';
import type { BundleManifest } from '#common/domain/bundles.ts';
import type { ClipRecord } from '#common/domain/clips.ts';
import type { DesignKind, DesignVersion, ListedTrashEntry } from '#common/domain/designVersions.ts';
import type { LibraryItem, MediaLibrary, MediaLibraryAction } from '#common/domain/mediaLibrary.ts';
import type { CustomTheme } from '../state/look.ts';
import { type Answer, getJson, getList, postFile, postJson } from './requests.ts';
import { baseRevision, forgetRevision, noteListed, noteRevision } from './revisions.ts';

/** The new revisions of what was written: of one graphic, and by id of all. */
export interface Saved {
  readonly updatedAt?: string;
  readonly revisions?: Readonly<Record<string, string>>;
}

export type RestoredVersion =
  | { readonly kind: 'graphic'; readonly draft: GraphicDoc }
  | { readonly kind: Exclude<DesignKind, 'graphic'>; readonly draft: CustomTheme };

export interface CustomDataTemplate {
  readonly id: string;
  readonly name: string;
  readonly collections: readonly CustomDataCollection[];
  readonly overlays?: readonly GraphicDoc[];
}

export interface InstalledBundle {
  readonly manifest: BundleManifest;
  readonly importedAt?: string;
  /** How many of them it holds. */
  readonly themes: number;
  readonly overlays: number;
  /** Graphics of it that are among the operator's own. */
  readonly own?: number;
}

interface WriteOptions {
  /** Whether a version that somebody else has saved meanwhile is refused. */
  readonly checkBase?: boolean;
}

/** Graphics go out with the revision that they are based on. */
export const editorApi = {
  async listOverlayDrafts(): Promise<readonly GraphicDoc[]> {
    const graphics = await getList<GraphicDoc>('/overlays', 'overlays');
    noteListed(graphics);
    return graphics;
  },
  listPublishedOverlays: () => getList<GraphicDoc>('/overlays/published', 'overlays'),
  saveOverlayDraft: (doc: GraphicDoc) => writeGraphic('/overlay', doc, true),
  publishOverlay: (doc: GraphicDoc, { checkBase = false }: WriteOptions = {}) =>
    writeGraphic('/overlay/publish', doc, checkBase),
  saveOverlayDrafts: (docs: readonly GraphicDoc[], { checkBase = false }: WriteOptions = {}) =>
    writeGraphics('/overlays/bulk', docs, checkBase),
  publishOverlays: (docs: readonly GraphicDoc[]) => writeGraphics('/overlays/publish-bulk', docs, false),
  unpublishOverlay: (id: string) => postJson('/overlay/unpublish', { id }),
  deleteOverlayDraft: (id: string) => removeGraphic('/overlay/draft/delete', id),
  deleteOverlay: (id: string) => removeGraphic('/overlay/delete', id),

  listBundles: () => getList<InstalledBundle>('/bundles', 'bundles'),
  /** `base`: when the version was stored on which its changes are based. A newer one isn't written over. */
  saveDraft: (look: CustomTheme, base?: string) => postJson(`/draft${query({ base })}`, look),
  deleteDraft: (id: string) => postJson('/draft/delete', { id }),
  saveTheme: (look: CustomTheme) => postJson('/theme', look),
  deleteTheme: (id: string) => postJson('/theme/delete', { id }),

  listMyTemplates: () => getList<TemplateRecord>('/my-templates', 'templates'),
  saveMyTemplate: (template: TemplateRecord) => postJson('/my-template', template),
  deleteMyTemplate: (id: string) => postJson('/my-template/delete', { id }),

  listClips: () => getJson<{ records: readonly ClipRecord[] }>('/animated-graphics'),
  uploadClip: (bytes: Blob, name: string) =>
    postFile<{ record: ClipRecord }>(`/animated-graphics${query({ name })}`, bytes, 'video/webm'),
  deleteClip: (id: string) => postJson(`/animated-graphics${query({ action: 'remove', id })}`, {}),

  getMediaLibrary: () => getJson<{ state: MediaLibrary }>('/media-library'),
  updateMediaLibrary: (change: MediaLibraryAction) =>
    postJson<{ state: MediaLibrary; itemId?: string }>('/media-library', change),
  /** Pictures that came with bundles. */
  listImportedMedia: () => getList<LibraryItem>('/media/imported', 'media'),

  /** `scope`: the league whose tables are meant; the live one without it. The answer says whose they are. */
  getCustomData: (scope?: string) =>
    getJson<{ state: CustomDataState; scope?: string }>(`/custom-data${query({ scope })}`),
  updateCustomData: (change: CustomDataAction, scope?: string) =>
    postJson<{ state: CustomDataState; scope?: string }>(`/custom-data${query({ scope })}`, change),

  /** By table: where it gets its rows from. */
  getDataFeeds: (scope?: string) => getJson<{ feeds: TableFeeds }>(`/data-feeds${query({ scope })}`),
  updateDataFeeds: (change: DataFeedAction, scope?: string) =>
    postJson<{ feeds: TableFeeds }>(`/data-feeds${query({ scope })}`, change),
  /** Ready tables that came with bundles, and graphics that read them. */
  listCustomDataTemplates: () => getList<CustomDataTemplate>('/custom-data/templates', 'templates'),

  listVersions: (kind: DesignKind, id: string) =>
    getJson<{ versions: readonly DesignVersion[] }>(`/versions${query({ kind, id })}`),
  labelVersion: (versionId: string, label: string) => postJson('/version/label', { versionId, label }),
  /** It becomes the draft. */
  async restoreVersion(versionId: string): Promise<Answer<RestoredVersion>> {
    const answer = await postJson<RestoredVersion>('/version/restore', { versionId });
    if (answer.ok && answer.kind === 'graphic') noteRevision(answer.draft.id, answer.draft.updatedAt);
    return answer;
  },
  listTrash: () => getJson<{ trash: readonly ListedTrashEntry[] }>('/trash'),
  async restoreFromTrash(kind: DesignKind, id: string): Promise<Answer> {
    const answer = await postJson<{ draft?: { updatedAt?: string } }>('/trash/restore', { kind, id });
    if (answer.ok && kind === 'graphic') noteRevision(id, answer.draft?.updatedAt);
    return answer;
  },
};

async function writeGraphic(path: string, doc: GraphicDoc, checkBase: boolean): Promise<Answer<Saved>> {
  const base = checkBase ? baseRevision(doc.id) : undefined;
  return noteSaved(await postJson<Saved>(path + query({ base }), doc), doc.id);
}

async function writeGraphics(
  path: string,
  overlays: readonly GraphicDoc[],
  checkBase: boolean,
): Promise<Answer<Saved>> {
  if (overlays.length === 0) return { ok: true };
  const bases = Object.fromEntries(
    overlays.flatMap(({ id }) => {
      const base = baseRevision(id);
      return base === undefined ? [] : [[id, base]];
    }),
  );
  return noteSaved(await postJson<Saved>(path, checkBase ? { overlays, bases } : { overlays }));
}

/** After "write_failed" the service has the change in memory, so its new revision counts then, too. */
function noteSaved(answer: Answer<Saved>, id?: string): Answer<Saved> {
  const { updatedAt, revisions = {} } = answer as Saved;
  if (id !== undefined) noteRevision(id, updatedAt);
  for (const [saved, revision] of Object.entries(revisions)) noteRevision(saved, revision);
  return answer;
}

async function removeGraphic(path: string, id: string): Promise<Answer> {
  const answer = await postJson(path, { id });
  if (answer.ok) forgetRevision(id);
  return answer;
}

/** Empty without any value. */
function query(values: Readonly<Record<string, string | undefined>>): string {
  const given = Object.entries(values).flatMap(([name, value]) =>
    value === undefined ? [] : [`${name}=${encodeURIComponent(value)}`],
  );
  return given.length > 0 ? `?${given.join('&')}` : '';
}
