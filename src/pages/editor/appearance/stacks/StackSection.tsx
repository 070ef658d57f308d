/*
 * Lays out the panel for the selected stack: choices from a table of rows, then gap, padding and
 * anchor, the button that unwraps the stack, and a second section with its layers. RecordRows
 * reads the table against the stack and gets edit as the target for changes, so a row needs no
 * access to the builder. The fields and the layer list take no props from here; those for gap,
 * padding and layers call useStack themselves.
 */
import { elementDefaults } from '#common/document/format/defaults.ts';
import { type StackElement, stackAligns, stackJustify } from '#common/document/format/elements.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { RecordRows } from '../../../forms/kit/RecordRows.tsx';
import type { RecordRow } from '../../../forms/kit/rows.ts';
import type { Edit } from '../../doc/edit.ts';
import { patchElements } from '../../doc/elements.ts';
import { growsWithText, setGrowsWithText, turnStack } from '../../doc/stacks/stackEdits.ts';
import { unwrapStack } from '../../doc/stacks/unwrapStack.ts';
import { StackAnchor } from './StackAnchor.tsx';
import { GapField, PaddingField } from './StackFields.tsx';
import { StackLayers } from './StackLayers.tsx';
import { useStack } from './useStack.ts';
import '../appearanceTexts.ts';
import '../appearance.css';

/**
 * In each row, get reads the shown value from the stack, and set turns the new value into an Edit
 * and hands it to the function given as the second argument. The table holds no state, so it can
 * live outside the component and stay the same object between renders.
 */
const rows: readonly RecordRow<StackElement, (edit: Edit) => void>[] = [
  {
    kind: 'select',
    labelKey: 'control.studio.toolbar.direction',
    options: [
      { value: 'row', labelKey: 'control.studio.toolbar.directionRow' },
      { value: 'column', labelKey: 'control.studio.toolbar.directionColumn' },
    ],
    get: ({ direction }) => direction,
    // The picked value is ignored: there are two directions, so a change can only mean the other
    // one. This holds as long as set is called for a real change and not for picking the current
    // direction again.
    set: (_, edit) => edit(turnStack),
  },
  {
    kind: 'check',
    labelKey: 'control.studio.toolbar.growsWithText',
    tipKey: 'control.studio.stack.growsHint',
    get: growsWithText,
    // Unlike the direction, this passes the wanted state on, so calling it twice with the same
    // value asks for the same result.
    set: (on, edit) => edit(setGrowsWithText(on)),
  },
  {
    kind: 'select',
    labelKey: 'control.studio.toolbar.stackAlign',
    options: stackAligns.map((value) => ({ value, labelKey: `control.studio.stack.align.${value}` })),
    // A stack without an align of its own shows the default, so the select is never blank for it.
    get: ({ align = elementDefaults.stack.align }) => align,
    // The find turns the select's value back into a member of stackAligns, which satisfies the
    // type without a cast. A value that isn't in the list becomes undefined, and the patch then
    // clears align, after which get shows the default again.
    set: (align, edit) => edit(patchElements({ align: stackAligns.find((one) => one === align) })),
  },
  {
    kind: 'select',
    labelKey: 'control.studio.stack.justify',
    options: stackJustify.map((value) => ({ value, labelKey: `control.studio.stack.justify.${value}` })),
    get: ({ justify = elementDefaults.stack.justify }) => justify,
    // Works as for align: a value outside stackJustify ends up as undefined instead of reaching
    // the document.
    set: (justify, edit) => edit(patchElements({ justify: stackJustify.find((one) => one === justify) })),
  },
];

/** How a stack lays out what it holds. */
export function StackSection() {
  const t = useTranslate();
  const selected = useStack();
  // Without a selected stack both sections disappear, titles included. The check comes after the
  // hooks, which React needs called in the same order on every render.
  if (!selected) return null;
  const { stack, edit } = selected;
  // The hint under the title depends on the stack: it shows just while growsWithText holds, and
  // goes when the check row is switched off.
  return (
    <>
      <PanelSection
        title={t('control.studio.stack.title')}
        hint={growsWithText(stack) && t('control.studio.stack.growsHint')}
      >
        <RecordRows rows={rows} record={stack} to={edit} />
        <Line label={t('control.studio.toolbar.gap')} size="s">
          <GapField />
        </Line>
        <Line label={t('control.studio.toolbar.padding')} size="s">
          <PaddingField />
        </Line>
        <Line label={t('control.studio.toolbar.anchor')} size="s">
          <StackAnchor />
        </Line>
        <div className="ap-foot">
          <Button size="s" icon="layout-distribute-vertical" onClick={() => edit(unwrapStack)}>
            {t('control.studio.stack.unwrap')}
          </Button>
        </div>
      </PanelSection>
      <PanelSection title={t('control.studio.toolbar.items')}>
        <StackLayers />
      </PanelSection>
    </>
  );
}
