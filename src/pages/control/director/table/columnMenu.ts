/*
 * Builds the menu of a column head from the current layout. Nothing is changed here directly: each
 * entry calls `change` with just the part of the layout that differs. The place column is no
 * member of `columns` but a flag, `hidesPlace`, and so has its own branch for hiding, moving and
 * bringing back.
 */
import type { Translate } from '#common/lib/translateType.ts';
import type { MenuItem } from '../../../core/ui/Menu.tsx';
import { type DriverColumn, driverColumn, driverTableColumns } from './driverTableColumns.ts';
import { movedColumn, PLACE, type TableArrangement, withColumn } from './useTableLayout.ts';

function columnTitle({ titleKey, titleVars }: DriverColumn, t: Translate): string {
  return t(titleKey, titleVars);
}

/** What can be done with a column, and the columns that can be added. `hasData`: whether any car would fill it now. */
export function columnMenu(
  key: string,
  { layout, change }: TableArrangement,
  hasData: (key: DriverColumn['key']) => boolean,
  t: Translate,
): MenuItem[] {
  const { columns, widths, hidesPlace } = layout;
  const column = driverColumn(key);
  const title = column ? columnTitle(column, t) : t('control.lt.pos.name');
  // Follows the order of `driverTableColumns`, not the one the operator arranged. In the menu a
  // dot after the title marks a column that no car would fill now.
  const hidden = driverTableColumns.filter((one) => !columns.includes(one.key));
  const hide = () =>
    change(key === PLACE ? { hidesPlace: true } : { columns: columns.filter((one) => one !== key) });
  return [
    { heading: title },
    // The last column holds the menu that brings the others back.
    {
      label: t('control.lt.ctx.hide', { title }),
      icon: 'eye-off',
      disabled: isLast(key, layout),
      onSelect: hide,
    },
    ...(key === PLACE
      ? []
      : ([
          {
            label: t('control.lt.ctx.moveLeft'),
            icon: 'arrow-left',
            disabled: columns[0] === key,
            // Only the direction differs between the two entries; each is disabled where the
            // column already stands at that end.
            onSelect: () => change({ columns: movedColumn(columns, key, -1) }),
          },
          {
            label: t('control.lt.ctx.moveRight'),
            icon: 'arrow-right',
            disabled: columns.at(-1) === key,
            onSelect: () => change({ columns: movedColumn(columns, key, 1) }),
          },
        ] as const)),
    {
      label: t('control.lt.ctx.resetWidth'),
      icon: 'arrow-autofit-width',
      disabled: widths[key] === undefined,
      // The widths of the other columns must be spread in, as `change` gets the whole `widths`
      // object. Undefined stands for "not set", which is also what disables this entry.
      onSelect: () => change({ widths: { ...widths, [key]: undefined } }),
    },
    ...(hidden.length > 0 || hidesPlace ? (['rule', { heading: t('control.lt.ctx.addHdr') }] as const) : []),
    ...(hidesPlace
      ? [{ label: t('control.lt.pos.name'), onSelect: () => change({ hidesPlace: false }) }]
      : []),
    ...hidden.map((one) => ({
      label: `${columnTitle(one, t)}${hasData(one.key) ? '' : ' •'}`,
      onSelect: () => change({ columns: withColumn(columns, one.key) }),
    })),
  ];
}

/**
 * The place counts as a column here. It is the last when `columns` is empty; another column is the
 * last when it is alone and the place is hidden. With one column and the place visible, either can
 * still go.
 */
function isLast(key: string, { columns, hidesPlace }: TableArrangement['layout']): boolean {
  return key === PLACE ? columns.length === 0 : columns.length === 1 && hidesPlace;
}
