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

/** What can be done with a column, and the columns that can be added. `isEmpty`: whether no row would fill it now. */
export function columnMenu(
  key: string,
  all: readonly MenuColumn[],
  arrangement: Arrangement,
  change: (change: Partial<Arrangement>) => void,
  isEmpty: (key: string) => boolean,
  t: Translate,
): MenuItem[] {
  const { columns, widths, hidesPlace } = arrangement;
  const titleOf = (wanted: string) => all.find((column) => column.key === wanted)?.title ?? wanted;
  const keys = all.map((column) => column.key);
  const hidden = keys.filter((one) => one !== PLACE && !columns.includes(one));
  const isLast =
    key === PLACE ? columns.length === 0 : columns.length === 1 && (hidesPlace || !keys.includes(PLACE));
  const move = (step: 1 | -1) => () => change({ columns: movedColumn(columns, key, step) });
  return [
    { heading: titleOf(key) },
    // The last column holds the menu that brings the others back.
    {
      label: t('control.lt.ctx.hide', { title: titleOf(key) }),
      icon: 'eye-off',
      disabled: isLast,
      onSelect: () =>
        change(key === PLACE ? { hidesPlace: true } : { columns: columns.filter((one) => one !== key) }),
    },
    ...(key === PLACE
      ? []
      : ([
          {
            label: t('control.lt.ctx.moveLeft'),
            icon: 'arrow-left',
            disabled: columns[0] === key,
            onSelect: move(-1),
          },
          {
            label: t('control.lt.ctx.moveRight'),
            icon: 'arrow-right',
            disabled: columns.at(-1) === key,
            onSelect: move(1),
          },
        ] as const)),
    {
      label: t('control.lt.ctx.resetWidth'),
      icon: 'arrow-autofit-width',
      disabled: widths[key] === undefined,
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
