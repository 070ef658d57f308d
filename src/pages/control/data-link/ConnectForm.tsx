/*
 * Connects this machine to a sender, picked from those heard on the network or typed as an
 * address, with a code. The list and the address field share one text: a click on a row writes the
 * sender's address into the field, and the row whose address equals the field is shown as
 * selected. Submitting parses that text, asks the bridge and shows a refusal below the form.
 * Address and code are kept outside the component and cleared only after a connection.
 */
import { type FormEvent, useEffect, useState } from 'react';
import {
  type DataLinkReceiverStatus,
  LINK_PORT,
  type LinkAnswer,
  type LinkSenderEntry,
} from '#common/domain/bridge/dataLink.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Badge } from '../../core/ui/Badge.tsx';
import { Button } from '../../core/ui/Button.tsx';
import { Message } from '../../core/ui/Message.tsx';
import { Row } from '../../core/ui/Row.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { useKeptState } from '../../core/ui/useKeptState.ts';

/**
 * Besides the answers of the other machine: 'address' is text that can't be parsed, found before
 * anything is sent, and 'failed' is a call that threw.
 */
type Refusal = Exclude<LinkAnswer, 'ok'> | 'address' | 'failed';

/** Chooses the machine whose race is shown here, among those that are heard or by its address. `lost`: the one so far. */
export function ConnectForm({ lost }: { lost?: DataLinkReceiverStatus }) {
  const t = useTranslate();
  const senders = useSenders();
  // Null means that nobody has chosen yet, which is different from a field that was emptied.
  const [address, setAddress] = useKeptState<string | null>('data-link.address', null);
  const [code, setCode] = useKeptState('data-link.code', '');
  const [isBusy, setBusy] = useState(false);
  const [refusal, setRefusal] = useState<Refusal | null>(null);
  // It may have another address by now. Without one, a sender that is alone is meant.
  const meant = lost
    ? (senders.find(({ senderId }) => senderId === lost.senderId) ?? lost)
    : senders.length === 1 && senders[0];
  // While address is null the field follows the sender that is meant, even if its address changes.
  // An emptied field stays empty and isn't filled again, which is why this is ?? and not ||. With
  // two senders and none lost there is no suggestion.
  const chosen = address ?? (meant ? addressOf(meant) : '');

  const send = async (event: FormEvent) => {
    event.preventDefault();
    const target = readAddress(chosen);
    if (!target) return setRefusal('address');
    // The name comes from the list when the text is exactly a sender's address, otherwise the host
    // stands in for it.
    const name = senders.find((sender) => addressOf(sender) === chosen)?.name ?? target.host;
    setBusy(true);
    setRefusal(null);
    try {
      const answer = await getBridge().dataLinkConnect?.({ ...target, code, name });
      // A refusal leaves address and code in place for another try. The finally block still runs
      // after this return, so the button doesn't stay busy.
      if (answer && answer !== 'ok') return setRefusal(answer);
      // Back to following the sender that is meant. The code has to be cleared by hand, as kept
      // state outlasts the form.
      setAddress(null);
      setCode('');
    } catch {
      setRefusal('failed');
    } finally {
      setBusy(false);
    }
  };

  return (
    <form className="dl-connect" onSubmit={send}>
      {senders.length === 0 ? (
        <p className="dl-none" role="status">
          {t('control.dataLink.from.none')}
        </p>
      ) : (
        <fieldset className="dl-senders" aria-label={t('control.dataLink.from.found')}>
          {senders.map((sender) => {
            // Key, selection and field text all use this one form, so they have to come from
            // addressOf.
            const own = addressOf(sender);
            return (
              <Row
                key={own}
                icon="plug-connected"
                selected={own === chosen}
                aria-pressed={own === chosen}
                end={sender.role && <Badge>{t(`control.dataLink.role.${sender.role}`)}</Badge>}
                onClick={() => setAddress(own)}
              >
                {sender.name} <small>{own}</small>
              </Row>
            );
          })}
        </fieldset>
      )}
      <div className="dl-form">
        <TextField
          label={t('control.dataLink.address')}
          placeholder={t('control.dataLink.address')}
          maxLength={255}
          value={chosen}
          onChange={setAddress}
        />
        <TextField
          className="dl-code-field"
          label={t('control.dataLink.code')}
          placeholder={t('control.dataLink.code')}
          autoComplete="off"
          spellCheck={false}
          maxLength={64}
          value={code}
          onChange={(typed) => setCode(typed.toUpperCase())}
        />
        <Button type="submit" kind="primary" busy={isBusy} disabled={!chosen || !code.trim()}>
          {t('control.dataLink.connect')}
        </Button>
      </div>
      {refusal && (
        <div ref={bringIntoView}>
          <Message>
            {t(refusal === 'failed' ? 'control.dataLink.failed' : `control.dataLink.refused.${refusal}`)}
          </Message>
        </div>
      )}
    </form>
  );
}

/** The form ends a low panel: what stands below it would not be seen. */
function bringIntoView(element: Element | null): void {
  // As a ref it is called when the message appears, and with null when it goes. Being defined
  // outside the component it stays the same function, so typing in the form doesn't scroll again.
  element?.scrollIntoView?.({ block: 'nearest' });
}

/** The machines that are heard, while this is shown. */
function useSenders(): readonly LinkSenderEntry[] {
  const [senders, setSenders] = useState<readonly LinkSenderEntry[]>([]);
  useEffect(() => {
    const { dataLinkBrowse, onDataLinkSenders } = getBridge();
    // Listens before browsing starts, so the first report can't be missed.
    const stop = onDataLinkSenders?.(setSenders);
    const browse = (on: boolean) => void dataLinkBrowse?.(on).catch(() => {});
    browse(true);
    // Ends in the same order: first the listener, then the browsing, so no late list reaches a
    // form that is gone.
    return () => {
      stop?.();
      browse(false);
    };
  }, []);
  return senders;
}

function addressOf({ host, port }: Pick<LinkSenderEntry, 'host' | 'port'>): string {
  // The usual port is left out, and readAddress puts it back. The two must agree, or a clicked row
  // would connect to another port than the one heard.
  return port === LINK_PORT ? host : `${host}:${port}`;
}

function readAddress(text: string): { host: string; port: number } | null {
  // 'sim-pc:9000' gives host 'sim-pc' and port 9000; 'sim-pc' alone gets LINK_PORT. Text with a
  // space inside or a second colon doesn't match, leaves host undefined and gives null.
  const [, host, port = String(LINK_PORT)] = /^([\w.-]+)(?::(\d{1,5}))?$/.exec(text.trim()) ?? [];
  return host ? { host, port: Number(port) } : null;
}
