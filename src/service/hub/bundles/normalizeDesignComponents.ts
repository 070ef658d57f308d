// Reusable components that come in a bundle get names of their own: those of two bundles, or of the operator, never mix.
import { hash } from 'node:crypto';
import type { ComponentLink, ElementGroup } from '#common/document/format/document.ts';
import { componentLimits as limits } from '#common/document/format/limits.ts';
import { componentGroupOf, type TemplateRecord } from '#common/document/groups/components.ts';
import { migrateGraphicDoc } from '#common/document/migrateGraphicDoc.ts';
import { type StoredGraphic, validateGraphicDoc } from '#common/document/validate/validateGraphicDoc.ts';
import { isComponentId, isComponentName } from '#common/domain/bundles.ts';
import { isRecord } from '#common/lib/isRecord.ts';
import { Refusal } from '../probes/refusal.ts';

interface NamedParts {
  /** None: the bundle has no such section. */
  components?: TemplateRecord[];
  overlays: readonly StoredGraphic[];
}

/** Throws a `Refusal`. The same bundle gives the same names each time. */
export function normalizeDesignComponents(
  components: unknown,
  overlays: readonly StoredGraphic[],
  bundleId: string,
): NamedParts {
  if (components === undefined) return { overlays };
  if (!Array.isArray(components) || components.length > limits.exported) throw new Refusal('component_cap');
  const links = new Map<string, ComponentLink>();
  const checked = components.map((component) => {
    const { link, ...record } = readComponent(component);
    if (links.has(record.id)) throw new Refusal('component_invalid');
    links.set(record.id, link);
    return record;
  });
  if (!isHistorySound(links)) throw new Refusal('component_history_invalid');

  const nameOf = (prefix: string, id: string) =>
    `${prefix}-${hash('sha256', `${bundleId}:${id}`).slice(0, 32)}`;
  const revisionName = (id: string) => nameOf('mytpl-component', id);

  function rename(group: ElementGroup): ElementGroup {
    const { component, spec: _, ...plain } = group;
    if (!component) return group;
    const { sourceId, revisionId, basedOn } = component;
    // Nobody could follow the link: a plain group, which has no spec either.
    if (links.get(revisionId)?.sourceId !== sourceId) return plain;
    const link = {
      ...component,
      sourceId: nameOf('component', sourceId),
      revisionId: revisionName(revisionId),
      ...(basedOn !== undefined && { basedOn: revisionName(basedOn) }),
    };
    return { ...group, component: link };
  }
  const renameIn = (doc: StoredGraphic): StoredGraphic =>
    doc.groups ? { ...doc, groups: doc.groups.map(rename) } : doc;

  return {
    components: checked.map((record) => ({
      ...record,
      id: revisionName(record.id),
      def: renameIn(record.def),
    })),
    overlays: overlays.map(renameIn),
  };
}

function readComponent(value: unknown) {
  const { id, name, createdAt, def } = isRecord(value) ? value : {};
  const isNamed =
    isComponentId(id) &&
    isComponentName(name) &&
    typeof createdAt === 'string' &&
    !Number.isNaN(Date.parse(createdAt));
  // Editors save the parts of a component without a name for the whole.
  const graphic = isNamed && isRecord(def) ? { slug: 'component', name, ...def } : null;
  const doc = validateGraphicDoc(migrateGraphicDoc(graphic));
  if (!doc.ok) throw new Refusal('component_invalid');
  const record = { ...(value as object), id: String(id), name: String(name), def: doc.value };
  const link = componentGroupOf(record)?.component;
  if (!link?.slots.every(({ slotId, elementId }) => slotId === elementId))
    throw new Refusal('component_invalid');
  return { ...record, link };
}

/** Revisions of one component stand in chains: none is based on itself, and no two on the same one. */
function isHistorySound(links: ReadonlyMap<string, ComponentLink>): boolean {
  const bases = new Set<string>();
  const sizes = new Map<string, number>();
  for (const { sourceId, basedOn } of links.values()) {
    const size = (sizes.get(sourceId) ?? 0) + 1;
    sizes.set(sourceId, size);
    if (size > limits.revisions) return false;
    if (basedOn === undefined) continue;
    if (bases.has(basedOn) || links.get(basedOn)?.sourceId !== sourceId) return false;
    bases.add(basedOn);
  }
  return [...links.keys()].every((start) => {
    const seen = new Set<string>();
    let id: string | undefined = start;
    for (; id !== undefined && !seen.has(id); id = links.get(id)?.basedOn) seen.add(id);
    return id === undefined;
  });
}
