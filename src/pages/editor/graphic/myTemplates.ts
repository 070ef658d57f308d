// The operator's own templates, groups and components, and the components that installed bundles bring.
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { TemplateRecord } from '#common/document/groups/components.ts';
import { editorApi } from '../api/editorApi.ts';
import { type Answer, getJson } from '../api/requests.ts';
import { newId } from '../doc/newId.ts';
import { createStore, type Store } from '../state/store.ts';

export type TemplateKind = 'template' | 'group' | 'component';

export interface SavedTemplate extends TemplateRecord {
  readonly name: string;
  readonly def: GraphicDoc;
}

interface MyTemplates {
  readonly state: 'loading' | 'ready' | 'error';
  readonly own: readonly SavedTemplate[];
  /** Components of installed bundles: they can be used, and not changed. */
  readonly delivered: readonly SavedTemplate[];
}

export const myTemplates: Store<MyTemplates> = createStore<MyTemplates>({
  state: 'loading',
  own: [],
  delivered: [],
});

/** What is known stays when it fails. */
export async function reloadTemplates(): Promise<void> {
  const [own, delivered] = await Promise.all([
    getJson<{ templates?: readonly SavedTemplate[] }>('/my-templates'),
    getJson<{ components?: readonly SavedTemplate[] }>('/components/imported'),
  ]);
  const known = myTemplates.get();
  if (!own.ok || !delivered.ok) {
    myTemplates.set({ ...known, state: known.state === 'ready' ? 'ready' : 'error' });
    return;
  }
  myTemplates.set({ state: 'ready', own: own.templates ?? [], delivered: delivered.components ?? [] });
}

const prefixes = { template: 'mytpl', group: 'mytpl-group', component: 'mytpl-component' };

export function templateKind({ id }: Pick<TemplateRecord, 'id'>): TemplateKind {
  if (id.startsWith(`${prefixes.component}-`)) return 'component';
  return id.startsWith(`${prefixes.group}-`) ? 'group' : 'template';
}

/** Saves the graphic under a name of its own. Components bring their record themselves. */
export async function saveTemplate(
  name: string,
  def: GraphicDoc,
  kind: 'template' | 'group' = 'template',
): Promise<Answer> {
  const record = { id: newId(prefixes[kind]), name, createdAt: new Date().toISOString(), def };
  const answer = await editorApi.saveMyTemplate(record);
  if (answer.ok) await reloadTemplates();
  return answer;
}
