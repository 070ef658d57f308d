/*
 * Shows the chat log as threads, with a form below for writing and replying. The log comes from
 * the bridge's status, and a sent message isn't added here but appears when that status brings it.
 * The epoch ties everything together: it goes with each message and acknowledgement, keys the
 * reply target and clears old errors when it changes. The draft and the target are kept state,
 * while the error and the sending mark belong to this mounted panel.
 */
import { useEffect, useRef, useState } from 'react';
import type { StewardChatEntry } from '#common/domain/bridge/relay.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useBridgeStatus } from '../../core/bridge/useBridgeStatus.ts';
import { useDataLink } from '../../core/bridge/useDataLink.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Empty } from '../../core/ui/Empty.tsx';
import { Message } from '../../core/ui/Message.tsx';
import { Panel } from '../../core/ui/Panel.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { useKeptState } from '../../core/ui/useKeptState.ts';
import { hasControlPage, openControlPage } from '../../core/windows/controlNavigation.ts';
import { askRoom } from '../cloud-timing/manageRoom.ts';
import { roomErrorText } from '../cloud-timing/roomWords.ts';
import { chatThreads } from './chatThreads.ts';
import { StewardChatMessage } from './StewardChatMessage.tsx';
import './stewardChatTexts.ts';
import './stewardChat.css';

/** The service takes no longer ones. */
const MAX_LETTERS = 512;
/**
 * Cuts only the quote above the field. The target itself stays whole, and only its id is sent.
 */
const QUOTED_LETTERS = 60;

/** The operator's side of the chat with the stewards of the open room. */
export function StewardChatPanel() {
  const t = useTranslate();
  const { relayStewardChat, onRelayStewardChat, relaySendOperatorChat, relayAcknowledgeStewardChat } =
    getBridge();
  const [chat] = useBridgeStatus(relayStewardChat, onRelayStewardChat);
  const isLinked = useDataLink() !== null;
  // With a data link in place, the empty panel points elsewhere and doesn't offer the way to the
  // room page.
  const noRoom = isLinked ? 'control.steward.elsewhere' : 'control.steward.noRoom';
  const { epoch = '', entries = [] } = chat ?? {};
  // The draft has one key for all rooms and so outlives a change of room. The target's key holds
  // the epoch, since an entry of one chat can't be answered in another.
  const [text, setText] = useKeptState('steward-chat.text', '');
  const [target, setTarget] = useKeptState<StewardChatEntry | null>(`steward-chat.target.${epoch}`, null);
  const [error, setError] = useState<string | null>(null);
  const [isSending, setSending] = useState(false);
  const end = useRef<HTMLDivElement>(null);
  const field = useRef<HTMLFormElement>(null);

  // An error about the former chat says nothing about the new one.
  useEffect(() => setError(null), [epoch]);
  // Follows the id of the last entry, not the list, so an acknowledgement that changes an older
  // entry doesn't scroll the log away from what is being read.
  useEffect(() => {
    end.current?.scrollIntoView({ block: 'nearest' });
  }, [entries.at(-1)?.id, epoch]);

  // The field is reached through the form, so the operator can type his answer straight after
  // choosing the message.
  const reply = (entry: StewardChatEntry) => {
    setTarget(entry);
    field.current?.querySelector('input')?.focus();
  };
  const send = async () => {
    const words = text.trim();
    // Blank text is never sent, and a second submit while one is under way is dropped, so a
    // message doesn't go out twice.
    if (!words || isSending) return;
    setSending(true);
    // A bridge without this method and a call that fails both end as undefined, which is shown as
    // 'unreachable' below. Catching here also makes sure that the sending mark is taken off again.
    const answer = await relaySendOperatorChat?.(epoch, words, target?.id).catch(() => undefined);
    setSending(false);
    // Text and target stay as they are, so the operator can try again without retyping.
    if (!answer?.ok) return setError(answer?.error || 'unreachable');
    setError(null);
    // He may have gone on writing meanwhile.
    setText((now) => (now === text ? '' : now));
    // Likewise a target chosen while the message was on its way is kept for the next one.
    setTarget((now) => (now === target ? null : now));
  };

  return (
    <Panel
      id="steward-chat"
      bodyClass="stw-log"
      foot={
        <form
          ref={field}
          className="stw-composer"
          onSubmit={(event) => {
            // Without this the browser would submit the form itself and reload the page.
            event.preventDefault();
            void send();
          }}
        >
          {target && (
            <p className="stw-target">
              <span className="ui-cut">
                <b>{t('control.steward.replyingTo', { name: target.senderLabel })}</b>
                {` — ${target.text.slice(0, QUOTED_LETTERS)}`}
              </span>
              <Button
                size="s"
                kind="quiet"
                icon="x"
                label={t('control.steward.replyCancel')}
                onClick={() => setTarget(null)}
              />
            </p>
          )}
          {error && <Message>{roomErrorText(t, error)}</Message>}
          <TextField
            wide
            label={t('control.steward.composerPlaceholder')}
            placeholder={t('control.steward.composerPlaceholder')}
            maxLength={MAX_LETTERS}
            disabled={!epoch}
            value={text}
            onChange={setText}
            onKeyDown={(event) => event.key === 'Escape' && setTarget(null)}
          />
          <Button type="submit" kind="primary" busy={isSending} disabled={!epoch || !text.trim()}>
            {t('control.steward.send')}
          </Button>
        </form>
      }
    >
      {entries.length === 0 && (
        <Empty
          icon="message-2"
          fact={t(epoch ? 'control.steward.empty' : noRoom)}
          action={
            !epoch &&
            !isLinked &&
            hasControlPage('cloud') && (
              <Button onClick={() => openControlPage('cloud')}>{t('control.steward.toRoom')}</Button>
            )
          }
        />
      )}
      <div className="stw-threads">
        {chatThreads(entries).map(({ first, replies }) => (
          <section key={first.id} className="stw-thread">
            {[first, ...replies].map((entry) => (
              <StewardChatMessage
                key={entry.id}
                e={entry}
                t={t}
                onReply={reply}
                onAcknowledge={({ id }) => void askRoom(t, relayAcknowledgeStewardChat?.(epoch, id))}
              />
            ))}
          </section>
        ))}
        <div ref={end} />
      </div>
    </Panel>
  );
}
