/*
 * Offers order, alignment, place and size controls for whatever is selected, and what it renders
 * follows from the selection. With nothing selected it shows the graphic's own place section and a
 * hint. One element is aligned through `alignToBox`; several use the edits stored in the
 * operations table. Keys hand their edit to `useTriedChoices`, whose callback passes it to the
 * builder.
 */
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { useTriedChoices } from '../../core/ui/rehearsal.ts';
import type { Edit } from '../doc/edit.ts';
import { type OperationId, operations } from '../doc/operations.ts';
import { type AlignMode, alignToBox } from '../doc/place/align.ts';
import { useBuilder, useGraphic } from '../graphic/builder.ts';
import { useSelected } from '../graphic/useSelected.ts';
import { FrameFields } from '../style/FrameFields.tsx';
import { GraphicPlaceSection } from './GraphicPlaceSection.tsx';
import { LayerPlaceSection } from './LayerPlaceSection.tsx';
import './elementTexts.ts';

const orders = ['bringFront', 'bringForward', 'sendBackward', 'sendBack'] as const;
const alignments: readonly (readonly [OperationId, AlignMode])[] = [
  ['alignLeft', 'left'],
  ['alignHCenter', 'hcenter'],
  ['alignRight', 'right'],
  ['alignTop', 'top'],
  ['alignVMiddle', 'vmiddle'],
  ['alignBottom', 'bottom'],
];
/**
 * Drawn from three selected elements on.
 */
const spreads = ['distributeH', 'distributeV'] as const;

const operation = (id: OperationId) => operations.find((one) => one.id === id);

/** Where the selected layers stand: over the others, on the picture, and in px. */
export function ArrangePanel() {
  const t = useTranslate();
  const builder = useBuilder();
  const { elements, inRow } = useSelected();
  const { bind } = useTriedChoices((edit: Edit) => builder.change(edit), true);
  // Looks among the top-level elements for the list the selection stands in. Without a list, or
  // when no element matches, it counts as unlocked.
  const listLocked = useGraphic(
    (draft, { selection }) => draft.elements.find(({ id }) => id === selection.listId)?.locked ?? false,
  );
  if (elements.length === 0)
    return (
      <>
        <GraphicPlaceSection />
        <p className="ui-section-hint el-top">{t('control.studio.arrange.empty')}</p>
      </>
    );
  // One unlocked element among several keeps the keys enabled. `every` would be true for an empty
  // selection, but that case has returned above.
  const isLocked = listLocked || elements.every(({ locked }) => locked);
  const isSeveral = elements.length > 1;
  // Passing undefined as `edit` takes the operation's own edit through the default, which is how
  // the order keys add `words` without replacing it. An id that the table lacks gives no key.
  const key = (id: OperationId, edit = operation(id)?.edit, words?: string) => {
    const known = operation(id);
    if (!known || !edit) return null;
    return (
      <Button
        key={id}
        icon={known.icon}
        label={t(known.labelKey)}
        disabled={isLocked}
        className={words ? 'el-key' : ''}
        {...bind(edit, t(known.labelKey), id)}
      >
        {words && <span>{words}</span>}
      </Button>
    );
  };
  // Names the space a single element is aligned in; several get the `alignEach` title instead.
  const room = inRow ? 'alignRow' : 'alignPage';
  return (
    <>
      {isLocked && <p className="ui-section-hint el-top">{t('control.studio.arrange.locked')}</p>}
      <PanelSection title={t('control.studio.arrange.order')}>
        <div className="el-keys">
          {orders.map((id) => key(id, undefined, t(`control.studio.arrange.${id}`)))}
        </div>
      </PanelSection>
      <PanelSection title={t(`control.studio.arrange.${isSeveral ? 'alignEach' : room}`)}>
        <div className="el-icons">
          {alignments.map(([id, mode]) => key(id, isSeveral ? undefined : alignToBox(mode)))}
          {elements.length > 2 && spreads.map((id) => key(id))}
        </div>
      </PanelSection>
      {!isLocked && <LayerPlaceSection />}
      <PanelSection title={t('control.studio.arrange.size')}>
        <FrameFields />
      </PanelSection>
    </>
  );
}
