import { useMemo } from 'react';
import { useTheme } from '../../../core/theme/useTheme.ts';
import { storableBrand } from '../../look/record.ts';
import type { OwnColours } from './previewLook.ts';

/** Those of the league that is designed for, in the form that a look of the operator's own may hold. */
export function useOwnColours(): OwnColours {
  const { colors, brand } = useTheme().theme;
  return useMemo(() => ({ colors, brand: storableBrand(brand) }), [colors, brand]);
}
