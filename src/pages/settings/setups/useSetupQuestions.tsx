import type { ReactNode } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useQuestion } from '../championship/useQuestion.tsx';
import type { StepNote } from '../roster/useSteps.ts';
import { readSetups } from './readSetups.ts';
import type { LeagueSetups } from './useLeagueSetups.ts';
import './setupTexts.ts';

type Run = (step: () => Promise<StepNote | null>) => void;

/** What is asked before a set-up is written over, exported or deleted, wherever set-ups are listed. */
export function useSetupQuestions(setups: LeagueSetups): {
  /** Before the loaded one is saved under its own name. */
  beforeSave: (name: string, save: () => void) => Promise<void>;
  beforeExport: (name: string, write: (options: { savesFirst: boolean }) => void) => Promise<void>;
  beforeRemove: (name: string, remove: () => void) => Promise<void>;
  /** Deletes it, and offers to bring it back. */
  remove: (name: string, run: Run) => Promise<StepNote>;
  question: ReactNode;
} {
  const t = useTranslate();
  const [ask, question] = useQuestion();
  return {
    question,
    async beforeSave(name, save) {
      if (!(await setups.losesLook())) return save();
      ask({
        title: t('control.settings.seriesProfiles.replaceConfirm', { name }),
        text: t('control.settings.seriesProfiles.otherLook'),
        words: t('control.settings.seriesProfiles.replaceYes'),
        onYes: save,
      });
    },
    async beforeExport(name, write) {
      if (setups.loaded?.name !== name || setups.state !== 'changed') return write({ savesFirst: false });
      const losesLook = await setups.losesLook();
      // The file has what was saved, and lacks what has been entered since.
      ask({
        title: t('control.settings.seriesProfiles.exportChanged', { name }),
        text: losesLook
          ? t('control.settings.seriesProfiles.otherLook')
          : t('control.settings.seriesProfiles.load.changed', { name }),
        words: t('control.settings.seriesProfiles.exportSaved'),
        onYes: () => write({ savesFirst: true }),
      });
    },
    async beforeRemove(name, remove) {
      const league = await leagueGoingWith(name);
      ask({
        title: league
          ? t('control.settings.seriesProfiles.deleteLeague', { name, league })
          : t('control.settings.seriesProfiles.deleteConfirm', { name }),
        ...(league && { text: t('control.settings.seriesProfiles.deleteLeagueData') }),
        words: t('control.settings.seriesProfiles.delete'),
        onYes: remove,
      });
    },
    async remove(name, run) {
      const bringBack = await setups.remove(name);
      const undo = async () =>
        (await bringBack())
          ? null
          : { ok: false, text: t('control.settings.seriesProfiles.undoTaken', { name }) };
      return {
        ok: true,
        text: t('control.settings.seriesProfiles.deleted', { name }),
        action: { label: t('control.settings.seriesProfiles.undo'), onPress: () => run(undo) },
      };
    },
  };
}

/** The name of the league that is deleted with the set-up; undefined while it has another one. Rejects when nobody can tell. */
export async function leagueGoingWith(name: string): Promise<string | undefined> {
  const setups = await readSetups();
  const league = setups.find((setup) => setup.name === name)?.league;
  const ofLeague = setups.filter((setup) => setup.league?.id === league?.id);
  return ofLeague.length === 1 ? league?.name : undefined;
}
