// What can be done with whole championships: make, choose, delete, take from a file.
import { useState } from 'react';
import type { QorBridge } from '#common/domain/bridge/qorBridge.ts';
import { emptyChampionshipStore } from '#common/domain/league/points.ts';
import type { ChampionshipStore } from '#common/league/points/types.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import type { ChampionshipEditor } from './championshipEditor.ts';
import { readChampionshipFile } from './championshipFiles.ts';
import { exampleFinals, exampleGroup } from './examples.ts';
import { sheetErrorText } from './sheetErrorText.ts';

export interface StepOutcome {
  readonly ok: boolean;
  readonly text: string;
}

export type ChampionshipSteps = ReturnType<typeof useChampionshipSteps>;

/**
 * Most steps go through run, which holds the busy flag, clears the last outcome and turns an
 * exception into a text for the operator. A step that succeeds leaves no outcome unless it sets
 * one itself.
 */
export function useChampionshipSteps(editor: ChampionshipEditor) {
  const t = useTranslate();
  const [outcome, setOutcome] = useState<StepOutcome | null>(null);
  const [isBusy, setBusy] = useState(false);
  const fail = (text: string) => setOutcome({ ok: false, text });

  /** Shows what is stored by then, however the step ended. */
  async function run(step: () => Promise<unknown>, failed: string): Promise<void> {
    setOutcome(null);
    setBusy(true);
    try {
      // The step starts only once the editor has settled, so that it doesn't overlap with a change
      // still under way.
      await editor.settled();
      await step();
    } catch (error) {
      console.error('[championship]', error);
      fail(failed);
    }
    // Loads after a failure too, since a step may have been done in part. An error of the load
    // itself is swallowed, so that the busy flag is still taken back.
    await editor.load().catch(() => {});
    setBusy(false);
  }

  const leagueName = useTopic('session', ({ theme }) => theme?.brand.leagueName)?.trim();
  const notDone = t('control.champ.panel.err.notDone');
  return {
    outcome,
    setOutcome,
    isBusy,
    select: (id: string) => run(async () => getBridge().selectChampionship?.(id), notDone),
    create: () =>
      run(async () => {
        // Viewers read it above the standings; without one it waits until there is something in it.
        const name = (!editor.state().shown && leagueName) || '';
        // The league's name is used only while no championship is shown; a further one starts with
        // an empty name.
        return getBridge().createChampionship?.(name);
      }, notDone),
    remove: (id: string) => run(async () => getBridge().deleteChampionship?.(id), notDone),
    readSheet: (id: string) =>
      run(async () => {
        const answer = await getBridge().syncChampionshipSheet?.(id);
        // A refusal comes as an answer and not as an exception, so run wouldn't notice it.
        if (answer && !answer.ok) fail(sheetErrorText(answer.error, t));
      }, notDone),
    // Goes through the editor like any other edit: no busy flag, and the last outcome stays.
    clear: () => editor.change(emptyChampionshipStore),
    async take(file: File): Promise<void> {
      const championship = await readChampionshipFile(file);
      // A string is the key of the reason why the file can't be read. It ends here, before
      // anything is created.
      if (typeof championship === 'string') return fail(t(`control.champ.panel.err.${championship}`));
      await run(
        () =>
          createAs(
            getBridge(),
            championship.config.name.trim() || t('control.champ.panel.importedName'),
            championship,
          ),
        t('control.champ.panel.err.importNotSaved'),
      );
    },
    async addExamples(): Promise<void> {
      const [group, finals] = [
        t('control.champ.panel.example.group'),
        t('control.champ.panel.example.finals'),
      ];
      const roundLabel = (n: number) => t('control.champ.panel.defaultRound', { n });
      // Because run catches errors, its end doesn't tell whether the step succeeded; this flag
      // does.
      let isAdded = false;
      await run(async () => {
        // The group has to be made first: the finals are built with its id.
        const groupId = await createAs(getBridge(), group, exampleGroup(group, roundLabel), waiting);
        await createAs(getBridge(), finals, exampleFinals(finals, groupId), waiting);
        isAdded = true;
      }, t('control.champ.panel.status.exampleNotSaved'));
      if (isAdded)
        setOutcome({ ok: true, text: t('control.champ.panel.status.exampleAdded', { group, finals }) });
    },
  };
}

/** What is only to be looked at doesn't go on air. */
const waiting = { waits: true };

/** Writes only into the championship that it has made. */
async function createAs(
  { createChampionship, saveChampionship }: Partial<QorBridge>,
  name: string,
  { config, rounds }: ChampionshipStore,
  how?: typeof waiting,
): Promise<string> {
  // Both are checked before the first call, so that no empty championship is made where saving
  // isn't possible. The exception reaches run, which shows the text for the failed step.
  if (!createChampionship || !saveChampionship) throw new Error('not available');
  const id = await createChampionship(name, how);
  // Revision 0 goes with a championship made just now. The name replaces the one in the config, so
  // that both agree.
  const answer = await saveChampionship({ id, revision: 0, config: { ...config, name }, rounds });
  if (!answer.ok) throw new Error(answer.error);
  return id;
}
