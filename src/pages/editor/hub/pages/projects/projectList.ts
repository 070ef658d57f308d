// All that the operator has made and kept, as one list: designs, templates, packages, pictures and clips.

import type { GraphicDoc } from '#common/document/format/document.ts';
import { componentGroupOf, type TemplateRecord } from '#common/document/groups/components.ts';
import type { ClipRecord } from '#common/domain/clips.ts';
import type { LibraryItem } from '#common/domain/mediaLibrary.ts';
import { graphicIdOfKey } from '#common/domain/overlays/lookup.ts';
import type { SeriesProfile } from '#common/domain/settings.ts';
import { rankSearchResults } from '../../../../core/ui/fuzzySearch.ts';
import type { InstalledBundle } from '../../../api/editorApi.ts';
import { madeFor } from '../../../look/lookFor.ts';
import type { DesignState, HubDesign } from '../../designs/designList.ts';

/**
 * The `key` carries the kind in front for templates, packs and uploads, because the bare `id` is
 * only an id among its own sort.
 */
interface Entry {
  readonly key: string;
  readonly id: string;
  readonly name: string;
  /** Empty when nobody knows. */
  readonly updatedAt: string;
}

export interface TemplateProject extends Entry {
  readonly kind: 'template';
  readonly def: GraphicDoc;
}

export interface PackProject extends Entry {
  readonly kind: 'pack';
  readonly themes: number;
  readonly overlays: number;
}

/**
 * Pictures and clips are one kind to the filters; `upload` tells them apart.
 */
export interface UploadProject extends Entry {
  readonly kind: 'upload';
  readonly upload: 'image' | 'clip';
  /** Of a picture: itself. */
  readonly thumb?: string;
}

/**
 * `kind` tells the members apart. Only designs bring a `state`, which is why the filter asks for
 * that field before it reads it.
 */
export type Project = HubDesign | TemplateProject | PackProject | UploadProject;

export interface KeptLists {
  readonly templates: readonly TemplateRecord[];
  readonly bundles: readonly InstalledBundle[];
  readonly pictures: readonly LibraryItem[];
  readonly clips: readonly ClipRecord[];
}

/** The latest change first. */
export function buildProjectList(designs: readonly HubDesign[], kept: KeptLists): readonly Project[] {
  // A new array, so the sort below leaves the caller's lists as they were. Packs that only brought
  // graphics already listed as designs are dropped: no themes, 1 overlay and 1 of them `own` gives
  // 1 > 1, which is false.
  const projects = [
    ...designs,
    ...kept.templates.flatMap(templateProject),
    ...kept.bundles.filter(hasMore).map(packProject),
    ...kept.pictures.map(pictureProject),
    ...kept.clips.map(
      ({ id, name, createdAt }): UploadProject => ({
        kind: 'upload',
        key: `upload:${id}`,
        id,
        name,
        updatedAt: createdAt,
        upload: 'clip',
      }),
    ),
  ];
  // The times are compared as text, which follows the calendar as long as they are written in the
  // same ISO form. An empty one is smaller than any other and ends up last; equal ones keep their
  // order, as the sort is stable.
  return projects.sort((a, b) => (a.updatedAt === b.updatedAt ? 0 : a.updatedAt < b.updatedAt ? 1 : -1));
}

/** Groups that graphics share are templates, too: they are no designs to begin from. */
function templateProject(template: TemplateRecord): readonly TemplateProject[] {
  // The cast admits that a stored record may lack its document; such a template is left out.
  const def = template.def as GraphicDoc | undefined;
  if (!def || componentGroupOf(template)) return [];
  // A template without a name takes that of its document.
  const { id, name = def.name, createdAt = '' } = template;
  return [{ kind: 'template', key: `template:${id}`, id, name, updatedAt: createdAt, def }];
}

/** Than graphics that are projects themselves, or were deleted. */
const hasMore = ({ themes, overlays, own = 0 }: InstalledBundle) => themes > 0 || overlays > own;

function packProject({ manifest, importedAt, themes, overlays }: InstalledBundle): PackProject {
  // The time of import goes before the time the pack was made, so a pack made long ago but brought
  // in today stands at the top.
  const { bundleId: id, bundleName: name, createdAt = '' } = manifest;
  return { kind: 'pack', key: `pack:${id}`, id, name, updatedAt: importedAt ?? createdAt, themes, overlays };
}

function pictureProject({ id, name, revisions }: LibraryItem): UploadProject {
  // The last revision is the current picture. A picture without revisions stays in the list, with
  // no time and no thumb.
  const { createdAt: updatedAt = '', dataUrl = '' } = revisions.at(-1) ?? {};
  return {
    kind: 'upload',
    key: `upload:${id}`,
    id,
    name,
    updatedAt,
    upload: 'image',
    ...(dataUrl.startsWith('data:image/') && { thumb: dataUrl }),
  };
}

// ---- what is looked for ----

export const projectKinds = ['broadcast', 'graphic', 'template', 'pack', 'upload'] as const;
/**
 * Taken from the array, so that the chips and the type can't drift apart.
 */
export type ProjectKind = (typeof projectKinds)[number];

export interface ProjectFilter {
  readonly query: string;
  readonly kind: ProjectKind | 'all';
  readonly state: DesignState | 'all';
}

/**
 * The filter that lets everything through, and a base to lay single wishes over.
 */
export const allProjects: ProjectFilter = { query: '', kind: 'all', state: 'all' };

/** Only designs can be drafts or published. */
export const hasState = (kind: ProjectFilter['kind']) => kind === 'broadcast' || kind === 'graphic';

/** What a search finds comes with the best first. */
export function filterProjects(
  projects: readonly Project[],
  { query, kind, state }: ProjectFilter,
): readonly Project[] {
  // Kind and state must both fit. With a state chosen, templates, packs and uploads drop out, as
  // they have none.
  const wanted = projects.filter(
    (project) =>
      (kind === 'all' || project.kind === kind) &&
      (state === 'all' || ('state' in project && project.state === state)),
  );
  // Without a query the order by time stays; with one, the ranking by name replaces it.
  if (query.trim() === '') return wanted;
  return rankSearchResults(wanted, query, ({ name }) => [name]).map(({ item }) => item);
}

/** Whether the league uses it: in its look, or switched on in its scenes. */
export function isOfLeague(project: Project, { league, theme, sceneConfig }: SeriesProfile): boolean {
  // A look belongs to the league if it is the chosen one or was made for it. The league may be
  // undefined, and then only the choice counts.
  if (project.kind === 'broadcast') {
    return (
      project.id === theme.customThemeId || (league !== undefined && madeFor(project.theme) === league.id)
    );
  }
  // Templates, packs and uploads are material to work with: no league uses them directly.
  if (project.kind !== 'graphic') return false;
  const { sceneOverrides, pageOverrides = {} } = theme;
  // A graphic counts when it stands in for a scene or a page, or when its feature is on:
  // 'custom:tower' set to true finds the graphic 'tower', set to false it does not.
  return (
    [...Object.values(sceneOverrides), ...Object.values(pageOverrides)].includes(project.id) ||
    Object.entries(sceneConfig.features).some(([key, isOn]) => isOn && graphicIdOfKey(key) === project.id)
  );
}
