import type { ScheduleRound } from '#common/domain/scene/leagueSchedule.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { useLeagueDraft } from '../../core/windows/useLeagueDraft.ts';
import { readRoundNumber } from './scheduleCsv.ts';

interface Props {
  /** Rounds that there are. */
  count: number;
  extraLabel: string;
  onAdd: (round: ScheduleRound) => void;
}

const blank = { round: '', name: '', extra: '', date: '' };

/** The form for a further round: its date or its name is enough. */
export function AddRound({ count, extraLabel, onAdd }: Props) {
  const t = useTranslate();
  const [typed, setTyped] = useLeagueDraft('schedule.round', blank);
  const [date, name, extra] = [typed.date.trim(), typed.name.trim(), typed.extra.trim()];
  const hasExtra = extraLabel.trim() !== '';
  const add = () => {
    onAdd({
      round: readRoundNumber(typed.round) ?? count + 1,
      date,
      ...(name && { name }),
      ...(hasExtra && extra && { extra }),
      completed: false,
    });
    setTyped(blank);
  };
  const field = (key: keyof typeof blank, label: string) => (
    <TextField
      className={`lsp-add-${key}`}
      label={label}
      placeholder={label}
      value={typed[key]}
      maxLength={key === 'date' ? 40 : 80}
      onChange={(text) => setTyped({ ...typed, [key]: text })}
    />
  );
  return (
    <section>
      <h3>{t('control.leagueSchedule.addRound')}</h3>
      <form
        className="lsp-add"
        onSubmit={(event) => {
          event.preventDefault();
          if (date || name) add();
        }}
      >
        {field('round', t('control.leagueSchedule.roundPh'))}
        {field('name', t('control.leagueSchedule.namePh'))}
        {hasExtra && field('extra', extraLabel.trim())}
        {field('date', t('control.leagueSchedule.datePh'))}
        <Button type="submit" icon="plus" disabled={!date && !name}>
          {t('control.leagueSchedule.add')}
        </Button>
      </form>
    </section>
  );
}
