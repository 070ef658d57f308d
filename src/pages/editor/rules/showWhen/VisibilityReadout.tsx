/*
 * Tells in one sentence whether a condition holds right now and, if it doesn't, what is in the
 * way. The outer component clears the live data override and sets up the page values; the inner
 * one reads its data beneath them, which is why they are two. The checks go from the plainest
 * obstacle to the result: a value that can't occur, then a row without data, then the condition
 * itself, and last the reason for hiding.
 */
import { conditionHolds, type VisibilityCondition } from '#common/document/visibility.ts';
import type { ListSource } from '#common/domain/data/listSource.ts';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { conditionTopics } from '../../../overlays/custom/core/conditionTopics.ts';
import { useTables } from '../../data/customData.ts';
import { PageValues } from '../../values/PageValues.tsx';
import { useSampleContext } from '../../values/samples.ts';
import { useTriggers } from '../../values/useTriggers.ts';
import { listedValues } from '../../values/valueChoices.ts';
import { fieldName } from '../../values/valueNames.ts';
import { showWhenPhrase } from '../showWhenPhrase.ts';

interface Props {
  condition: VisibilityCondition | undefined;
  /** In whose row it is asked. */
  list: ListSource | undefined;
}

/** Whether viewers would see the element now, and what stands in the way: the canvas may show the moment that it waits for. */
export function VisibilityReadout(props: Props) {
  return (
    <LiveDataOverrideContext value={null}>
      <PageValues>
        <Readout {...props} />
      </PageValues>
    </LiveDataOverrideContext>
  );
}

function Readout({ condition, list }: Props) {
  const t = useTranslate();
  const tables = useTables();
  const triggers = useTriggers();
  const context = useSampleContext(conditionTopics(condition), list, 'running');
  const tests = condition?.all ?? [];
  if (!condition || tests.length === 0) return null;

  // Only `eq` tests on fields with a closed list of values are judged; an empty list tells
  // nothing. If a field lists green and red, a test for blue is found here.
  const never = tests.find(({ binding, op, value }) => {
    const listed = listedValues(binding);
    return op === 'eq' && listed.length > 0 && !listed.some((one) => one === value);
  });
  if (never) {
    const names = { value: String(never.value), field: fieldName(never.binding, tables, t) };
    return <p className="rul-note warn">{t('control.builder.inspector.visNeverMatches', names)}</p>;
  }
  // Either will do: a row of cars has `rowCar`, a row of a custom list has `row`.
  const hasCar = context.rowCar || context.row;
  if (!hasCar && tests.some(({ binding }) => binding.selector?.type === 'row'))
    return <p className="rul-note">{t('control.builder.inspector.visUnavailable')}</p>;
  if (conditionHolds(condition, context))
    return <p className="rul-note">{t('control.builder.inspector.visResultShown')}</p>;
  // With `any`, every test has failed by now, so there is no single one to name.
  if (condition.match === 'any')
    return <p className="rul-note">{t('control.builder.inspector.visHiddenAny')}</p>;
  // Each test is tried alone, and the first that fails is named.
  const failed = tests.find((test) => !conditionHolds({ all: [test] }, context)) ?? tests[0];
  const cond = failed ? showWhenPhrase({ all: [failed] }, tables, t, list ? 'row' : 'focused', triggers) : '';
  return <p className="rul-note">{t('control.builder.inspector.visResultHidden', { cond })}</p>;
}
