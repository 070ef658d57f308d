/*
 * Shows one line about the round that tonight's race counts for, fed by `useTonightRound`. A
 * warning replaces the usual sentence, drops the hint, and adds the icon and the status role.
 */
import { useDataLink } from '../../core/bridge/useDataLink.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Icon } from '../../core/ui/Icon.tsx';
import { tonightRoundLabel, useTonightRound } from './tonightRound.ts';
import './scheduleTexts.ts';
import './schedule.css';

/**
 * Maps each `warn` value to its text. The lookup has no fallback, so a new value needs an entry
 * here.
 */
const warnings = {
  unscheduled: 'control.tonightRound.warn.unscheduled',
  'other-subsession': 'control.tonightRound.warn.otherSubsession',
} as const;

/** For which round of the season tonight's race counts; nothing where no season says so. */
export function TonightRoundLine({ testId = 'tonight-round' }: { testId?: string }) {
  const t = useTranslate();
  const tonight = useTonightRound();
  const link = useDataLink();
  // Comes after the hooks, so they run in the same order when a round appears or goes.
  if (!tonight) return null;
  // The `recent` note depends on `by` alone and can stand beside a warning too.
  const { warn, by } = tonight;
  const round = tonightRoundLabel(t, tonight);
  return (
    <p
      className={`lsp-tonight ${warn ? 'warn' : ''}`}
      role={warn ? 'status' : undefined}
      data-testid={testId}
      data-warn={warn ?? ''}
    >
      {warn && <Icon name="alert-triangle" />}
      <span>
        <b>{t(warn ? warnings[warn] : 'control.tonightRound.line', { round })}</b>
        {by === 'recent' && <small>{t('control.tonightRound.recent')}</small>}
        {!warn && (
          <small>{t(link ? 'control.tonightRound.hintReceiver' : 'control.tonightRound.hint')}</small>
        )}
      </span>
    </p>
  );
}
