import type { Topic } from '#common/domain/live/payloads.ts';
import type { BindingContext } from '#common/race/dataPoints/context.ts';
import { useLiveValue } from './useLiveValue.ts';

/** All that bindings are resolved against. Where one value is needed, `useLiveValue` renders less often. */
export function usePayloads(topics: readonly Topic[], _options?: { trackAll?: boolean }): BindingContext {
  return useLiveValue(topics, same);
}

const same = (context: BindingContext) => context;
