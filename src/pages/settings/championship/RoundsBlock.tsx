/*
 * Lists the rounds of a championship and offers what can be done with each of them. Apart from the
 * CSV export, nothing is carried out here: every other action is handed to a callback from the
 * props, so the owner decides what a correction, deletion or import does. A read-only view keeps
 * the list and the export and drops every control that would change something. Nothing is held in
 * state, so the list follows the championship it is given.
 */
import type { ChampionshipRound, ChampionshipStore } from '#common/league/points/types.ts';
import { saveCsv } from '../../core/storage/saveFile.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { FileButton } from '../../core/ui/FileButton.tsx';
import { writeResults } from './championshipCsv.ts';
import { fileNameOf } from './championshipFiles.ts';
import { isOwnRound, resultsOf } from './rounds.ts';
import './championshipTexts.ts';

interface Props {
  championship: ChampionshipStore;
  readOnly: boolean;
  onNew: () => void;
  /**
   * Gets the first picked file only, as does the standings import beside it.
   */
  onResults: (file: File) => void;
  onStandings: (file: File) => void;
  onCorrect: (round: ChampionshipRound) => void;
  onDelete: (round: ChampionshipRound) => void;
}

export function RoundsBlock(props: Props) {
  const { championship, readOnly, onNew, onResults, onStandings, onCorrect, onDelete } = props;
  const t = useTranslate();
  const { rounds, config } = championship;
  // The stage is compared with null because 0 is a valid index: it means the first play-off stage.
  // A regular round shows its season number, or a dash when that is 0 or absent. A round whose
  // index finds no stage falls back to the general play-off text.
  const kindOf = ({ seasonRound, playoffStage }: ChampionshipRound) =>
    playoffStage === null
      ? seasonRound || '–'
      : (config.playoff.stages[playoffStage]?.label ?? t('control.champ.panel.playoff'));
  // The rows come from resultsOf, not from the round directly, and each passes through
  // withoutOwnId before it is written.
  const exportRound = (round: ChampionshipRound) =>
    saveCsv(`${fileNameOf(round.label)}.csv`, writeResults(resultsOf(championship, round).map(withoutOwnId)));
  return (
    <>
      <ul className="chp-list">
        {rounds.map((round) => (
          <li key={round.roundId}>
            <span className="chp-list-mark">{kindOf(round)}</span>
            <span className="chp-list-name">{round.label}</span>
            <span className="chp-hint">
              {t(`control.champ.panel.rounds.${round.rows.length === 1 ? 'resultsOne' : 'results'}`, {
                n: round.rows.length,
              })}
            </span>
            {!readOnly && isOwnRound(round) && (
              <Button
                kind="quiet"
                size="s"
                icon="edit"
                label={t('control.champ.panel.rounds.correct', { name: round.label })}
                onClick={() => onCorrect(round)}
              />
            )}
            <Button
              kind="quiet"
              size="s"
              icon="download"
              label={t('control.champ.panel.rounds.export', { name: round.label })}
              onClick={() => exportRound(round)}
            />
            {!readOnly && (
              <Button
                kind="quiet"
                size="s"
                icon="x"
                label={t('control.champ.panel.rounds.delete', { name: round.label })}
                onClick={() => onDelete(round)}
              />
            )}
          </li>
        ))}
      </ul>
      {!readOnly && (
        <div className="chp-bar">
          <Button icon="plus" onClick={onNew}>
            {t('control.champ.panel.rounds.new')}
          </Button>
          <FileButton icon="file-import" accept=".csv,.txt,text/csv" onPick={([file]) => onResults(file)}>
            {t('control.champ.panel.rounds.import')}
          </FileButton>
          <FileButton icon="file-import" accept=".csv,.txt,text/csv" onPick={([file]) => onStandings(file)}>
            {t('control.champ.panel.rounds.carry')}
          </FileButton>
        </div>
      )}
    </>
  );
}

/** Ids that were made here mean nothing elsewhere. */
function withoutOwnId<T extends { custId: number }>(row: T): T {
  // Negative ids become 0 and the others stay: -3 is written as 0, 512 as 512. The row is copied,
  // so the stored round keeps its own id.
  return { ...row, custId: Math.max(0, row.custId) };
}
