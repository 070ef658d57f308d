/*
 * Builds the menu of a column's head: hide, move, reset the width, and bring back what is hidden.
 * Making the list changes nothing; each entry hands `change` just the part of the arrangement that
 * it alters, worked out from the arrangement as it was when the menu was built. The place column
 * goes its own way: whether it is hidden stands in `hidesPlace`, not in `columns`, and it gets no
 * entries for moving.
 */
import type { Translate } from '#common/lib/translateType.ts';
import texts from '../../texts/timing/texts.en.json' with { type: 'json' };
import { addTexts } from '../../texts/translate.ts';
import type { MenuItem } from '../Menu.tsx';
import { type Arrangement, movedColumn, PLACE, withColumn } from './useArrangement.ts';

addTexts(texts);

interface MenuColumn {
  readonly key: string;
  readonly title: string;
}

/**
 * What can be done with a column, and the columns that can be added. `onTable`: those that there is room for, and that have
 * something to tell. `isEmpty`: whether no row would fill it now.
 */
export function columnMenu(
  key: string,
  all: readonly MenuColumn[],
  onTable: readonly string[],
  arrangement: Arrangement,
  change: (change: Partial<Arrangement>) => void,
  isEmpty: (key: string) => boolean,
  t: Translate,
): MenuItem[] {
  const { columns, widths, hidesPlace } = arrangement;
  // A key that `all` doesn't know stands for its own title.
  const titleOf = (wanted: string) => all.find((column) => column.key === wanted)?.title ?? wanted;
  const keys = all.map((column) => column.key);
  // Compared with the chosen `columns`, not with `onTable`: a column that is chosen but has no
  // room now isn't offered for adding.
  const hidden = keys.filter((one) => one !== PLACE && !columns.includes(one));
  const seen = onTable.filter((one) => one !== PLACE);
  // Getting the very same array back counts as no move; the entries below compare by identity to
  // disable themselves, so a mere copy would leave them active.
  const toLeft = movedColumn(columns, key, -1, seen);
  const toRight = movedColumn(columns, key, 1, seen);
  return [
    { heading: titleOf(key) },
    // The last column holds the menu that brings the others back.
    {
      label: t('control.lt.ctx.hide', { title: titleOf(key) }),
      icon: 'eye-off',
      disabled: onTable.length === 1,
      onSelect: () =>
        change(key === PLACE ? { hidesPlace: true } : { columns: columns.filter((one) => one !== key) }),
    },
    ...(key === PLACE
      ? []
      : ([
          {
            label: t('control.lt.ctx.moveLeft'),
            icon: 'arrow-left',
            disabled: toLeft === columns,
            onSelect: () => change({ columns: toLeft }),
          },
          {
            label: t('control.lt.ctx.moveRight'),
            icon: 'arrow-right',
            disabled: toRight === columns,
            onSelect: () => change({ columns: toRight }),
          },
        ] as const)),
    {
      label: t('control.lt.ctx.resetWidth'),
      icon: 'arrow-autofit-width',
      disabled: widths[key] === undefined,
      // The key stays with undefined, which counts as not set, and the widths of the other columns
      // are carried over.
      onSelect: () => change({ widths: { ...widths, [key]: undefined } }),
    },
    ...(hidden.length > 0 || hidesPlace ? (['rule', { heading: t('control.lt.ctx.addHdr') }] as const) : []),
    ...(hidesPlace ? [{ label: titleOf(PLACE), onSelect: () => change({ hidesPlace: false }) }] : []),
    ...hidden.map((one) => ({
      label: `${titleOf(one)}${isEmpty(one) ? ' •' : ''}`,
      onSelect: () => change({ columns: withColumn(columns, one, keys) }),
    })),
  ];
}
