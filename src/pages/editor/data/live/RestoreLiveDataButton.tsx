/*
 * Fills the question dialog for going back to the previous tables. It compares the live tables
 * with the previous ones in the store, and confirming runs the 'restore' action. Without previous
 * tables the key is disabled and `live` stands in for them, which leaves the list of changes
 * empty.
 */
import { useMemo } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useStore } from '../../state/store.ts';
import { runCustomDataAction } from '../customData.ts';
import { customData, type Tables } from '../customDataStore.ts';
import type { UsersOf } from './brokenFieldBindings.ts';
import { customDataChanges } from './customDataChanges.ts';
import { LiveDataQuestion } from './LiveDataQuestion.tsx';

interface Props {
  disabled?: boolean;
  onDone?: () => void;
  offAir?: string | undefined;
  usersOf?: UsersOf | undefined;
}

/**
 * One shared array: a fresh `[]` in the selector would be a different value at each call, and the
 * memoised comparison would run again for nothing.
 */
const none: Tables = [];

/** Gives viewers the tables that they had before the last update. A second press brings the others back. */
export function RestoreLiveDataButton({ disabled, onDone, offAir, usersOf }: Props) {
  const t = useTranslate();
  const live = useStore(customData, ({ stored }) => stored?.live.collections ?? none);
  const previous = useStore(customData, ({ stored }) => stored?.previous?.collections);
  const changes = useMemo(() => customDataChanges(live, previous ?? live), [live, previous]);
  return (
    <LiveDataQuestion
      label={t('control.myData.restore')}
      kind="quiet"
      icon="history"
      disabled={disabled || !previous}
      offAir={offAir}
      intro={t(`control.myData.confirm.restoreBody${offAir === undefined ? '' : 'Other'}`, {
        league: offAir ?? '',
      })}
      changes={changes}
      confirmWords={t('control.myData.confirm.restoreGo')}
      next={previous ?? live}
      usersOf={usersOf}
      run={() => runCustomDataAction('restore')}
      onDone={onDone}
    />
  );
}
