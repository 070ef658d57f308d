import { type ReactNode, use } from 'react';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { DerivedValuesContext } from '../contexts.ts';
import { elementReads } from '../core/docReads.ts';
import { useReadValues } from '../core/values/useDerived.ts';

/** Tells the rows of a list only what they read: a clock beside it would have them all look each second. */
export function ListValues({ el, children }: { el: GraphicElement; children: ReactNode }) {
  const values = useReadValues(use(DerivedValuesContext) ?? none, elementReads(el));
  return <DerivedValuesContext value={values}>{children}</DerivedValuesContext>;
}

const none = {};
