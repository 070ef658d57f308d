import { use } from 'react';
import { type ThemeColourKey, themeColourTokens } from '#common/domain/themes/colours.ts';
import { resolveThemeColours } from '../../core/theme/resolveThemeColours.ts';
import { useBrandKit } from '../look/brandKit.ts';
import { LookContext, type LookState } from '../look/lookEditor.ts';
import { useLookGround } from '../look/lookGround.ts';
import { createStore, useStore } from '../state/store.ts';

export interface BrandColour {
  readonly key: ThemeColourKey;
  readonly colour: string;
  /** Its league, or viewers, still have another one. */
  readonly isPending: boolean;
}

const noLook = createStore<LookState | null>(null);

/** The colours of the look that is edited, or else of the one around: what graphics name by their keys. */
export function useBrandColours(): readonly BrandColour[] {
  const kit = useBrandKit();
  const ground = useLookGround();
  const edited = useStore(use(LookContext) ?? noLook, (state) => state?.history.now.look ?? null);
  const colours = edited ? resolveThemeColours(edited.colors ?? {}, edited.base) : kit.colours;
  const known = resolveThemeColours(ground.colors, ground.themeId);
  return themeColourTokens.map(({ key }) => ({
    key,
    colour: colours[key],
    isPending: edited !== null && colours[key] !== known[key],
  }));
}
