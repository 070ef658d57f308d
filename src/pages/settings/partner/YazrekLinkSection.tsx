/*
 * Lets the operator link a league on the outside scoring service: enter a key, pick or type the
 * organisation and series, test the link and switch it on. All parts draw on one link object from
 * useYazrekLink, which holds the typed key, the fields, the requests under way and their results,
 * so what is entered in one part decides which buttons work in another. The parts themselves keep
 * no state. The stored side comes separately as the state, which must be known before anything is
 * drawn.
 */
import type { YazrekState } from '#common/domain/bridge/scoring.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useSocketState } from '../../core/live/sessionHooks.ts';
import { useFormatLocale, useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Empty } from '../../core/ui/Empty.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { Message } from '../../core/ui/Message.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { Toggle } from '../../core/ui/Toggle.tsx';
import { useYazrekLink, type YazrekLink } from './useYazrekLink.ts';
import { YazrekDiagnosis } from './YazrekDiagnosis.tsx';
import './partnerTexts.ts';
import './partner.css';

/** A league that is scored on the outside service: its standings, roster and calendar on air. */
export function YazrekLinkSection() {
  const t = useTranslate();
  // Without this bridge method there is nothing to link, and a note says so. The link hook sits in
  // the inner component, so it doesn't run at all in that case and the early return skips no hook.
  if (!getBridge().getYazrekState)
    return <Empty icon="trophy" fact={t('control.settings.yazrek.elsewhere')} />;
  return <Linked />;
}

function Linked() {
  const t = useTranslate();
  const link = useYazrekLink();
  const { state, note } = link;
  // Until the state is known nothing is drawn, not even an empty form.
  if (!state) return null;
  // Made-up seasons and developers' keys are on air whatever the switch says.
  const isHeldOnAir = !state.enabled && state.status.state !== 'off';
  return (
    <div className="set-section yz-link">
      <p className="set-note">{t('control.settings.yazrek.intro')}</p>
      {!state.encryptionAvailable && <Message>{t('control.settings.yazrek.noEncryption')}</Message>}
      {!state.isAddressFixed && (
        <Line
          size="l"
          label={t('control.settings.yazrek.address.label')}
          hint={t('control.settings.yazrek.address.hint')}
        >
          <TextField
            wide
            className="set-classname-inp"
            placeholder="https://…"
            value={state.address ?? ''}
            disabled={link.isBusy}
            onCommit={link.setAddress}
          />
        </Line>
      )}
      <KeyField link={link} state={state} />
      <SeriesFields link={link} state={state} />
      {note &&
        (note.ok ? (
          <p className="set-note ok" role="status">
            {note.text}
          </p>
        ) : (
          <Message>{note.text}</Message>
        ))}
      <TestField link={link} state={state} />
      <Line
        size="l"
        label={t('control.settings.yazrek.enable.label')}
        hint={t('control.settings.yazrek.enable.hint')}
      >
        <Toggle
          label={t('control.settings.yazrek.enable.toggle')}
          on={state.enabled || isHeldOnAir}
          disabled={!state.maskedKey || link.isBusy || isHeldOnAir}
          onChange={link.enable}
        />
      </Line>
      <StatusField link={link} state={state} />
    </div>
  );
}

/**
 * State is passed beside the link because it has been checked for null by then; the parts can use
 * it without checking again.
 */
interface PartProps {
  link: YazrekLink;
  state: YazrekState;
}

/**
 * A stored key is shown masked, with buttons to replace or forget it. The entry field appears when
 * there is no stored key or while one is being replaced, and just in the second case is there a
 * button to keep the old one.
 */
function KeyField({ link, state: { maskedKey } }: PartProps) {
  const t = useTranslate();
  // The typed key lives in the link and not in this part, because the search, save and test
  // buttons elsewhere depend on it too.
  const { key, setKey, isReplacing, replaceKey, isBusy, forget } = link;
  return (
    <Line
      size="l"
      label={t('control.settings.yazrek.key.label')}
      hint={t('control.settings.yazrek.key.hint')}
    >
      {maskedKey && !isReplacing ? (
        <>
          <code>{maskedKey}</code>
          <Button disabled={isBusy} onClick={() => replaceKey(true)}>
            {t('control.settings.yazrek.key.replace')}
          </Button>
          <Button kind="warn" disabled={isBusy} onClick={() => void forget()}>
            {t('control.settings.yazrek.key.forget')}
          </Button>
        </>
      ) : (
        <>
          <TextField
            type="password"
            className="set-classname-inp"
            autoComplete="off"
            spellCheck={false}
            label={t('control.settings.yazrek.key.aria')}
            placeholder={t('control.settings.yazrek.key.placeholder')}
            value={key}
            disabled={isBusy}
            onChange={setKey}
          />
          {maskedKey && (
            <Button kind="quiet" onClick={() => replaceKey(false)}>
              {t('control.settings.yazrek.key.keep')}
            </Button>
          )}
        </>
      )}
    </Line>
  );
}

/**
 * Offers organisation and series either as drop-downs filled by a search or as plain text fields.
 * Both ways write to the same fields, so saving works alike for either.
 */
function SeriesFields({ link, state }: PartProps) {
  const t = useTranslate();
  // The name of the request under way marks its own button as busy, while any request under way
  // blocks both the search and the test.
  const { discovery, isManual, fields, setFields, isBusy, looking, lookupError } = link;
  // Picking another organisation from the list clears the series, since the old one belongs to the
  // organisation before. Typing an organisation by hand leaves the series as it is.
  const { organizationId, seriesId } = fields;
  // A key just typed counts before it is stored, but one made of blanks doesn't.
  const hasKey = link.key.trim() !== '' || state.maskedKey !== null;
  // Empty before a search, after a failed one, when the operator chose to type by hand, and when
  // the search found nothing. In all these cases the text fields are shown, so a failed search
  // never blocks the way.
  const found = discovery?.ok && !isManual ? discovery.organizations : [];
  // Undefined when the id in the fields isn't among those found. The drop-down then shows its
  // "choose" entry, and the series can't be picked until an organisation is.
  const organization = found.find((one) => one.organizationId === organizationId);
  const orgLabel = t('control.settings.yazrek.org.label');
  const seriesLabel = t('control.settings.yazrek.series.label');
  return (
    <>
      <Line
        size="l"
        label={t('control.settings.yazrek.discover.label')}
        hint={t('control.settings.yazrek.discover.hint')}
      >
        <Button
          busy={looking === 'discover'}
          disabled={isBusy || looking !== null || !hasKey}
          onClick={link.discover}
        >
          {t(`control.settings.yazrek.discover.${looking === 'discover' ? 'busy' : 'go'}`)}
        </Button>
        {found.length > 0 && (
          <Button kind="quiet" onClick={link.typeByHand}>
            {t('control.settings.yazrek.discover.manual')}
          </Button>
        )}
        {discovery && !discovery.ok && <ErrorLines {...discovery} />}
        {discovery?.ok && discovery.organizations.length === 0 && (
          <Message>{t('control.settings.yazrek.discover.none')}</Message>
        )}
        {lookupError && <Message>{lookupError}</Message>}
      </Line>
      <Line size="l" label={orgLabel} hint={t('control.settings.yazrek.org.hint')}>
        {found.length > 0 ? (
          <Select
            value={organization ? organizationId : ''}
            disabled={isBusy}
            options={[
              { value: '', label: t('control.settings.yazrek.org.choose') },
              ...found.map(({ organizationId: value, name: label }) => ({ value, label })),
            ]}
            onChange={(id) => setFields({ organizationId: id, seriesId: '' })}
          />
        ) : (
          <TextField
            className="set-classname-inp"
            value={organizationId}
            disabled={isBusy}
            onChange={(id) => setFields({ ...fields, organizationId: id })}
          />
        )}
      </Line>
      <Line size="l" label={seriesLabel} hint={t('control.settings.yazrek.series.hint')}>
        {found.length > 0 ? (
          <Select
            value={organization?.series.some((one) => one.seriesId === seriesId) ? seriesId : ''}
            disabled={isBusy || !organization}
            options={[
              { value: '', label: t('control.settings.yazrek.series.choose') },
              ...(organization?.series ?? []).map(({ seriesId: value, name, leagueId, status }) => ({
                value,
                label: `${name}${leagueId ? ` — iRacing league ${leagueId}` : ''}${status ? ` · ${status}` : ''}`,
              })),
            ]}
            onChange={(id) => setFields({ ...fields, seriesId: id })}
          />
        ) : (
          <TextField
            className="set-classname-inp"
            value={seriesId}
            disabled={isBusy}
            onChange={(id) => setFields({ ...fields, seriesId: id })}
          />
        )}
        <Button
          kind="primary"
          busy={isBusy}
          disabled={!organizationId.trim() || !seriesId.trim() || !hasKey}
          onClick={() => void link.save()}
        >
          {t(`control.settings.yazrek.${isBusy ? 'saving' : 'save'}`)}
        </Button>
        {organization?.seriesError && <Message>{organization.seriesError}</Message>}
      </Line>
    </>
  );
}

/**
 * Runs the diagnosis and shows its report below the button. Unlike saving, it asks for a series
 * but not for an organisation.
 */
function TestField({ link, state }: PartProps) {
  const t = useTranslate();
  const { looking, isBusy, diagnosis, fields } = link;
  // The same rule as for the search: a typed key will do, so the test can be started before
  // anything is saved.
  const hasKey = link.key.trim() !== '' || state.maskedKey !== null;
  return (
    <Line
      size="l"
      label={t('control.settings.yazrek.diag.label')}
      hint={t('control.settings.yazrek.diag.hint')}
    >
      <Button
        busy={looking === 'diagnose'}
        disabled={isBusy || looking !== null || !hasKey || !fields.seriesId.trim()}
        onClick={() => void link.diagnose()}
      >
        {t(`control.settings.yazrek.diag.${looking === 'diagnose' ? 'busy' : 'go'}`)}
      </Button>
      {diagnosis && <YazrekDiagnosis report={diagnosis} />}
    </Line>
  );
}

/**
 * Shows how the link is doing now, with a button to refresh it. The refresh needs a stored key; a
 * typed one isn't enough here.
 */
function StatusField({ link, state: { status, maskedKey } }: PartProps) {
  const t = useTranslate();
  const locale = useFormatLocale();
  // A last success of 0 stands for none yet and gives the "never" text instead of a time of day.
  const {
    driverCount: drivers,
    classCount: classes,
    seriesName,
    seasonName,
    skippedCount,
    lastOkAt,
  } = status;
  const { lost } = useSocketState();
  // A lost socket outranks the reported state, because the last status may be out of date by then.
  // A link last known as live thus shows the lost message and not the ok line.
  const state = lost ? 'lost' : status.state;
  const text = t(`control.settings.yazrek.state.${state}`);
  // Goes after the driver counts, so without drivers it isn't shown either. If both names are
  // missing, the dash before it is left out too.
  const season = [seriesName, seasonName].filter(Boolean).join(' · ');
  return (
    <Line
      size="l"
      label={t('control.settings.yazrek.status.label')}
      hint={t('control.settings.yazrek.status.hint')}
    >
      <Button busy={link.isBusy} disabled={!maskedKey} onClick={link.refresh}>
        {t(`control.settings.yazrek.${link.isBusy ? 'refreshing' : 'refresh'}`)}
      </Button>
      {state === 'lost' || state === 'stale' || state === 'error' ? (
        <Message>{text}</Message>
      ) : (
        <p className={`set-note yz-row ${state === 'live' ? 'ok' : ''}`} role="status">
          {text}
        </p>
      )}
      {drivers > 0 && (
        <p className="set-note yz-row">
          {t('control.settings.yazrek.counts', { drivers, classes })}
          {season && ` — ${season}`}
        </p>
      )}
      {skippedCount > 0 && <Message>{t('control.settings.yazrek.skipped', { n: skippedCount })}</Message>}
      <ErrorLines {...status} />
      <p className="set-note yz-row">
        {lastOkAt > 0
          ? t('control.settings.yazrek.lastOk', { time: new Date(lastOkAt).toLocaleTimeString(locale) })
          : t('control.settings.yazrek.never')}{' '}
        {t('control.settings.yazrek.lastRound')}
      </p>
    </Line>
  );
}

/**
 * Codes that have an advice text of their own. A new code needs an entry here as well as its text;
 * until then just the service's words are shown.
 */
const errorCodes = [
  'noKey',
  'auth',
  'notFound',
  'rateLimit',
  'server',
  'schema',
  'badBody',
  'network',
  'empty',
];

/** What the operator can do about it, and what the service said. */
function ErrorLines({ error, errorCode }: { error: string | null; errorCode: string | null }) {
  // With the code "auth" and an error text, the advice is the message and the error stands below
  // it as a hint. With an unlisted code the error itself becomes the message, and if there is no
  // error text either, nothing is drawn.
  const t = useTranslate();
  const advice = errorCode && errorCodes.includes(errorCode) && t(`control.settings.yazrek.err.${errorCode}`);
  if (!advice && !error) return null;
  return (
    <>
      <Message>{advice || error}</Message>
      {advice && error && <p className="set-field-hint yz-row">{error}</p>}
    </>
  );
}
