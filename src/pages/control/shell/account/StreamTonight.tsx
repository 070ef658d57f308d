/*
 * Lets the operator pick which league the stream belongs to, asking first if anything is on air. A
 * choice goes either straight to change or through the confirm dialog, which then calls change
 * with the league it was asked about. The selector keeps no choice of its own: it shows the league
 * marked live in the props, so a switch becomes visible only when the parent passes new leagues.
 */
import { useState } from 'react';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Dialog } from '../../../core/ui/Dialog.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { showToast } from '../../../core/ui/toasts.ts';
import './account.css';
import './accountTexts.ts';

export interface BoundLeague {
  readonly id: string;
  readonly name: string;
  /** The stream belongs to it now. */
  readonly isLive: boolean;
}

interface Props {
  leagues: readonly BoundLeague[];
  /** The league whose championships and tables are shown, though the show may belong to none. */
  dataOf?: string | undefined;
  /** False when it failed. */
  onSwitch: (id: string) => Promise<boolean>;
  /** Reads the leagues again. */
  onRefresh: () => void;
}

/** Chooses the league that tonight's stream belongs to; it brings its own look, drivers and standings. */
export function StreamTonightSwitch({ leagues, dataOf, onSwitch, onRefresh }: Props) {
  const t = useTranslate();
  const [asked, setAsked] = useState<BoundLeague | null>(null);
  const [isBusy, setBusy] = useState(false);
  // There are two sources for the scene, and the larger count wins: with 0 from the topic and 2
  // from the scene value, the operator is still asked. A topic without a value counts as 0.
  const onAir = Math.max(
    useTopic('session', ({ sceneConfig }) => (sceneConfig ? countOn(sceneConfig) : 0)) ?? 0,
    useSceneValue(countOn),
  );
  // With fewer than two leagues there is nothing to choose. The return must stay below the hooks,
  // whose order may not change between renders.
  if (leagues.length < 2) return null;

  const live = leagues.find(({ isLive }) => isLive);
  const change = async (league: BoundLeague) => {
    setBusy(true);
    // A rejected promise is treated like an answer of false, so the lines below run either way:
    // the selector is freed, the dialog closes and the leagues are read again.
    const isDone = await onSwitch(league.id).catch(() => false);
    setBusy(false);
    setAsked(null);
    if (!isDone)
      showToast({ text: t('control.leagues.tonight.failed', { name: league.name }), isWarning: true });
    onRefresh();
  };
  const choose = (id: string) => {
    const league = leagues.find((one) => one.id === id);
    // The entry for no league matches no id and is ignored, as is the league that is already live.
    if (!league || league.isLive) return;
    if (onAir > 0) setAsked(league);
    else void change(league);
  };
  const noLeague = dataOf
    ? t('control.leagues.tonight.dataOf', { name: dataOf })
    : t('control.leagues.tonight.none');
  // The entry for no league exists only while no league is live, so the operator can't switch back
  // to none here.
  const none = live ? [] : [{ value: '', label: noLeague }];
  return (
    <span className="cp-tonight">
      <Select
        label={t('control.leagues.tonight.label')}
        title={t('control.leagues.tonight.title')}
        value={live?.id ?? ''}
        options={[...none, ...leagues.map(({ id, name }) => ({ value: id, label: name }))]}
        disabled={isBusy}
        onChange={choose}
      />
      {asked && (
        <StreamTonightConfirm
          name={asked.name}
          onAir={onAir}
          busy={isBusy}
          onCancel={() => setAsked(null)}
          onConfirm={() => void change(asked)}
        />
      )}
    </span>
  );
}

interface ConfirmProps {
  name: string;
  onAir: number;
  busy: boolean;
  onCancel: () => void;
  onConfirm: () => void;
}

/** The focus starts on Cancel: the picture would change. */
export function StreamTonightConfirm({ name, onAir, busy, onCancel, onConfirm }: ConfirmProps) {
  const t = useTranslate();
  return (
    <Dialog
      title={t('control.leagues.confirm.title', { name })}
      onClose={() => !busy && onCancel()}
      actions={
        <>
          <Button kind="quiet" disabled={busy} onClick={onCancel}>
            {t('control.leagues.confirm.cancel')}
          </Button>
          <Button kind="primary" disabled={busy} onClick={onConfirm}>
            {t(busy ? 'control.leagues.confirm.working' : 'control.leagues.confirm.go')}
          </Button>
        </>
      }
    >
      <p>{t('control.leagues.confirm.body')}</p>
      <p>{t('control.leagues.confirm.onAir', { count: onAir })}</p>
    </Dialog>
  );
}

/**
 * Counts the features that are switched on: two true and one false give 2.
 */
function countOn({ features }: Pick<SceneConfig, 'features'>): number {
  return Object.values(features).filter(Boolean).length;
}
