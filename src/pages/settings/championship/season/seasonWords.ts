import type { ChampionshipPayload } from '#common/domain/live/payloads.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { hostedFailure } from '../../../core/server/hostedFailure.ts';
import './seasonTexts.ts';

/** Who races without an entry: his points count for nobody. */
export function unmatchedCarsText(
  t: Translate,
  { count, cars }: NonNullable<ChampionshipPayload['unmatchedLive']>,
): string {
  const names = cars.map(({ carNumber, driverName, custId }) =>
    t('control.champ.panel.cloud.unmatched.car', {
      name: `${carNumber ? `#${carNumber} ` : ''}${driverName || '?'}`,
      id: custId,
    }),
  );
  if (count > cars.length)
    names.push(t('control.champ.panel.cloud.unmatched.more', { n: count - cars.length }));
  return t(`control.champ.panel.cloud.unmatched.${count === 1 ? 'one' : 'other'}`, {
    n: count,
    names: names.join(', '),
  });
}

const errorKeys: Readonly<Record<string, string | undefined>> = {
  'sync already running': 'running',
  'championship changed during sync; retry': 'changed',
};

/** Why the season can't be read, and what stands meanwhile. */
export function cloudErrorText(t: Translate, error: string): string {
  return t(`control.champ.panel.cloud.err.${errorKeys[error] ?? hostedFailure(error) ?? 'failed'}`);
}

/** Why a finish didn't reach the league. */
export function submitErrorText(t: Translate, error: string): string {
  if (error === 'no-field') return t('control.champ.panel.cloud.submit.noNumbers');
  return hostedFailure(error) ? cloudErrorText(t, error) : `(${error})`;
}

const warningKeys: Readonly<Record<string, string>> = {
  'unscheduled-event': 'unscheduled',
  'sources-differ': 'sourcesDiffer',
};

/** Each warning once, in the order in which they came. */
export function submitWarnings(t: Translate, codes: readonly unknown[]): string[] {
  const texts = codes.map((code) =>
    t(`control.champ.panel.cloud.submit.warn.${warningKeys[String(code)] ?? 'other'}`),
  );
  return [...new Set(texts)];
}
