import { useMemo } from 'react';
import type { CustomDataCollection } from '#common/document/data/types.ts';
import type { GraphicTrigger } from '#common/document/format/document.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useTables } from '../../data/customData.ts';
import { tableFieldBinding, tableFieldPoints } from '../../values/tableFields.ts';
import { useTriggers } from '../../values/useTriggers.ts';
import { listedValueName } from '../../values/valueChoices.ts';
import { pointName } from '../../values/valueNames.ts';
import { type CarMode, type PopupMoments, type ShowWhenChoice, showWhenChoices } from './choices.ts';

/** With the popups of the open graphic, unless `hasPopups` is off. */
export function useShowWhenChoices(car: CarMode, hasPopups = true): readonly ShowWhenChoice[] {
  const t = useTranslate();
  const tables = useTables();
  const triggers = useTriggers();
  return useMemo(
    () =>
      showWhenChoices(
        car,
        leagueChoices(tables, t),
        hasPopups ? triggers.map((trigger) => popupMoments(trigger, t)) : [],
      ),
    [car, tables, triggers, hasPopups, t],
  );
}

/** Something may show for one of its values alone, where several set it off. */
export function popupMoments({ id, source, fireOn = [] }: GraphicTrigger, t: Translate): PopupMoments {
  const values = fireOn.length > 1 ? fireOn.filter((value) => typeof value !== 'boolean') : [];
  return { id, values: values.map((value) => ({ value, name: listedValueName(source, value, t) })) };
}

/** What the operator's tables say of a driver, a team, a class or the show with yes or no. */
export function leagueChoices(tables: readonly CustomDataCollection[], t: Translate): ShowWhenChoice[] {
  return tableFieldPoints(tables)
    .filter(({ valueType }) => valueType === 'boolean')
    .map((point) => ({
      id: `${point.scope}:${point.key}`,
      group: 'league',
      labelKey: 'control.studio.rules.when.league',
      name: pointName(point, tables, t),
      make: (car) => ({
        all: [{ binding: tableFieldBinding(point, car === 'row'), op: 'eq', value: true }],
      }),
    }));
}
