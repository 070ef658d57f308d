// The components that can be used: own ones, and those of bundles.
import { useEffect } from 'react';
import type { ElementGroup } from '#common/document/format/document.ts';
import { componentGroupOf, latestOf, revisionsOf } from '#common/document/groups/components.ts';
import { editorApi } from '../api/editorApi.ts';
import type { Answer } from '../api/requests.ts';
import type { BuilderController } from '../graphic/builder.ts';
import { myTemplates, reloadTemplates, type SavedTemplate, templateKind } from '../graphic/myTemplates.ts';
import { useStore } from '../state/store.ts';
import { componentFromGroup, linkGroup } from './model/save.ts';

export interface Library {
  /** All versions of all components. */
  readonly records: readonly SavedTemplate[];
  readonly ownIds: ReadonlySet<string>;
}

export function useLibrary(): Library {
  useEffect(() => {
    if (myTemplates.get().state !== 'ready') void reloadTemplates();
  }, []);
  return useStore(myTemplates, ({ own, delivered }) => {
    const mine = own.filter(
      (template) => templateKind(template) === 'component' && componentGroupOf(template),
    );
    return { records: [...mine, ...delivered], ownIds: new Set(mine.map(({ id }) => id)) };
  });
}

export const sourceOf = (record: SavedTemplate): string | undefined =>
  componentGroupOf(record)?.component.sourceId;

/** The latest version. */
export const headOf = (sourceId: string | undefined, records: readonly SavedTemplate[]) =>
  sourceId === undefined ? undefined : latestOf(revisionsOf(sourceId, records));

/** How a group stands to its component. */
interface ComponentState {
  /** The version that it follows, when the library has it. */
  readonly record: SavedTemplate | undefined;
  readonly head: SavedTemplate | undefined;
  readonly isLatest: boolean;
  readonly isOwn: boolean;
}

export function stateOf({ component }: ElementGroup, { records, ownIds }: Library): ComponentState {
  const head = headOf(component?.sourceId, records);
  return {
    record: records.find(({ id }) => id === component?.revisionId),
    head,
    isLatest: head !== undefined && head.id === component?.revisionId,
    isOwn: head !== undefined && ownIds.has(head.id),
  };
}

/** Saves the group as it is now, which follows that version from then on. */
export async function saveComponent(
  builder: BuilderController,
  groupId: string,
  isNew: boolean,
): Promise<Answer<{ readonly record: SavedTemplate }>> {
  const group = builder.draft.groups?.find(({ id }) => id === groupId);
  if (!group) return { ok: false, error: 'group_missing' };
  const { record, link } = componentFromGroup(builder.draft, group, isNew);
  const answer = await editorApi.saveMyTemplate(record);
  if (!answer.ok) {
    // Another window has saved a newer one: with that the way to it is offered.
    if (answer.error === 'component_revision_conflict') await reloadTemplates();
    return answer;
  }
  builder.change(linkGroup(group, link, isNew));
  await reloadTemplates();
  return { ok: true, record };
}

const knownErrors = [
  'component_revision_conflict',
  'component_revision_cap',
  'component_definition_invalid',
  'network',
];

/** The text that says why it couldn't be saved. */
export const saveErrorKey = (error: string): string =>
  `control.builder.components.error.${knownErrors.includes(error) ? error : 'fallback'}`;
