// Components: groups that are saved in the operator's library and used again. A component is a chain of revisions that
// never change; graphics say which one they show.
import { isRecord } from '../../lib/isRecord.ts';
import type { ComponentLink, ElementGroup, GraphicDesign, GraphicDoc } from '../format/document.ts';
import { componentLimits as limits } from '../format/limits.ts';

const idPrefix = 'mytpl-component-';

/** An entry of the operator's template library. */
export interface TemplateRecord {
  readonly id: string;
  readonly name?: string;
  readonly createdAt?: string;
  readonly def?: Pick<GraphicDesign, 'elements' | 'groups'>;
}

type ComponentGroup = ElementGroup & { readonly component: ComponentLink };

/** The group that the template is a revision of; null for other templates. */
export function componentGroupOf({ id, def }: TemplateRecord): ComponentGroup | null {
  if (!id.startsWith(idPrefix) || !isRecord(def) || !Array.isArray(def.groups) || def.groups.length !== 1)
    return null;
  const [group] = def.groups as readonly ElementGroup[];
  const component = group?.component;
  return component?.revisionId === id && Array.isArray(component.slots) ? (group as ComponentGroup) : null;
}

/** Whether the template may join the library. Templates that aren't components always may. */
export function checkComponentRevision(
  template: TemplateRecord,
  stored: readonly TemplateRecord[],
): string | null {
  if (!template.id.startsWith(idPrefix)) return null;
  const component = componentGroupOf(template)?.component;
  if (!component?.slots.every((slot) => isRecord(slot) && slot.slotId === slot.elementId))
    return 'component_definition_invalid';
  if (stored.some(({ id }) => id === template.id)) return 'component_revision_immutable';
  const revisions = revisionsOf(component.sourceId, stored);
  if (revisions.length >= limits.revisions) return 'component_revision_cap';
  return component.basedOn === latestOf(revisions)?.id ? null : 'component_revision_conflict';
}

export type ComponentBundle<Overlay> =
  | { readonly ok: true; readonly overlays: Overlay[]; readonly components: TemplateRecord[] }
  | { readonly ok: false; readonly error: 'component_cap' | 'component_invalid' };

/** What an export carries: the graphics, and of each component that they show that revision and the latest one. */
export function bundleComponents<Overlay extends Pick<GraphicDoc, 'groups'>>(
  overlays: readonly Overlay[],
  templates: readonly TemplateRecord[],
): ComponentBundle<Overlay> {
  const collected = new Map<string, TemplateRecord>();
  const copies = overlays.map((overlay): Overlay => {
    const copy = structuredClone(overlay);
    if (!copy.groups) return copy;
    const groups = copy.groups.map((group) => {
      if (!group.component) return group;
      const { sourceId, revisionId } = group.component;
      const revisions = revisionsOf(sourceId, templates);
      const shown = revisions.find(({ id }) => id === revisionId);
      if (shown) {
        for (const revision of [shown, latestOf(revisions) ?? shown]) collected.set(revision.id, revision);
        return group;
      }
      // Nobody could follow the link: the group stays a plain one, which has no spec either.
      const { component: _, spec: __, ...plain } = group;
      return plain;
    });
    return { ...copy, groups };
  });
  if (collected.size > limits.exported) return { ok: false, error: 'component_cap' };

  const components: TemplateRecord[] = [];
  for (const revision of collected.values()) {
    const group = componentGroupOf(revision);
    if (!group) return { ok: false, error: 'component_invalid' };
    const { basedOn: _, ...component } = group.component;
    const ancestor = collectedAncestor(group.component.basedOn, templates, collected);
    const linked = { ...group, component: { ...component, ...(ancestor && { basedOn: ancestor }) } };
    components.push(
      structuredClone({ ...revision, def: { ...revision.def, groups: [linked] } }) as TemplateRecord,
    );
  }
  return { ok: true, overlays: copies, components };
}

/** The chain of revisions has gaps after an export: each revision names the nearest one that came along. */
function collectedAncestor(
  basedOn: string | undefined,
  templates: readonly TemplateRecord[],
  collected: ReadonlyMap<string, TemplateRecord>,
): string | undefined {
  const visited = new Set<string>();
  let id = basedOn;
  while (id !== undefined && !visited.has(id)) {
    if (collected.has(id)) return id;
    visited.add(id);
    const template = templates.find((entry) => entry.id === id);
    id = template && componentGroupOf(template)?.component.basedOn;
  }
  return undefined;
}

export function revisionsOf<Record extends TemplateRecord>(
  sourceId: string,
  templates: readonly Record[],
): readonly Record[] {
  return templates.filter((template) => componentGroupOf(template)?.component.sourceId === sourceId);
}

/** The one that no other is based on; of several, the last one stored. */
export function latestOf<Record extends TemplateRecord>(revisions: readonly Record[]): Record | undefined {
  const parents = new Set(revisions.map((revision) => componentGroupOf(revision)?.component.basedOn));
  return revisions.findLast(({ id }) => !parents.has(id)) ?? revisions.at(-1);
}
