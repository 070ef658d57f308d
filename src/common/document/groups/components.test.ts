/*
 * Checks the two places where revision chains matter: joining the library and leaving it in an
 * export. Small builders make a link, the group around it and the template around that, so each
 * case differs only in its revision name and the one it is based on.
 */
import { expect, test } from 'vitest';
import { bundleComponents, checkComponentRevision, type TemplateRecord } from './components.ts';

const slots = [
  { slotId: 'a', elementId: 'a' },
  { slotId: 'b', elementId: 'b' },
];
/**
 * What is in `more` is spread last, so it can replace the slots as well as add basedOn.
 */
const link = (revision: string, more = {}) => ({
  sourceId: 's',
  revisionId: `mytpl-component-${revision}`,
  slots,
  ...more,
});
const group = (component: ReturnType<typeof link>) => ({
  id: 'g',
  name: 'G',
  elementIds: ['a', 'b'],
  component,
});
/**
 * Without basedOn the second argument is undefined, so link falls back to its empty default and
 * the key is absent.
 */
const revision = (name: string, basedOn?: string): TemplateRecord => {
  const component = link(name, basedOn && { basedOn: `mytpl-component-${basedOn}` });
  return { id: component.revisionId, def: { elements: [], groups: [group(component)] } };
};
/**
 * One unbroken chain, 1 to 2 to 3: a newcomer must be based on 3.
 */
const stored = [revision('1'), revision('2', '1'), revision('3', '2')];

// Revision 3 based on 2 would also be a conflict, but an id already stored is reported first.
test.each<[string | null, TemplateRecord]>([
  [null, { id: 'mytpl-7' }],
  [null, revision('4', '3')],
  ['component_revision_conflict', revision('4', '2')],
  ['component_revision_conflict', revision('4')],
  ['component_revision_immutable', revision('3', '2')],
  ['component_definition_invalid', { id: 'mytpl-component-4', def: { elements: [] } }],
  [
    'component_definition_invalid',
    {
      id: 'mytpl-component-4',
      def: { elements: [], groups: [group(link('4', { slots: [{ slotId: 'x', elementId: 'a' }] }))] },
    },
  ],
])('%s: %j', (error, template) => expect(checkComponentRevision(template, stored)).toBe(error));

test('the first revision of a component is based on none', () => {
  expect(checkComponentRevision(revision('1'), [])).toBeNull();
  expect(checkComponentRevision(revision('1', '0'), [])).toBe('component_revision_conflict');
});

// Revision 3 is based on 2, which isn't exported, so its link is moved on to 1, the nearest
// ancestor that is.
test('an export carries the revision that is shown and the latest, linked to each other', () => {
  const overlays = [{ groups: [group(link('1'))] }, { groups: [{ ...group(link('9')), spec: {} }] }, {}];
  const bundle = bundleComponents(overlays, stored);
  if (!bundle.ok) throw new Error(bundle.error);
  expect(bundle.components.map(({ id, def }) => [id, def?.groups?.[0]?.component?.basedOn])).toEqual([
    ['mytpl-component-1', undefined],
    ['mytpl-component-3', 'mytpl-component-1'],
  ]);
  // The second graphic shows a revision that isn't in the library.
  expect(bundle.overlays).toEqual([
    overlays[0],
    { groups: [{ id: 'g', name: 'G', elementIds: ['a', 'b'] }] },
    {},
  ]);
});
