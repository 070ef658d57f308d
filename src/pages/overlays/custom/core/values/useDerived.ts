import { use, useMemo, useRef } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { BoundValue } from '#common/domain/data/binding.ts';
import { keepSame } from '#common/lib/keepSame.ts';
import { DerivedValuesContext } from '../../contexts.ts';
import { type DocReads, docReads } from '../docReads.ts';

type Values = Readonly<Record<string, BoundValue>>;

/** The values that are known above, with those of these that the graphic reads; the same record until one changes. */
export function useDerived(def: GraphicDoc, values: Values): Values {
  const above = use(DerivedValuesContext);
  const kept = useReadValues(values, docReads(def));
  return useMemo(() => ({ ...above, ...kept }), [above, kept]);
}

/** Those of the values that are read; the same record until one changes. */
export function useReadValues(values: Values, { fields }: DocReads): Values {
  const read = Object.entries(values).filter(([name]) => fields.has(`session.${name}`));
  const last = useRef<Values>({});
  last.current = keepSame(last.current, Object.fromEntries(read));
  return last.current;
}
