/*
 * Shows the rounds as an ordered list, either to read or to edit. It holds no copy of them: each
 * edit builds a whole new array and hands it to `onChange`, and the row changes once the parent
 * passes the new `rounds` back. Field edits go through `change`, reordering through `swap`, and
 * removal filters the list directly. The track catalogue is fetched once here and shared by the
 * pickers of the rows.
 */
import type { ScheduleRound } from '#common/domain/scene/leagueSchedule.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Badge } from '../../core/ui/Badge.tsx';
import { Button } from '../../core/ui/Button.tsx';
import { Icon } from '../../core/ui/Icon.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { ScheduleTrackPicker } from './ScheduleTrackPicker.tsx';
import { useTrackCatalogue } from './trackCatalogue.ts';
import './scheduleTexts.ts';
import './schedule.css';

interface Props {
  rounds: readonly ScheduleRound[];
  /** Heads the extra column; blank: there is none. */
  extraLabel: string;
  /**
   * Turns the inputs into plain text and takes the tools away, so `onChange` is not called. A
   * missing track then leaves no gap, and a completed round gets a labelled icon in place of the
   * toggle.
   */
  readOnly?: boolean;
  /** Hears the whole new list. */
  onChange?: (rounds: ScheduleRound[]) => void;
  testId?: string;
  /** The round that is raced now. */
  tonightIndex?: number | null;
}

/**
 * Rows are addressed by their position throughout, not by their round number, which can occur
 * twice in a calendar that was read from a file.
 */
export function ScheduleRoundsList(props: Props) {
  // The defaults let a list without a listener render as usual, and null for `tonightIndex` equals
  // no index, so no row gets the badge.
  const { rounds, extraLabel, readOnly = false, onChange = () => {}, testId, tonightIndex = null } = props;
  const t = useTranslate();
  const catalog = useTrackCatalogue();
  // A label of blanks counts as none, which hides the column in both modes.
  const hasExtra = extraLabel.trim() !== '';
  // Copies only the round at `index`; the others stay the same objects. A patch may hold undefined
  // on purpose: a cleared extra text or track overwrites the old value that way.
  const change = (index: number, patch: Partial<ScheduleRound>) =>
    onChange(rounds.map((round, at) => (at === index ? { ...round, ...patch } : round)));
  // Exchanges two places in a copy, since `rounds` belongs to the caller. A round keeps its own
  // number when it moves: with R1 and R2, moving the second up hands on R2, R1.
  const swap = (index: number, other: number) => {
    const moved = [...rounds];
    const [a, b] = [rounds[index], rounds[other]];
    // A place beyond either end gives undefined, and then nothing is reported. The arrows are
    // disabled at the ends as well.
    if (!a || !b) return;
    [moved[index], moved[other]] = [b, a];
    onChange(moved);
  };
  return (
    <ol className="lsp-rounds" data-testid={testId}>
      {rounds.map((round, index) => {
        // The row's key is its position, so what a row holds for itself, such as an open track
        // search, stays with the place when rounds are swapped.
        const { completed, trackId } = round;
        // Compares positions: a `tonightIndex` of 0 marks the first row, even if that is R5.
        const isTonight = index === tonightIndex;
        return (
          <li key={index} className={completed ? 'done' : ''} data-tonight={isTonight ? '' : undefined}>
            <b className="lsp-no">R{round.round}</b>
            <span className="lsp-name ui-cut" title={round.name}>
              {round.name || '—'} {isTonight && <Badge tone="next">{t('control.tonightRound.badge')}</Badge>}
            </span>
            {hasExtra && readOnly && (
              <span className="lsp-extra ui-cut" title={extraLabel}>
                {round.extra || '—'}
              </span>
            )}
            {hasExtra && !readOnly && (
              <TextField
                wide
                className="lsp-extra"
                label={`${extraLabel.trim()}: ${round.name || `R${round.round}`}`}
                placeholder={extraLabel.trim()}
                value={round.extra ?? ''}
                maxLength={80}
                onCommit={(text) => change(index, { extra: text.trim() || undefined })}
              />
            )}
            <span className="lsp-date ui-cut">{round.date || '—'}</span>
            {(!readOnly || trackId) && (
              <span className="lsp-place">
                <ScheduleTrackPicker
                  value={trackId}
                  catalog={catalog}
                  round={round.round}
                  disabled={readOnly}
                  onChange={(next) => change(index, { trackId: next })}
                />
              </span>
            )}
            {readOnly ? (
              completed && (
                <span className="lsp-tools" role="img" aria-label={t('control.leagueSchedule.completed')}>
                  <Icon name="check" />
                </span>
              )
            ) : (
              <span className="lsp-tools">
                <Button
                  kind="quiet"
                  size="s"
                  icon="arrow-up"
                  label={t('control.leagueSchedule.moveUp')}
                  disabled={index === 0}
                  onClick={() => swap(index, index - 1)}
                />
                <Button
                  kind="quiet"
                  size="s"
                  icon="arrow-down"
                  label={t('control.leagueSchedule.moveDown')}
                  disabled={index === rounds.length - 1}
                  onClick={() => swap(index, index + 1)}
                />
                <Button
                  kind="quiet"
                  size="s"
                  icon="check"
                  on={completed}
                  label={t(
                    completed ? 'control.leagueSchedule.markPending' : 'control.leagueSchedule.markDone',
                  )}
                  onClick={() => change(index, { completed: !completed })}
                />
                <Button
                  kind="quiet"
                  size="s"
                  icon="x"
                  label={t('control.leagueSchedule.remove')}
                  onClick={() => onChange(rounds.filter((_, at) => at !== index))}
                />
              </span>
            )}
          </li>
        );
      })}
    </ol>
  );
}
