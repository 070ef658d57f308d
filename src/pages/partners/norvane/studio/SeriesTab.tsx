import { type KeyboardEvent, useState } from 'react';
import { normalizeStatCardData } from '#common/domain/scene/norvane/history.ts';
import { norvaneSeries } from '#common/domain/scene/norvane/series.ts';
import type { SceneConfig, ScenePatch } from '#common/domain/scene/sceneConfig.ts';
import { getBridge } from '../../../core/bridge/getBridge.ts';
import { useDataLink } from '../../../core/bridge/useDataLink.ts';
import { useSceneStore } from '../../../core/scene/sceneStore.ts';
import { useSceneControls } from '../../../core/scene/useSceneConfig.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { SettingsCard } from '../../../core/ui/SettingsCard.tsx';
import { TextField } from '../../../core/ui/TextField.tsx';
import { useKeptState } from '../../../core/ui/useKeptState.ts';
import { SeriesMark } from '../../../overlays/kit/norvane/SeriesMark.tsx';
import { norvaneSeriesText, placeOfAccent } from '../../../overlays/kit/norvane/seriesText.ts';
import { startShow } from '../../../settings/setups/newShow.ts';
import { OnlyWithSetups } from '../../../settings/setups/OnlyWithSetups.tsx';
import type { LeagueSetups } from '../../../settings/setups/useLeagueSetups.ts';
import { useSetupLoader } from '../../../settings/setups/useSetupLoader.tsx';
import { historyOf } from './historySettings.ts';
import { SavedSeries } from './SavedSeries.tsx';
import { renamedSeries, useSeriesMark } from './seriesMark.ts';

const { name: nameField, accent: accentField } = norvaneSeries.of.fields;

/** What changes from one series to the next: its mark, and whole set-ups under a name. */
export function SeriesTab({ setups }: { setups: LeagueSetups }) {
  const t = useTranslate();
  /** Offered as the name of the next set-up. */
  const [saveAs, setSaveAs] = useKeptState('norvane.saveAs', '');
  const isLinked = useDataLink() !== null;
  return (
    <>
      <header className="nvst-head">
        <div>
          <h2>{t('control.nv.series.title')}</h2>
          <p className="nvst-soft">{t('control.nv.series.lede')}</p>
        </div>
      </header>
      <div className="nvst-series">
        <div>
          <MarkCard />
          {/* What was there before can only be kept where set-ups can be saved. */}
          {getBridge().saveSeriesProfile && !isLinked && <NewSeries setups={setups} onStarted={setSaveAs} />}
        </div>
        <SettingsCard title={t('control.nv.series.profilesHead')}>
          <OnlyWithSetups>
            <SavedSeries setups={setups} name={saveAs} onName={setSaveAs} />
          </OnlyWithSetups>
        </SettingsCard>
      </div>
    </>
  );
}

function MarkCard() {
  const t = useTranslate();
  const { setters } = useSceneControls();
  const series = useSeriesMark();
  return (
    <SettingsCard title={t('control.nv.series.markHead')}>
      <Line label={t('control.nv.series.name')}>
        <TextField
          value={series.name}
          maxLength={nameField.max}
          placeholder={t('control.nv.series.name.ph')}
          onCommit={(name) => setters.setNorvaneSeries(renamedSeries(series, name))}
        />
      </Line>
      <Line label={t('control.nv.series.accent')}>
        <TextField
          value={series.accent}
          maxLength={accentField.max}
          placeholder={t('control.nv.series.accent.ph')}
          onCommit={(accent) => setters.setNorvaneSeries({ ...series, accent })}
        />
      </Line>
      {series.accent.trim() && placeOfAccent(series.name, series.accent) < 0 && (
        <p role="status" className="nvst-warn">
          {t('control.nv.series.accentMissing', { accent: series.accent })}
        </p>
      )}
      {norvaneSeriesText(series) ? (
        <SeriesMark series={series} as="div" className="nvst-plate" fit={{ chars: 16, px: 38 }} />
      ) : (
        <div className="nvst-plate" aria-hidden="true">
          <small>{t('control.nv.series.noMark')}</small>
        </div>
      )}
      <p className="nvst-soft">{t('control.nv.series.markNote')}</p>
    </SettingsCard>
  );
}

/** What a series has from the start: the habits of whoever produces it. */
function newSeries(name: string, config: SceneConfig): ScenePatch {
  const { norvaneCards, norvaneLeagueData, presets, sequences, quickSequences } = config;
  const history = historyOf(config);
  const headToHead = { ...history.headToHead, a: null, b: null };
  return {
    ...{ norvaneCards, norvaneLeagueData, presets, sequences, quickSequences },
    norvaneSeries: { name, accent: '' },
    norvaneHistory: normalizeStatCardData({ ...history, leagueId: null, headToHead }),
  };
}

interface NewProps {
  setups: LeagueSetups;
  onStarted: (name: string) => void;
}

function NewSeries({ setups, onStarted }: NewProps) {
  const t = useTranslate();
  const store = useSceneStore();
  const { makeRoom, dialog } = useSetupLoader();
  const [typed, setTyped] = useState<string | null>(null);
  const [note, setNote] = useState<{ ok: boolean; text: string } | null>(null);
  const [isStarting, setStarting] = useState(false);
  const name = typed?.trim().slice(0, nameField.max) ?? '';

  const start = async () => {
    if (name === '') return;
    const answer = await makeRoom(name).catch(() => 'failed' as const);
    if (answer === 'declined') return;
    const start =
      answer === 'clear'
        ? await startShow(name, newSeries(name, store.read())).catch(() => 'unchanged' as const)
        : 'unchanged';
    if (start === 'unchanged') return setNote({ ok: false, text: t('control.nv.series.failed') });
    if (start === 'partly')
      return setNote({ ok: false, text: t('control.nv.series.startedPartly', { name }) });
    setTyped(null);
    setNote({ ok: true, text: t('control.nv.series.started', { name }) });
    onStarted(name);
  };
  /** It clears the show: a second press meanwhile would begin another one. */
  const startOnce = () => {
    if (isStarting) return;
    setStarting(true);
    void start().finally(() => setStarting(false));
  };
  const onKeyDown = (event: KeyboardEvent) => {
    if (event.key === 'Enter') startOnce();
    if (event.key === 'Escape') setTyped(null);
  };
  return (
    <SettingsCard title={t('control.nv.series.newHead')}>
      <p className="nvst-soft">{t('control.nv.series.newNote')}</p>
      {typed === null ? (
        <span className="nvst-keys start">
          <Button
            icon="plus"
            onClick={() => {
              setNote(null);
              setTyped('');
            }}
          >
            {t('control.nv.series.newStart')}
          </Button>
        </span>
      ) : (
        <div className="nvst-ask">
          <Line label={t('control.nv.series.name')}>
            <TextField
              autoFocus
              value={typed}
              maxLength={nameField.max}
              placeholder={t('control.nv.series.name.ph')}
              onChange={setTyped}
              onKeyDown={onKeyDown}
            />
          </Line>
          {setups.dirty && (
            <p className="nvst-soft">
              {t('control.nv.series.loadUnsaved', { name: setups.loaded?.name ?? '' })}
            </p>
          )}
          <span className="nvst-keys start">
            <Button kind="primary" busy={isStarting} disabled={name === ''} onClick={startOnce}>
              {t('control.nv.series.newGo')}
            </Button>
            <Button kind="quiet" onClick={() => setTyped(null)}>
              {t('control.nv.series.cancel')}
            </Button>
          </span>
        </div>
      )}
      {note && (
        <p role="status" className={note.ok ? 'nvst-soft' : 'nvst-warn'}>
          {note.text}
        </p>
      )}
      {dialog}
    </SettingsCard>
  );
}
