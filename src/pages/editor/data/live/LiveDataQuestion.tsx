/*
 * Asks before an action on the stored tables runs: pressing the key anchors a dialog to it that
 * lists the changes, warns of fields that would be missed and offers cancel or confirm. The anchor
 * element doubles as the open flag, so null means closed. Confirming awaits `run`, and the dialog
 * goes only when that gives true; otherwise it stays and tells the fault that the store holds.
 * While `run` is pending, `close` does nothing.
 */
import { useEffect, useMemo, useRef, useState } from 'react';
import { useLanguage, useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button, type ButtonProps } from '../../../core/ui/Button.tsx';
import { Float } from '../../../core/ui/Float.tsx';
import { Message } from '../../../core/ui/Message.tsx';
import { useStore } from '../../state/store.ts';
import { customData, type Tables } from '../customDataStore.ts';
import { brokenFieldBindings, type UsersOf } from './brokenFieldBindings.ts';
import type { CustomDataChange } from './customDataChanges.ts';
import { customDataChangeText } from './customDataChangeText.ts';
import { customDataFaultText } from './customDataFaultText.ts';
import './liveTexts.ts';
import './live.css';

interface Props extends Pick<ButtonProps, 'kind' | 'icon' | 'size' | 'disabled'> {
  label: string;
  offAir?: string | undefined;
  /** What is special about this step, above the changes. */
  intro?: string;
  changes: readonly CustomDataChange[];
  confirmWords: string;
  /** What viewers will have. */
  next: Tables;
  /** What shows a field, to name it where the field is going. */
  usersOf: UsersOf | undefined;
  /**
   * Gives false for a failure and must not reject: `go` would then skip `setRunning(false)`, and
   * `close` would keep refusing.
   */
  run: () => Promise<boolean>;
  onDone?: (() => void) | undefined;
}

/** A key that says what viewers will see before it does anything. */
export function LiveDataQuestion({
  label,
  offAir,
  intro,
  changes,
  confirmWords,
  next,
  usersOf,
  run,
  onDone,
  ...key
}: Props) {
  const t = useTranslate();
  const language = useLanguage();
  // Wraps the key and is the anchor too. The key is the first button in it, so
  // `querySelector('button')` finds it when focus has to go back.
  const button = useRef<HTMLSpanElement>(null);
  const first = useRef<HTMLButtonElement>(null);
  const [anchor, setAnchor] = useState<Element | null>(null);
  const [isRunning, setRunning] = useState(false);
  const [hasFailed, setFailed] = useState(false);
  // Shown only together with `hasFailed`, so a fault that the store already held isn't blamed on
  // this step.
  const error = useStore(customData, ({ fault }) => fault?.error);
  const isOpen = anchor !== null;
  const stored = useStore(customData, (state) => state.stored);
  // Worked out only while the dialog is open. Without `usersOf` or stored tables the list is
  // empty. What it finds is a warning: the confirm key stays usable.
  const broken = useMemo(
    () =>
      isOpen && usersOf && stored
        ? brokenFieldBindings([stored.draft, stored.live.collections], next, usersOf)
        : [],
    [isOpen, stored, next, usersOf],
  );
  // Cancel takes the focus on opening, so Enter pressed straight away confirms nothing.
  useEffect(() => {
    if (isOpen) first.current?.focus();
  }, [isOpen]);

  // Clears the failure as well, or the next opening would begin with the old message.
  const close = () => {
    if (isRunning) return;
    setAnchor(null);
    setFailed(false);
  };
  const leave = () => {
    close();
    button.current?.querySelector('button')?.focus();
  };
  const go = async () => {
    setRunning(true);
    const isDone = await run();
    setRunning(false);
    setFailed(!isDone);
    if (!isDone) return;
    setAnchor(null);
    button.current?.querySelector('button')?.focus();
    onDone?.();
  };
  const league = { league: offAir ?? '' };
  // Only undefined means on air: an empty `offAir` still picks the texts that end in "Other".
  const suffix = offAir === undefined ? '' : 'Other';
  const title = t(`control.myData.confirm.title${suffix}`, league);
  return (
    <span ref={button} className="live-data">
      <Button
        {...key}
        disabled={key.disabled && !isOpen}
        aria-expanded={isOpen}
        aria-haspopup="dialog"
        onClick={() => (isOpen ? close() : setAnchor(button.current))}
      >
        {label}
      </Button>
      {anchor && (
        <Float
          anchor={anchor}
          placement="bottom-end"
          staysOnBlur
          onClose={close}
          role="dialog"
          aria-label={title}
          className="live-data-question"
          onKeyDown={(event) => {
            if (event.key !== 'Escape') return;
            // Keeps handlers further up from acting on the same Escape.
            event.stopPropagation();
            leave();
          }}
        >
          <h2>{title}</h2>
          {intro && <p>{intro}</p>}
          {changes.length > 0 && (
            <>
              <p>{t(`control.myData.confirm.body${suffix}`, league)}</p>
              <ul>
                {changes.map((one) => {
                  const text = customDataChangeText(one, t, language);
                  return <li key={text}>{text}</li>;
                })}
              </ul>
            </>
          )}
          {broken.map(({ table, field, users }) => (
            <Message key={`${table} ${field}`}>
              {t('control.myData.confirm.broken', {
                table,
                field,
                users: users.map(({ name }) => name).join(', '),
              })}
            </Message>
          ))}
          {hasFailed && error && <Message>{customDataFaultText(error, t)}</Message>}
          <div className="live-data-keys">
            <Button ref={first} kind="quiet" disabled={isRunning} onClick={leave}>
              {t('control.te.cancel')}
            </Button>
            <Button kind="primary" busy={isRunning} onClick={() => void go()}>
              {confirmWords}
            </Button>
          </div>
        </Float>
      )}
    </span>
  );
}
