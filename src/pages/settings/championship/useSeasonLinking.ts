import { useCallback } from 'react';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import type { ChampionshipEditor } from './championshipEditor.ts';
import { type SeasonLink, withSeason } from './seasonLink.ts';
import './championshipTexts.ts';

/** Links a championship to a season; null unlinks it. Answers whether that is stored. */
export type LinkSeason = (link: SeasonLink | null) => Promise<boolean>;

/** For the active championship; without one it makes one. */
export function useSeasonLinking(editor: ChampionshipEditor): LinkSeason {
  const t = useTranslate();
  return useCallback(
    async (link) => {
      try {
        if (link && !editor.state().shown) {
          await getBridge().createChampionship?.(link.seasonName || t('control.champ.panel.defaultName'));
          await editor.load();
        }
      } catch (error) {
        console.error('[championship]', error);
        return false;
      }
      editor.change((now) => withSeason(now, link));
      await editor.settled();
      const { shown, saveFailed } = editor.state();
      return shown !== null && !saveFailed;
    },
    [editor, t],
  );
}
