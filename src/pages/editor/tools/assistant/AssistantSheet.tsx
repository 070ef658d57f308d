/*
 * Shows the state of the assistant's session in a side sheet and passes the operator's actions on
 * to the bridge from assistant.ts. The session lives in the bridge's store; the components here
 * keep only what belongs to the view, such as open parts, typed text and the sign of work.
 * Connection, feedback and calls are there while the session is live. The edits and their marker
 * stay after it has ended, until the next session starts with empty lists.
 */
import { type KeyboardEvent, useEffect, useState } from 'react';
import { useFormatLocale, useTranslate } from '../../../core/texts/useTranslate.ts';
import { Banner } from '../../../core/ui/Banner.tsx';
import { Button } from '../../../core/ui/Button.tsx';
import { CopyButton } from '../../../core/ui/CopyButton.tsx';
import { Disclosure } from '../../../core/ui/Disclosure.tsx';
import { Icon } from '../../../core/ui/Icon.tsx';
import { Lamp } from '../../../core/ui/Lamp.tsx';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { SideSheet } from '../../checks/sheet/SideSheet.tsx';
import { useStore } from '../../state/store.ts';
import { type Assistant, type AssistantBridge, FEEDBACK_LENGTH } from './assistant.ts';
import { toolWords } from './toolWords.ts';
import '../toolTexts.ts';
import '../tools.css';

interface Props {
  assistant: AssistantBridge;
  onClose: () => void;
}

/** Lets a program of the operator's own change his drafts, and shows what it does. Viewers see nothing of it. */
export function AssistantSheet({ assistant, onClose }: Props) {
  const t = useTranslate();
  const now = useStore(assistant, (state) => state);
  // A session that `resume` has picked up is live with `access` null, so the connection is shown
  // only on the page that has enabled it.
  const { live, access, hasEdited, failed } = now;
  const [isHowOpen, openHow] = useState(false);
  return (
    <SideSheet
      icon="robot"
      title={t('control.ai.title')}
      closeLabel={t('control.ai.close')}
      onClose={onClose}
    >
      <div className="tl-intro">
        <p role="status">
          <Lamp state={live ? 'ready' : 'off'} /> {t(live ? 'control.ai.statusOn' : 'control.ai.statusOff')}
        </p>
        <Button
          kind={live ? undefined : 'primary'}
          onClick={() => (live ? assistant.disable() : void assistant.enable())}
        >
          {t(live ? 'control.ai.stop' : 'control.ai.enable')}
        </Button>
      </div>
      {failed && !live && <Banner level="warn" fact={t('control.ai.failed')} />}
      <Disclosure title={t('control.ai.howto')} open={isHowOpen} onToggle={() => openHow(!isHowOpen)}>
        <p className="tl-text">{t('control.ai.intro')}</p>
        <p className="tl-text">{t('control.ai.loopHelp')}</p>
      </Disclosure>
      {live && access && <Connection access={access} isUsed={now.calls.length > 0} />}
      {hasEdited && (
        <Banner
          level="note"
          fact={t('control.ai.editedMarker')}
          actions={
            <Button size="s" onClick={assistant.clearMarker}>
              {t('control.ai.seen')}
            </Button>
          }
        >
          {t('control.ai.publishReminder')}
        </Banner>
      )}
      {live && <FeedbackBox feedback={now.feedback} onSend={(text) => void assistant.sendFeedback(text)} />}
      {live && <Calls calls={now.calls} lastCallAt={now.lastCallAt} />}
      {now.edits.length > 0 && <Edits edits={now.edits} />}
    </SideSheet>
  );
}

interface ConnectionProps {
  access: NonNullable<Assistant['access']>;
  /** The assistant has found its way: nobody needs this any more. */
  isUsed: boolean;
}

function Connection({ access: { token, config }, isUsed }: ConnectionProps) {
  const t = useTranslate();
  // Null until the operator opens or closes it himself. Up to then it is open while there are no
  // calls and closes with the first one; afterwards his choice holds, whatever `isUsed` says.
  const [chosen, choose] = useState<boolean | null>(null);
  const isOpen = chosen ?? !isUsed;
  const text = JSON.stringify(config, null, 2);
  return (
    <Disclosure title={t('control.ai.connection')} open={isOpen} onToggle={() => choose(!isOpen)}>
      <p className="tl-text">{t('control.ai.config')}</p>
      <pre className="tl-code">{text}</pre>
      <CopyButton size="s" text={text} />
      <p className="tl-text">{t('control.ai.token')}</p>
      <pre className="tl-code">{token}</pre>
      <CopyButton size="s" text={token} />
      <p className="tl-text">{t('control.ai.tokenNote')}</p>
    </Disclosure>
  );
}

/**
 * A refused note needs no words: the bridge takes it out of the list.
 */
const statusKeys = {
  sending: 'control.ai.feedbackSending',
  queued: 'control.ai.feedbackQueued',
  delivered: 'control.ai.feedbackDelivered',
} as const;

function FeedbackBox({ feedback, onSend }: Pick<Assistant, 'feedback'> & { onSend: (text: string) => void }) {
  const t = useTranslate();
  const [typed, setTyped] = useState('');
  const send = () => {
    // The button is disabled for blank text, but the keys come here without it.
    if (typed.trim() === '') return;
    onSend(typed);
    setTyped('');
  };
  const onKeyDown = (event: KeyboardEvent) => {
    // Enter alone stays a line break in the text; with Ctrl or Cmd it sends.
    if (event.key !== 'Enter' || !(event.ctrlKey || event.metaKey)) return;
    event.preventDefault();
    send();
  };
  return (
    <PanelSection title={t('control.ai.feedbackTitle')}>
      <textarea
        className="tl-feedback"
        rows={2}
        maxLength={FEEDBACK_LENGTH}
        aria-label={t('control.ai.feedbackTitle')}
        placeholder={t('control.ai.feedbackPlaceholder')}
        value={typed}
        onChange={({ target }) => setTyped(target.value)}
        onKeyDown={onKeyDown}
      />
      <Button size="s" disabled={typed.trim() === ''} onClick={send}>
        {t('control.ai.feedbackSend')}
      </Button>
      <ul className="tl-log">
        {feedback.map(({ id, text, status }) => (
          <li key={id}>
            <span>{text}</span>
            <small>{t(statusKeys[status])}</small>
          </li>
        ))}
      </ul>
    </PanelSection>
  );
}

/** After a step it thinks about the next one. */
const WORKING_MS = 15_000;

/**
 * Shows work for 15 seconds after the last call has arrived. `lastCallAt` is the time of this
 * page's clock, not the `ts` of the call, so a service with another clock does not shift it.
 */
function Calls({ calls, lastCallAt }: Pick<Assistant, 'calls' | 'lastCallAt'>) {
  const t = useTranslate();
  const [isWorking, setWorking] = useState(false);
  useEffect(() => {
    // With a call at 100,000 ms and the sheet opened at 104,000 ms, 11,000 ms are left. Before the
    // first call `lastCallAt` is 0, which leaves far less than nothing.
    const left = lastCallAt + WORKING_MS - Date.now();
    setWorking(left > 0);
    if (left <= 0) return;
    const timer = setTimeout(setWorking, left, false);
    // A newer call changes `lastCallAt`, and the old timer has to go then, or it would end the
    // sign too early.
    return () => clearTimeout(timer);
  }, [lastCallAt]);
  return (
    <PanelSection title={t('control.ai.feedTitle')} hint={isWorking && t('control.ai.working')}>
      {calls.length === 0 && <p className="tl-text">{t('control.ai.feedEmpty')}</p>}
      <ul className="tl-log">
        {calls.map(({ seq, ts, tool, ok, summary }) => (
          <li key={seq} title={summary}>
            <Icon name={ok ? 'check' : 'alert-triangle'} size={14} />
            <span>{t(toolWords(tool, ok))}</span>
            <Time at={ts} />
          </li>
        ))}
      </ul>
    </PanelSection>
  );
}

/**
 * An edit carries no `ok`, so its words are those of a call that succeeded. Its time is renamed to
 * `at` because `t` translates here.
 */
function Edits({ edits }: Pick<Assistant, 'edits'>) {
  const t = useTranslate();
  return (
    <PanelSection title={t('control.ai.historyTitle')}>
      <ul className="tl-log">
        {edits.map(({ seq, tool, t: at }) => (
          <li key={seq}>
            <span>{t(toolWords(tool, true))}</span>
            <Time at={at} />
          </li>
        ))}
      </ul>
    </PanelSection>
  );
}

/**
 * The attribute keeps the ISO time; the text is the time of day in the operator's format, with
 * seconds.
 */
function Time({ at }: { at: string }) {
  const locale = useFormatLocale();
  return <time dateTime={at}>{new Date(at).toLocaleTimeString(locale, { timeStyle: 'medium' })}</time>;
}
