/*
 * Turns the stewards' chat into one alert for the operator. openAlerts filters the entries, and
 * the component shows the first of them with a count of the rest, beeps once for it and can
 * acknowledge it through the relay. Which messages have beeped is kept for the whole window, so it
 * outlasts the component.
 */
import { useEffect } from 'react';
import type { StewardChat, StewardChatEntry } from '#common/domain/bridge/relay.ts';
import { getBridge } from '../../../core/bridge/getBridge.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { askRoom } from '../../cloud-timing/manageRoom.ts';
import { playAlertBeep } from './cueSounds.ts';

const MAX_TEXT = 80;

/** Messages that this window has beeped for. */
const heard = new Set<string>();

/** The important messages that nobody has answered for yet, the newest first. */
export function openAlerts(chat: StewardChat | null): StewardChatEntry[] {
  // The time is compared with undefined, so even an acknowledgement at 0 would close the message.
  const isOpen = ({ important, fromOperator, ackedAtMs }: StewardChatEntry) =>
    important && !fromOperator && ackedAtMs === undefined;
  // filter makes a new array, so reversing it in place leaves the chat's own entries in their
  // order.
  return (chat?.entries ?? []).filter(isOpen).reverse();
}

interface Props {
  epoch: string;
  /** At least one. */
  alerts: readonly StewardChatEntry[];
  /** Absent while there is no chat panel. */
  onOpen?: () => void;
}

/** Somebody in the stewards' chat needs the operator. */
export function StewardChatAlert({ epoch, alerts, onOpen }: Props) {
  const t = useTranslate();
  const [newest] = alerts;
  const id = newest?.id;
  // The strip can go and come back when something more urgent takes its place; the set keeps the
  // same message from beeping again. The epoch is part of the name because an id alone could
  // repeat in another epoch.
  useEffect(() => {
    const name = `${epoch}:${id}`;
    if (id === undefined || heard.has(name)) return;
    heard.add(name);
    playAlertBeep();
  }, [epoch, id]);
  if (!newest) return null;
  const { text, senderLabel } = newest;
  // Three open alerts give " (+2)", as the newest is shown itself.
  const more = alerts.length > 1 ? ` (+${alerts.length - 1})` : '';
  return (
    <div className="ck-place ck-strip wait" role="alert">
      <b className="ui-cut">
        {t('control.steward.alertTitle', { name: senderLabel })}
        {more}
      </b>
      <span className="ck-text ui-cut" title={text}>
        {text.length > MAX_TEXT ? `${text.slice(0, MAX_TEXT)}…` : text}
      </span>
      {onOpen && (
        <Button size="s" onClick={onOpen}>
          {t('control.steward.openChat')}
        </Button>
      )}
      <Button
        size="s"
        onClick={() => void askRoom(t, getBridge().relayAcknowledgeStewardChat?.(epoch, newest.id))}
      >
        {t('control.steward.acknowledge')}
      </Button>
    </div>
  );
}
