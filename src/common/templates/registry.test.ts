import { expect, test } from 'vitest';
import { validateGraphicDoc } from '../document/validate/validateGraphicDoc.ts';
import { createOverlayFromTemplate, templateRegistry } from './registry.ts';

test('a draft from any template can be stored, and shares nothing with it', () => {
  for (const entry of templateRegistry) {
    const draft = createOverlayFromTemplate(entry, 'Pit Stop Panel #2');
    expect(validateGraphicDoc(draft), entry.id).toMatchObject({ ok: true });
    expect(draft.id).toMatch(/^custom-pit-stop-panel-2-[a-z\d]{6}$/);
    Object.assign(draft.elements[0] ?? {}, { id: 'changed' });
    expect(entry.make().elements[0]?.id).not.toBe('changed');
  }
});

test('the design of a smaller overlay is cut down to its content', () => {
  const frame = { x: 700, y: 60, w: 500, h: 90 };
  const doc = { box: { w: 1920, h: 1080 }, elements: [{ id: 'a', type: 'panel' as const, frame }] };
  const draft = (id: string) => createOverlayFromTemplate({ id, make: () => doc }, '!!!');
  expect(draft('blank')).toMatchObject({ ...doc, slug: 'overlay' });
  expect(draft('tamsarCautionCounter')).toMatchObject({
    anchor: { x: 700, y: 60 },
    elements: [{ frame: { x: 0, y: 0 } }],
  });
});
