// How tools find the draft that they are about.
import type { DesignRecord } from '../../settings/designs.ts';
import type { Arguments, ToolContext } from './contracts.ts';

/** The one that the call names, else the one that the operator has open, else the last one changed. */
export function findDraft(
  kind: 'graphics' | 'themes',
  id: string,
  { designs, session }: Pick<ToolContext, 'designs' | 'session'>,
): DesignRecord | null {
  const { draft } = designs.store[kind];
  if (id) return draft.get(id);
  const { overlayId = '', themeDraftId = '' } = session.getEditorFocus();
  return draft.get(kind === 'graphics' ? overlayId : themeDraftId) ?? newest(draft.list());
}

function newest(drafts: readonly DesignRecord[]): DesignRecord | null {
  const changed = ({ updatedAt }: DesignRecord) => String(updatedAt ?? '');
  return drafts.toSorted((a, b) => (changed(a) < changed(b) ? 1 : -1))[0] ?? null;
}

/** The first of these arguments that is a filled text. */
export function textOf(args: Arguments, ...keys: readonly string[]): string {
  for (const key of keys) {
    const value = args[key];
    if (typeof value === 'string' && value.trim()) return value.trim();
  }
  return '';
}
