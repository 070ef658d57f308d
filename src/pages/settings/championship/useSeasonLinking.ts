import { useCallback } from 'react';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import type { ChampionshipEditor } from './championshipEditor.ts';
import { type SeasonLink, withSeason } from './seasonLink.ts';
import './championshipTexts.ts';

/** Links the active championship to a season, or unlinks it; without one it makes one. Resolves once that is stored. */
export function useSeasonLinking(editor: ChampionshipEditor): (link: SeasonLink | null) => Promise<void> {
  const t = useTranslate();
  return useCallback(
    async (link) => {
      if (link && !editor.state().shown) {
        await getBridge().createChampionship?.(link.seasonName || t('control.champ.panel.defaultName'));
        await editor.load();
      }
      editor.change((now) => withSeason(now, link));
      await editor.settled();
    },
    [editor, t],
  );
}
