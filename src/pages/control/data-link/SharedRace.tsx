/*
 * Starts, shows and ends the sharing of this machine's race. The status prop decides between the
 * form and the running share; both hand their bridge calls to one `run`, which keeps the busy mark
 * and the last failure for the whole section. Results aren't written into local state: what is
 * displayed changes when the next status comes in. A failure takes the place of the waiting
 * message, so that the two never stand together.
 */
import { useState } from 'react';
import { type DataLinkSenderStatus, LINK_PORT, type LinkRole } from '#common/domain/bridge/dataLink.ts';
import { messageOf } from '#common/lib/messageOf.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { pluralText } from '../../core/texts/translate.ts';
import { useLanguage, useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { ConfirmButton } from '../../core/ui/ConfirmButton.tsx';
import { CopyButton } from '../../core/ui/CopyButton.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { LinkRow } from '../../core/ui/LinkRow.tsx';
import { Message } from '../../core/ui/Message.tsx';
import { Segments } from '../../core/ui/Segments.tsx';
import { TextField } from '../../core/ui/TextField.tsx';

/**
 * The short form has no name, code or port, so the code below asks with `in` before it reads one
 * of them.
 */
type Shared = DataLinkSenderStatus | { active: false };

/** Lets other machines show this one's race. */
export function SharedRace({ shared }: { shared: Shared }) {
  const [isBusy, setBusy] = useState(false);
  const [failure, setFailure] = useState<string | null>(null);
  const t = useTranslate();
  // Takes a promise that has already been started, or undefined where the bridge lacks the method.
  // A rejection is caught and kept as text, so the busy mark is cleared either way and callers can
  // drop the returned promise with `void`.
  const run = async (action: Promise<unknown> | undefined) => {
    setBusy(true);
    setFailure(null);
    await action?.catch((error: unknown) => setFailure(messageOf(error)));
    setBusy(false);
  };
  // Having a code isn't enough: the share must also be active. A share that waits for its port can
  // carry a name and port while `active` is false, and then gets the form together with the
  // waiting message.
  const isOn = 'code' in shared && shared.active;
  return (
    <section className="dl-part">
      {isOn ? <Sharing shared={shared} run={run} /> : <ShareForm shared={shared} run={run} isBusy={isBusy} />}
      {'isWaiting' in shared && failure === null && (
        <Message>
          {t('control.dataLink.share.waits', { port: shared.port })} {t('control.dataLink.share.waits.fix')}
        </Message>
      )}
      {failure !== null && <Message>{failureText(failure, t)}</Message>}
    </section>
  );
}

function failureText(failure: string, t: Translate): string {
  // Finds the port between a colon and the error code: "…:7874: listen EADDRINUSE…" gives 7874.
  // Where nothing matches, `exec` returns null, the empty array leaves `port` undefined, and the
  // general text is used.
  const [, port] = /:(\d+): .*EADDRINUSE/.exec(failure) ?? [];
  return port ? t('control.dataLink.share.portTaken', { port }) : t('control.dataLink.failed');
}

type Run = (action: Promise<unknown> | undefined) => Promise<void>;

function ShareForm({ shared, run, isBusy }: { shared: Shared; run: Run; isBusy: boolean }) {
  const t = useTranslate();
  // The status gives the name only its first value. A status that arrives later doesn't overwrite
  // what has been typed since.
  const [name, setName] = useState('name' in shared ? shared.name : '');
  const [role, setRole] = useState<LinkRole>('live');
  return (
    <>
      <h3>{t('control.dataLink.share.title')}</h3>
      <p className="set-field-hint">{t('control.dataLink.share.hint')}</p>
      <form
        className="dl-form"
        onSubmit={(event) => {
          // Without this the browser would submit the form itself and load the page anew.
          event.preventDefault();
          void run(getBridge().dataLinkStart?.({ name, role }));
        }}
      >
        <TextField
          label={t('control.dataLink.share.name')}
          placeholder={t('control.dataLink.share.name')}
          maxLength={80}
          value={name}
          onChange={setName}
        />
        <RoleChoice role={role} onChange={setRole} />
        <Button type="submit" kind="primary" busy={isBusy}>
          {t('control.dataLink.share')}
        </Button>
      </form>
    </>
  );
}

function Sharing({ shared, run }: { shared: DataLinkSenderStatus; run: Run }) {
  const t = useTranslate();
  const language = useLanguage();
  const { name, code, host, port, receivers, role, firewall, firewallError } = shared;
  // The port is written out only where it differs from `LINK_PORT`: host `simroom` on such a port
  // 7999 gives `simroom:7999`, on `LINK_PORT` just `simroom`. The copy button hands out the same
  // text.
  const address = port === LINK_PORT ? host : `${host}:${port}`;
  // The text for one or for several receivers, chosen by the language's plural rules. Zero never
  // gets this far, since it has a sentence of its own.
  const shownBy = { one: 'control.dataLink.share.shown.one', other: 'control.dataLink.share.shown.other' };
  return (
    <>
      <LinkRow
        icon="broadcast"
        fact={t('control.dataLink.share.on', { name })}
        note={receivers > 0 ? pluralText(language, receivers, shownBy) : t('control.dataLink.share.nobody')}
      >
        <ConfirmButton
          words={t('control.dataLink.share.stop')}
          onConfirm={() => void run(getBridge().dataLinkStop?.())}
        />
      </LinkRow>
      {firewall === 'missing' && <Message>{t('control.dataLink.firewall.missing')}</Message>}
      {firewall === 'error' && (
        <Message>{t('control.dataLink.firewall.error', { error: firewallError ?? '' })}</Message>
      )}
      <Line size="l" label={t('control.dataLink.code')} hint={t('control.dataLink.share.codeHint')}>
        <output className="dl-code">{code}</output>
        <CopyButton text={code ?? ''} aria-label={t('control.dataLink.copyCode')} />
      </Line>
      {host && (
        <Line size="l" label={t('control.dataLink.address')} hint={t('control.dataLink.share.addressHint')}>
          <output className="dl-address">{address}</output>
          <CopyButton text={address} aria-label={t('control.dataLink.copyAddress')} />
        </Line>
      )}
      <Line size="l" label={t('control.dataLink.role')}>
        <RoleChoice
          role={role ?? 'live'}
          onChange={(next) => void run(getBridge().dataLinkSetRole?.(next))}
        />
      </Line>
    </>
  );
}

/** Tells the machines apart where several share their race. */
function RoleChoice({ role, onChange }: { role: LinkRole; onChange: (role: LinkRole) => void }) {
  // Holds no choice itself. The form keeps the role until it is submitted, while a running share
  // sends each change to the bridge and shows the new role once the status reports it.
  const t = useTranslate();
  return (
    <Segments<LinkRole>
      label={t('control.dataLink.role')}
      value={role}
      choices={[
        { value: 'live', label: t('control.dataLink.role.live') },
        { value: 'replay', label: t('control.dataLink.role.replay') },
        { value: 'spare', label: t('control.dataLink.role.spare') },
      ]}
      onChange={onChange}
    />
  );
}
