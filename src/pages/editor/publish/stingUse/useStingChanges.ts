import { useMemo } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import type { ChangeLine } from '../model.ts';
import { momentsToCome, useStagedUse } from './stingUse.ts';
import './stingUseTexts.ts';

/** The moments at which the graphic will play once it is published, each with what plays there then. */
export function useStingChanges({ id, name }: Pick<GraphicDoc, 'id' | 'name'>): readonly ChangeLine[] {
  const t = useTranslate();
  const staged = useStagedUse(id);
  // As words they are the same until one of them changes.
  const moments = useSceneValue((config) => momentsToCome(config, id, staged).join());
  return useMemo(
    () =>
      moments
        .split(',')
        .filter(Boolean)
        .map((moment) => ({
          id: `sting:${moment}`,
          text: `${t(`control.studio.useAsSting.moment.${moment}`)}: ${name}`,
        })),
    [moments, name, t],
  );
}
