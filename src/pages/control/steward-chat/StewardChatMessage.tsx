/*
 * Draws one chat entry with its sender, time, badges and the actions it allows. It keeps no state:
 * acknowledging and replying go to the caller, and the look changes once the entry comes back
 * changed.
 */
import type { StewardChatEntry } from '#common/domain/bridge/relay.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { useFormatLocale } from '../../core/texts/useTranslate.ts';
import { Badge } from '../../core/ui/Badge.tsx';
import { Button } from '../../core/ui/Button.tsx';
import './stewardChatTexts.ts';

interface Props {
  e: StewardChatEntry;
  onReply: (entry: StewardChatEntry) => void;
  onAcknowledge: (entry: StewardChatEntry) => void;
  t: Translate;
}

export function StewardChatMessage({ e, onReply, onAcknowledge, t }: Props) {
  const locale = useFormatLocale();
  // Open means important and not yet acknowledged. Only a missing time counts as not acknowledged.
  const isOpen = e.important === true && e.ackedAtMs === undefined;
  // Entries without a kind or not open leave empty values here, which are filtered out before
  // joining.
  const classes = ['stw-msg', e.kind && `stw-${e.kind}`, isOpen && 'stw-important'];
  // An open message from the operator himself keeps its warning badge but gets no button to
  // acknowledge it. System entries can't be replied to.
  return (
    <article className={classes.filter(Boolean).join(' ')}>
      <header className="stw-meta">
        <b style={e.senderColor ? { color: e.senderColor } : undefined}>{e.senderLabel}</b>
        <time>{new Date(e.atMs).toLocaleTimeString(locale, { timeStyle: 'short' })}</time>
        {e.important && (
          <Badge tone={isOpen ? 'warn' : 'plain'}>
            {t(isOpen ? 'control.steward.important' : 'control.steward.acknowledged')}
          </Badge>
        )}
        {e.kind === 'aired' && <Badge>{t('control.steward.aired')}</Badge>}
        <span className="stw-tools">
          {isOpen && !e.fromOperator && (
            <Button size="s" onClick={() => onAcknowledge(e)}>
              {t('control.steward.acknowledge')}
            </Button>
          )}
          {e.kind !== 'system' && (
            <Button size="s" kind="quiet" className="stw-reply" onClick={() => onReply(e)}>
              {t('control.steward.reply')}
            </Button>
          )}
        </span>
      </header>
      <p>
        {e.raceControl
          ? t(`control.steward.raceControl.${e.raceControl.place}`, { text: e.raceControl.text })
          : e.text}
      </p>
    </article>
  );
}
