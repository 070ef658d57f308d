import { overStyle } from '#common/document/format/paints.ts';
import { isRecord } from '#common/lib/isRecord.ts';

type Style = Readonly<Record<string, unknown>>;

/** A look that an element takes on while its condition holds. */
export interface ConditionalStyle<W = unknown> {
  readonly id?: string;
  readonly when: W;
  readonly style?: object;
  readonly hide?: boolean;
}

export interface StyledState<S> {
  readonly style: S;
  readonly hide: boolean;
  /** Ids of the states that hold, or their places in the list. */
  readonly active: readonly string[];
}

/** Where two states set the same property, the earlier one wins. */
export function applyConditionalStyles<S extends object, W>(
  style: S,
  states: readonly ConditionalStyle<W>[] | undefined,
  holds: (when: W) => boolean,
): StyledState<S> {
  const active = (states ?? [])
    .map((state, index) => ({ state, name: state.id ?? String(index) }))
    .filter(({ state }) => holds(state.when));
  if (active.length === 0) return { style, hide: false, active: [] };
  return {
    style: active.reduceRight((base, { state }) => merged(base, state.style ?? {}), style as Style) as S,
    hide: active.some(({ state }) => state.hide === true),
    active: active.map(({ name }) => name),
  };
}

function merged(base: Style, change: object): Style {
  const over = change as Style;
  const filters = isRecord(base.filters) && isRecord(over.filters) && { ...base.filters, ...over.filters };
  return { ...overStyle(base, over), ...(filters && { filters }) };
}
