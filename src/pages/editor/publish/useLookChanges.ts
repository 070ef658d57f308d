import { useMemo } from 'react';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useTheme } from '../../core/theme/useTheme.ts';
import { useFonts } from '../brand/useFonts.ts';
import { designs } from '../graphic/designs.ts';
import { useLook } from '../look/lookEditor.ts';
import { useStore } from '../state/store.ts';
import { lookChanges } from './changes/lookChanges.ts';
import type { ChangeLine } from './model.ts';
import './publishTexts.ts';

/** What viewers would see change if the open look went on air now. */
export function useLookChanges(): readonly ChangeLine[] {
  const t = useTranslate();
  const look = useLook((now) => now);
  const { theme: live } = useTheme();
  const config = useSceneValue((scene) => scene);
  const { drafts, published } = useStore(designs, (all) => all);
  const { options: fonts } = useFonts();
  return useMemo(() => {
    const graphics = new Map([...published, ...drafts].map(({ id, name }) => [id, name]));
    const names = {
      font: (id: string) => fonts.find((font) => font.id === id)?.label,
      graphic: (id: string) => graphics.get(id),
    };
    return lookChanges(look, live, config, names, t);
  }, [look, live, config, drafts, published, fonts, t]);
}
