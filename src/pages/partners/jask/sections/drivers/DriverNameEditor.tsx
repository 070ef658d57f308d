/*
 * Edits the name and team that the roster gives one driver, and explains the name now on air.
 * Typed text is kept in a draft for each custId, together with the roster values it started from.
 * Saving sends only the changed fields along with those values; success drops the draft, so the
 * fields show the roster again, while a refusal keeps the text and shows an alert.
 */
import equal from 'fast-deep-equal';
import { useState } from 'react';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { Button } from '../../../../core/ui/Button.tsx';
import { Line } from '../../../../core/ui/Line.tsx';
import { TextField } from '../../../../core/ui/TextField.tsx';
import { useLeagueDraft } from '../../../../core/windows/useLeagueDraft.ts';
import { type DriverEdited, editRosterDriver } from '../../../../settings/setups/rosterCsvRow.ts';
import { RosterKey } from './RosterKey.tsx';
import type { DriverEntry } from './useDriverTable.ts';

type Names = DriverEntry['roster'];

/**
 * The two halves belong together: a change is measured against what the operator saw when
 * starting, even if the roster has changed since.
 */
interface Begun {
  readonly typed: Names;
  /** What the list said when the typing began. */
  readonly base: Names;
}

/**
 * Makes spacing irrelevant when comparing: "Ann  Lee " equals "Ann Lee". It is used for the
 * comparison only; what gets saved is the text as typed.
 */
const clean = (text: string) => text.replace(/\s+/g, ' ').trim();

/** The name and team that the operator's own list gives the driver. */
export function DriverNameEditor({ driver }: { driver: DriverEntry }) {
  const t = useTranslate();
  const { custId, roster, onAir, profile, inSession } = driver;
  const [begun, setBegun] = useLeagueDraft<Begun | null>(`jask.names.${custId}`, null);
  const [isBusy, setBusy] = useState(false);
  const [message, setMessage] = useState<{ text: string; isFault: boolean } | null>(null);

  // A draft typed back to its base counts as no draft, so the fields follow the roster again.
  // Otherwise `base` stays as it was at the first change.
  const { typed, base } = begun && !equal(begun.typed, begun.base) ? begun : { typed: roster, base: roster };
  // Each change stores the whole pair again, keeping the other field and the same base.
  const type = (change: Partial<Names>) => setBegun({ typed: { ...typed, ...change }, base });
  // Adding only a space at the end leaves this empty, so the save key stays disabled although a
  // draft exists.
  const changed = (['displayName', 'team'] as const).filter((key) => clean(typed[key]) !== clean(base[key]));
  const isChanged = changed.length > 0;
  const save = async () => {
    setBusy(true);
    setMessage(null);
    // If only the team was changed, this is an object with `team` alone, and the name is not sent.
    const fields = Object.fromEntries(changed.map((key) => [key, typed[key]]));
    // `finally` frees the key whether the call resolves or rejects.
    const answer = await editRosterDriver(custId, fields, base).finally(() => setBusy(false));
    if (answer.ok) setBegun(null);
    setMessage({
      text: t(answerKey(answer), { error: 'detail' in answer ? answer.detail : '' }),
      isFault: !answer.ok,
    });
  };
  return (
    <section className="form-group">
      <p>
        {t('control.jask.drivers.name.onAir')} <b>{onAir.name}</b>{' '}
        <span className="jask-soft">{t(`control.jask.drivers.name.from.${onAir.source}`)}</span>
      </p>
      <p className="form-note">
        {t(noteKey(driver), { name: profile?.displayName ?? '' })}{' '}
        {!inSession && t('control.jask.drivers.name.note.notInSession')}
      </p>
      <Line label={t('control.jask.drivers.name.rosterName')}>
        <TextField
          value={typed.displayName}
          placeholder={t('control.jask.drivers.name.rosterNamePh')}
          onChange={(displayName) => type({ displayName })}
        />
      </Line>
      <Line label={t('control.jask.drivers.name.team')}>
        <TextField value={typed.team} onChange={(team) => type({ team })} />
      </Line>
      <div className="jask-keys start">
        <Button disabled={!isChanged} busy={isBusy} onClick={() => void save()}>
          {t('control.jask.league.save')}
        </Button>
        <Button
          kind="quiet"
          disabled={!isChanged || isBusy}
          onClick={() => {
            // Dropping the draft is enough to reset both fields, since `typed` then falls back to
            // the roster.
            setBegun(null);
            setMessage(null);
          }}
        >
          {t('control.jask.cancel')}
        </Button>
      </div>
      {message && (
        <p
          className={`form-note ${message.isFault ? 'warn' : ''}`}
          role={message.isFault ? 'alert' : 'status'}
        >
          {message.text}
        </p>
      )}
      <p className="form-note">
        {profile?.shortName && `${t('control.jask.drivers.name.short', { name: profile.shortName })} `}
        {t('control.jask.drivers.name.how')} <RosterKey />
      </p>
    </section>
  );
}

/** Why the driver has this name on air. */
function noteKey({ onAir, profile }: DriverEntry): string {
  const own = profile?.displayName?.trim();
  // The first match wins, so an override outranks the source of the name. What remains is treated
  // as the roster: with "Al" in the profile and "Albert" on air the note is 'rosterWins', while
  // equal names or no profile name give 'roster'.
  const note = () => {
    if (onAir.isOverridden) return 'overridden';
    if (onAir.source === 'profile') return 'profileWins';
    if (onAir.source === 'sim') return 'sim';
    return own && own !== onAir.name ? 'rosterWins' : 'roster';
  };
  return `control.jask.drivers.name.note.${note()}`;
}

/**
 * The error code becomes the end of the text key, so each code that editRosterDriver returns needs
 * a text under that prefix.
 */
function answerKey(answer: DriverEdited): string {
  return answer.ok ? 'control.jask.drivers.name.saved' : `control.jask.drivers.name.err.${answer.error}`;
}
