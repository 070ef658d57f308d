/*
 * Renders the bar of one championship: a select to change to another, keys for a new one and for
 * one from a file, and a menu for the rest. The bar does next to nothing itself: it calls `steps`,
 * and saving to a file goes to saveChampionshipFile. Clearing and deleting don't run from the
 * menu; they are handed to onAsk as a question that carries the step as its onYes.
 */
import type { EditedChampionship } from '#common/domain/bridge/championships.ts';
import type { StoredChampionship } from '#common/domain/settings.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { FileButton } from '../../core/ui/FileButton.tsx';
import { MenuButton } from '../../core/ui/Menu.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { saveChampionshipFile } from './championshipFiles.ts';
import type { ChampionshipSteps } from './useChampionshipSteps.ts';
import type { Question } from './useQuestion.tsx';
import './championshipTexts.ts';

interface Props {
  championship: EditedChampionship;
  all: Readonly<Record<string, StoredChampionship>>;
  steps: ChampionshipSteps;
  onAsk: (question: Question) => void;
}

/** Which championship is shown, here and on air, and what can be done with it as a whole. */
export function ChampionshipBar({ championship, all, steps, onAsk }: Props) {
  const t = useTranslate();
  const names = namesApart(all, t('control.champ.panel.unnamed'));
  // Takes the label of the select, so that the question about deleting says "Cup (2)" and not just
  // "Cup". Stays empty for a championship without a name, and the question then uses general
  // words.
  const name = championship.config.name && names.find(({ value }) => value === championship.id)?.label;
  return (
    <div className="chp-bar">
      <Select
        label={t('control.champ.panel.choose')}
        value={championship.id}
        disabled={steps.isBusy}
        options={names}
        onChange={(next) => void steps.select(next)}
      />
      <Button kind="quiet" icon="plus" busy={steps.isBusy} onClick={steps.create}>
        {t('control.champ.panel.new')}
      </Button>
      <TakeFileKey onTake={steps.take} />
      <span className="chp-hint">{t('control.champ.panel.chosenOnAir')}</span>
      <MenuButton
        kind="quiet"
        className="chp-end"
        label={t('control.champ.panel.more')}
        items={[
          {
            label: t('control.champ.panel.save.file'),
            icon: 'download',
            onSelect: () => saveChampionshipFile(championship),
          },
          {
            label: t('control.champ.panel.example.add'),
            icon: 'bulb',
            onSelect: () => void steps.addExamples(),
          },
          'rule',
          {
            label: t('control.champ.panel.clear'),
            icon: 'eraser',
            warn: true,
            onSelect: () =>
              onAsk({
                title: t('control.champ.panel.confirmClearAll'),
                words: t('control.champ.panel.clear'),
                onYes: steps.clear,
              }),
          },
          {
            label: t('control.champ.panel.delete'),
            icon: 'trash',
            warn: true,
            onSelect: () =>
              onAsk({
                title: t('control.champ.panel.confirmDelete', {
                  name: name || t('control.champ.panel.thisChampionship'),
                }),
                text: t('control.champ.panel.deleteTakes', { n: championship.rounds.length }),
                words: t('control.champ.panel.delete'),
                // The id belongs to the championship that the question was asked about, so a later
                // choice in the select doesn't change what is deleted.
                onYes: () => void steps.remove(championship.id),
              }),
          },
        ]}
      />
    </div>
  );
}

/**
 * Takes the first file that was picked. It stands apart from the bar, so a view without a
 * championship can show it too.
 */
export function TakeFileKey({ onTake }: { onTake: (file: File) => Promise<void> }) {
  const t = useTranslate();
  return (
    <FileButton icon="file-import" accept=".json,application/json" onPick={([file]) => void onTake(file)}>
      {t('control.champ.panel.take')}
    </FileButton>
  );
}

/** "Cup" and "Cup (2)": a file that is taken twice gives two of one name, which on air both keep. */
export function namesApart(all: Props['all'], unnamed: string) {
  // Counts how often a name has come up so far. Those without a name share the substitute and are
  // numbered alike.
  const seen = new Map<string, number>();
  return Object.entries(all).map(([value, { config }]) => {
    const name = config.name || unnamed;
    // Two called "Cup" and one "League" get 1, 2 and 1, which gives "Cup", "Cup (2)" and "League".
    // The number depends on the order of the entries and is not stored; the id in `value` is what
    // tells them apart.
    const number = (seen.get(name) ?? 0) + 1;
    seen.set(name, number);
    return { value, label: number > 1 ? `${name} (${number})` : name };
  });
}
