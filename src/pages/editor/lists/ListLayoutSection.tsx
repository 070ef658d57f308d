/*
 * Edits how the rows of the selected repeater are laid out and, where `canGroup` admits the list,
 * how its rows are grouped by class. The element is the source of the layout values, and edits go
 * back through `builder.change`, so neither component holds state of its own. Plain fields are
 * written with `patchList`; row height, columns and column gap go through their own setters from
 * `listEdits.ts`. The class part also switches the preview scenario, which lives in the preview
 * settings and not in the document, and tells how many parts the list amounts to.
 */
import type { RepeaterElement } from '#common/document/format/elements.ts';
import { listLimits } from '#common/document/format/limits.ts';
import { repeaterRowCount } from '#common/document/format/rowCounts.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Check } from '../../core/ui/Check.tsx';
import { Group } from '../../core/ui/Group.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { useBuilder } from '../graphic/builder.ts';
import { useSelectedElement } from '../graphic/useSelected.ts';
import { changePreview, usePreviewSettings } from '../preview/settings.ts';
import { EmptyWords } from './EmptyWords.tsx';
import { canGroup, groupByClass, newGroupHeader, patchList, setColumns, setRowHeight } from './listEdits.ts';
import './listTexts.ts';

/** How the rows of the selected list stand. */
export function ListLayoutSection() {
  const t = useTranslate();
  const builder = useBuilder();
  const element = useSelectedElement('repeater');
  // The hooks have to stay above this return, because React needs the same hooks in the same order
  // whether or not a list is selected.
  if (!element) return null;
  // Fields missing from the element are shown by these defaults: one column, and 0 for the gaps
  // and the stagger. In return, a row gap or stagger of 0 is committed as undefined, so the
  // default isn't written into the element as a number.
  const { rowHeight, rowGap = 0, columns = 1, columnGap = 0, columnStagger = 0 } = element;
  // The first key of the patch is also passed as the second argument of `builder.change`, as the
  // direct calls below do by hand: `{ rowGap: 4 }` goes with 'rowGap'. A patch given here should
  // therefore hold one field. Its values are typed `unknown` and then cast, so the compiler won't
  // notice a value of the wrong type.
  const set = (patch: Partial<Record<keyof RepeaterElement, unknown>>) =>
    builder.change(patchList(patch as Parameters<typeof patchList>[0]), Object.keys(patch)[0]);
  // Column gap and stagger appear from two columns on. Stagger is the one number here without a
  // minimum, so it can be negative.
  return (
    <>
      <PanelSection className="li-section" title={t('control.builder.listShow.layout')}>
        <Line label={t('control.builder.inspector.repeaterRowHeight')} size="s">
          <NumberField
            unit="px"
            value={rowHeight}
            min={1}
            onCommit={(px) => builder.change(setRowHeight(px), 'rowHeight')}
          />
        </Line>
        <Line label={t('control.builder.inspector.repeaterRowGap')} size="s">
          <NumberField unit="px" value={rowGap} min={0} onCommit={(px) => set({ rowGap: px || undefined })} />
        </Line>
        <Line label={t('control.builder.inspector.repeaterColumns')} size="s">
          <NumberField
            value={columns}
            min={1}
            max={listLimits.columns}
            onCommit={(count) => builder.change(setColumns({ columns: count }), 'columns')}
          />
        </Line>
        {columns > 1 && (
          <>
            <Line label={t('control.builder.inspector.repeaterColumnGap')} size="s">
              <NumberField
                unit="px"
                value={columnGap}
                min={0}
                onCommit={(px) => builder.change(setColumns({ columnGap: px }), 'columnGap')}
              />
            </Line>
            <Line label={t('control.builder.inspector.repeaterColumnStagger')} size="s">
              <NumberField
                unit="px"
                value={columnStagger}
                onCommit={(px) => set({ columnStagger: px || undefined })}
              />
            </Line>
          </>
        )}
        <EmptyWords />
      </PanelSection>
      {canGroup(element.list) && <Classes element={element} />}
    </>
  );
}

/** Of the situation "several classes" in previews. */
const CLASSES = 3;

/** The cars of each class together, under its name. */
function Classes({ element }: { element: RepeaterElement }) {
  const t = useTranslate();
  const builder = useBuilder();
  // Only the scenario is picked from the preview settings; it decides which of the two preview
  // buttons looks pressed.
  const scenario = usePreviewSettings((settings) => settings.scenario);
  const { groupBy, groupHeader, groupHeaderHeight, rowHeight, row } = element;
  const rows = repeaterRowCount(element);
  // Counts the entries of the row once per row and, while grouping is on, those of the header once
  // per class. With 10 rows of 6 parts and a header of 2, one class gives 10 * 6 + 1 * 2 = 62 and
  // three give 66. Without grouping, or with no header, both come to 60.
  const partsWith = (classes: number) =>
    rows * row.length + (groupBy ? classes * (groupHeader?.length ?? 0) : 0);
  // Pairs a preview scenario with the key of its label. `as const` keeps both as literal types, so
  // a misspelt scenario can be caught where it is handed to `changePreview`.
  const races = [
    ['normal', 'control.builder.inspector.repeaterPreviewSingle'],
    ['multiclass', 'control.builder.inspector.repeaterPreviewMulti'],
  ] as const;
  // The header has three states: no grouping hides its controls, grouping without a header offers
  // to add one, and grouping with a header offers its height and removal. A height that isn't set
  // shows as the row height. Removal clears header and height in one patch, so no height is left
  // behind without a header.
  return (
    <PanelSection className="li-section" title={t('control.builder.listShow.classes')}>
      <Check tries checked={groupBy === 'class'} onChange={(isOn) => builder.change(groupByClass(isOn))}>
        {t('control.builder.inspector.repeaterGroupBy')}
      </Check>
      <p className="ui-section-hint">{t('control.builder.inspector.repeaterGroupByNote')}</p>
      {groupBy && groupHeader && (
        <>
          <Line label={t('control.builder.inspector.repeaterGroupHeaderHeight')} size="s">
            <NumberField
              unit="px"
              value={groupHeaderHeight ?? rowHeight}
              min={1}
              onCommit={(px) => builder.change(patchList({ groupHeaderHeight: px }), 'groupHeaderHeight')}
            />
          </Line>
          <Button
            size="s"
            onClick={() =>
              builder.change(patchList({ groupHeader: undefined, groupHeaderHeight: undefined }))
            }
          >
            {t('control.builder.inspector.repeaterGroupHeaderRemove')}
          </Button>
          <p className="ui-section-hint">
            {t('control.builder.inspector.repeaterGroupHeaderEdit', { count: groupHeader.length })}
          </p>
        </>
      )}
      {groupBy && !groupHeader && (
        <Button size="s" onClick={() => builder.change(patchList(newGroupHeader(element)))}>
          {t('control.builder.inspector.repeaterGroupHeaderAdd')}
        </Button>
      )}
      {groupBy && (
        <Line label={t('control.builder.inspector.repeaterGroupPreview')} size="s">
          <Group label={t('control.builder.inspector.repeaterGroupPreview')} joined>
            {races.map(([race, key]) => (
              <Button
                key={race}
                size="s"
                on={scenario === race}
                onClick={() => changePreview({ scenario: race })}
              >
                {t(key)}
              </Button>
            ))}
          </Group>
        </Line>
      )}
      <p className="ui-section-hint">
        {t('control.builder.inspector.repeaterNodeImpact', {
          rows,
          rowChildren: row.length,
          one: partsWith(1),
          many: partsWith(CLASSES),
          classes: CLASSES,
        })}
      </p>
    </PanelSection>
  );
}
