import { useDeferredValue, useMemo } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useStore } from '../../state/store.ts';
import { runCustomDataAction } from '../customData.ts';
import { customData, type Tables } from '../customDataStore.ts';
import type { UsersOf } from './brokenFieldBindings.ts';
import { customDataChanges } from './customDataChanges.ts';
import { LiveDataQuestion } from './LiveDataQuestion.tsx';

interface Props {
  /** In place of the usual words. */
  label?: string;
  disabled?: boolean;
  onDone?: () => void;
  /** The league whose tables these are, when it isn't the one on air. */
  offAir?: string | undefined;
  usersOf?: UsersOf | undefined;
  size?: 's' | 'm';
}

const none: Tables = [];

/** Puts the tables on air as they are edited, once somebody has seen what that changes. */
export function UpdateLiveDataButton({ label, disabled, onDone, offAir, usersOf, size }: Props) {
  const t = useTranslate();
  const live = useStore(customData, ({ stored }) => stored?.live.collections ?? none);
  // Typing goes first: large tables take a moment to compare.
  const next = useDeferredValue(
    useStore(customData, ({ working, stored }) => working ?? stored?.draft ?? none),
  );
  const changes = useMemo(() => customDataChanges(live, next), [live, next]);
  const suffix = offAir === undefined ? '' : 'Other';
  return (
    <LiveDataQuestion
      label={
        label ??
        t(offAir === undefined ? 'control.myData.updateLive' : 'control.myData.updateOther', {
          league: offAir ?? '',
        })
      }
      kind="primary"
      size={size}
      disabled={disabled || changes.length === 0}
      offAir={offAir}
      changes={changes}
      confirmWords={t(`control.myData.confirm.go${suffix}`, { league: offAir ?? '' })}
      next={next}
      usersOf={usersOf}
      run={() => runCustomDataAction('commit')}
      onDone={onDone}
    />
  );
}
