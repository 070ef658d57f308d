import { createContext } from 'react';
import type { StingKind } from '#common/domain/stings.ts';

export interface StingPreview {
  readonly moment: StingKind;
  /** Each new one plays the moment once; it then stands still. */
  readonly playKey: number;
}

/** Editors choose which moment the stings below show. Without it they show one again and again. */
export const StingPreviewContext = createContext<StingPreview | null>(null);
