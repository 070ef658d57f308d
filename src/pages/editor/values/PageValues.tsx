import type { ReactNode } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { sessionPoints } from '#common/domain/data/session.ts';
import { FastestEvents } from '../../overlays/custom/core/values/FastestEvents.tsx';
import { PlaceChanges } from '../../overlays/custom/core/values/PlaceChanges.tsx';
import { StatusValues } from '../../overlays/custom/core/values/StatusValues.tsx';

/** A graphic that would show all values that only pages know: what runs around graphics tells no others. */
const reader = {
  elements: sessionPoints
    .filter(({ derived }) => derived)
    .map(({ scope, key }) => ({ type: 'dataText', binding: { scope, field: key } })),
} as unknown as GraphicDoc;

/** Gives the samples below it the values that pages work out themselves. */
export function PageValues({ children }: { children: ReactNode }) {
  return (
    <StatusValues def={reader}>
      <FastestEvents def={reader}>
        <PlaceChanges def={reader}>{children}</PlaceChanges>
      </FastestEvents>
    </StatusValues>
  );
}
