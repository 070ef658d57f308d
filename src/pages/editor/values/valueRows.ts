// Which values a picker lists, in which order.
import equal from 'fast-deep-equal';
import type { GraphicTrigger } from '#common/document/format/document.ts';
import type { DataBinding } from '#common/domain/data/binding.ts';
import { parseCustomFieldKey } from '#common/domain/data/customFields.ts';
import { dataPointCatalogue, findDataPoint } from '#common/domain/data/find.ts';
import { itemDataPoints } from '#common/domain/data/items.ts';
import type { ListSource } from '#common/domain/data/listSource.ts';
import { triggerSnapshotPoint } from '#common/domain/data/other.ts';
import { type DataPoint, type DataScope, isNumericValueType } from '#common/domain/data/types.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { translateIn } from '../../core/texts/translate.ts';
import { rankSearchResults } from '../../core/ui/fuzzySearch.ts';
import { isOfRow, type SubjectEntry, subjectCatalogue } from './subjectCatalogue.ts';
import { bindingForSubject, type ChosenBefore, type SubjectId } from './subjects.ts';
import { tableFieldBinding } from './tableFields.ts';
import '../editorTexts.ts';
import './valueTexts.ts';

/** `test`: of a picture, too, it can be asked whether there is one. */
export type BindingKind = 'text' | 'number' | 'image' | 'color' | 'flag' | 'test';

export interface ValueRow {
  readonly point: DataPoint;
  /** What a press binds. */
  readonly binding: DataBinding;
}

export interface Offer {
  readonly kind: BindingKind;
  /** In whose row the value is shown. */
  readonly list: ListSource | undefined;
  readonly triggers: readonly GraphicTrigger[];
  /** The fields of the operator's own tables. */
  readonly fields: readonly DataPoint[];
}

const tests: Record<BindingKind, (point: DataPoint) => boolean> = {
  text: (point) => !point.imageValued && !point.colorValued,
  number: (point) => isNumericValueType(point.valueType),
  image: (point) => point.imageValued === true,
  color: (point) => point.colorValued === true,
  flag: (point) => point.valueType === 'flag',
  test: (point) => !point.colorValued,
};

function suits(point: DataPoint, kind: BindingKind): boolean {
  return tests[kind](point);
}

/** The subjects that can be chosen; the chosen one is among them, whatever it is. */
export function subjectsToChoose(chosen: SubjectId, offer: Offer): readonly SubjectEntry[] {
  const { list, triggers, fields, kind } = offer;
  return subjectCatalogue.filter(({ id, group, rare }) => {
    if (id === chosen) return true;
    if (group === 'row') return isOfRow(id, list) && rowsOfSubject(id, undefined, offer).length > 0;
    if (id === 'league') return fields.some((field) => suits(field, kind));
    if (id === 'trigger') return triggers.length > 0 && rowsOfSubject(id, undefined, offer).length > 0;
    return !rare && rowsOfSubject(id, undefined, offer).length > 0;
  });
}

/** All values of the subject that suit. `before`: what was said about the car, and which trigger was chosen. */
export function rowsOfSubject(
  subject: SubjectId,
  before: ChosenBefore | undefined,
  offer: Offer,
): readonly ValueRow[] {
  const { kind, list, fields } = offer;
  const isOffered = (point: DataPoint) => !point.retired && suits(point, kind);
  if (subject === 'league') {
    return fields
      .filter(isOffered)
      .map((point) => ({ point, binding: tableFieldBinding(point, list !== undefined) }));
  }
  const { scope } = bindingForSubject(subject, '');
  const trigger = scope === 'trigger' ? chosenTrigger(before?.trigger, offer) : undefined;
  const own = [...pointsOf(scope, trigger, offer), ...fields.filter((field) => field.scope === scope)];
  return own.filter(isOffered).map((point) => ({
    point,
    binding: bindingForSubject(subject, point.key, { ...before, trigger: trigger?.id }),
  }));
}

/** Until somebody says which: that of the list in whose row it is asked, else the first. */
export function chosenTrigger(
  id: string | undefined,
  { list, triggers }: Pick<Offer, 'list' | 'triggers'>,
): GraphicTrigger | undefined {
  const ofList = list?.type === 'triggered' ? list.trigger : undefined;
  return (
    triggers.find((trigger) => trigger.id === id) ??
    triggers.find((trigger) => trigger.id === ofList) ??
    triggers[0]
  );
}

function pointsOf(scope: DataScope, trigger: GraphicTrigger | undefined, { list }: Offer): DataPoint[] {
  if (scope === 'item') return itemDataPoints.filter((point) => point.itemKind === list?.type);
  const points = dataPointCatalogue.filter((point) => point.scope === scope);
  if (scope !== 'trigger') return points;
  const kept = (trigger?.snapshot ?? []).map(({ key, binding }) => {
    const { colorValued, imageValued, countryValued, nameValued } =
      findDataPoint(binding.scope, binding.field) ?? {};
    return {
      ...triggerSnapshotPoint(`snap.${key}`),
      ...(colorValued && { colorValued }),
      ...(imageValued && { imageValued }),
      ...(countryValued && { countryValued }),
      ...(nameValued && { nameValued }),
    };
  });
  return [...points, ...kept];
}

export function isSameBinding(a: DataBinding, b: DataBinding | undefined): boolean {
  return (
    a.scope === b?.scope && a.field === b.field && a.trigger === b.trigger && equal(a.selector, b.selector)
  );
}

/** What most people need; the rest is found by searching. `bound` always stays. */
export function usualRows(rows: readonly ValueRow[], bound: DataBinding | undefined): readonly ValueRow[] {
  return rows.filter(
    ({ point, binding }) => (!point.hidden && !point.audience) || isSameBinding(binding, bound),
  );
}

/** The best match first. The heading under which a value is listed finds it, too. */
export function searchRows<Row extends ValueRow>(
  rows: readonly Row[],
  query: string,
  nameOf: (point: DataPoint) => string,
  t: Translate,
): readonly Row[] {
  const known = rows.filter(({ point }) => !point.hidden);
  return rankSearchResults(known, query, ({ point }) => [
    nameOf(point),
    // Words of racing that people know in English, whatever language they read: "gap", "pit".
    { text: translateIn('en', point.labelKey), weight: 0.6 },
    point.group === 'item' ? null : { text: t(`control.studio.data.group.${point.group}`), weight: 0.4 },
    parseCustomFieldKey(point.key) ? null : { text: point.key.replace(/[A-Z]/g, ' $&'), weight: 0.5 },
  ]).map(({ item }) => item);
}

/** The same of all other subjects, as they are usually meant: whoever searches needn't know whose value it is. */
export function rowsElsewhere(subject: SubjectId, offer: Offer): readonly ValueRow[] {
  const { scope } = bindingForSubject(subject, '');
  const usual = subjectCatalogue.filter(({ id }) => bindingForSubject(id, '').scope !== scope);
  const first = new Map(
    usual
      .filter(({ id, group }) =>
        group === 'row' ? isOfRow(id, offer.list) : id !== 'league' && id !== 'trigger',
      )
      .map(({ id }) => [bindingForSubject(id, '').scope, id] as const)
      .reverse(),
  );
  return [...first.values()].reverse().flatMap((id) => rowsOfSubject(id, undefined, offer));
}
