import { use, useMemo, useRef } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { BoundValue } from '#common/domain/data/binding.ts';
import { keepSame } from '#common/lib/keepSame.ts';
import { DerivedValuesContext } from '../../contexts.ts';
import { docReads } from '../docReads.ts';

type Values = Readonly<Record<string, BoundValue>>;

/** The values that are known above, with those of these that the graphic reads; the same record until one changes. */
export function useDerived(def: GraphicDoc, values: Values): Values {
  const above = use(DerivedValuesContext);
  const { fields } = docReads(def);
  const read = Object.entries(values).filter(([name]) => fields.has(`session.${name}`));
  const last = useRef<Values>({});
  last.current = keepSame(last.current, Object.fromEntries(read));
  const kept = last.current;
  return useMemo(() => ({ ...above, ...kept }), [above, kept]);
}
