import { createContext } from 'react';
import type { ThemeBrand } from '#common/domain/themes/state.ts';

/** The league whose mark is drawn, where it isn't the one on air. */
export const BrandMarkContext = createContext<{ themeId: string; brand: ThemeBrand } | null>(null);
