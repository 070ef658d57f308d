/*
 * Lets the operator choose a graphics mode and tells which backend draws at present. The chosen
 * mode and the active one are separate: the select follows mode, while the hint is worked out from
 * activeMode and the renderer's own report. A choice shows at once and is undone if storing is
 * rejected. When a restart is pending, it is asked for in two steps, the second of which calls the
 * bridge.
 */
import { useEffect, useState } from 'react';
import type { GpuMode, GpuState, GraphicsBridge } from '#common/domain/bridge/maintenance.ts';
import type { Translate } from '#common/lib/translateType.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useBridgeStatus } from '../../core/bridge/useBridgeStatus.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { Message } from '../../core/ui/Message.tsx';
import { Select } from '../../core/ui/Select.tsx';
import './outputTexts.ts';
import './outputs.css';

/**
 * Derived from the bridge method, so it follows that method's answer.
 */
type Renderer = Awaited<ReturnType<GraphicsBridge['getGpuRenderer']>>;

/** How the machine draws the windows and the pages in them. */
export function GpuModeSetting() {
  const t = useTranslate();
  const { getGpuMode, setGpuMode, getGpuRenderer, restartForGpuMode } = getBridge();
  const [state, setState] = useBridgeStatus(getGpuMode);
  const renderer = useRenderer(getGpuRenderer);
  const [isAsking, setAsking] = useState(false);
  const [hasFailed, setFailed] = useState(false);
  // After the hooks, whose order must not change between renders. A bridge that can't both read
  // and store the mode shows nothing.
  if (!getGpuMode || !setGpuMode) return null;

  const choose = async (mode: GpuMode) => {
    if (!state) return;
    // A new choice closes an open restart question, so a confirmation given for the earlier mode
    // doesn't carry over.
    setAsking(false);
    setFailed(false);
    setState({ ...state, mode });
    // The bridge's answer replaces the assumed state, and with it flags such as restartPending; a
    // rejection brings back the state from before the choice.
    await setGpuMode(mode).then(setState, () => {
      setState(state);
      setFailed(true);
    });
  };
  const label = t('control.settings.obs.gpu.label');
  return (
    <Line
      size="l"
      label={label}
      hint={<span data-testid="gpu-current">{currentBackend(t, state, renderer)}</span>}
    >
      <Select
        value={state?.mode ?? 'default'}
        disabled={!state || state.envForced}
        options={gpuModes(state).map(({ mode, isOffered }) => ({
          value: mode,
          label: t(`control.settings.obs.gpu.mode.${mode}`),
          disabled: !isOffered,
        }))}
        onChange={choose}
      />
      {hasFailed && <Message>{t('control.settings.obs.gpu.notStored')}</Message>}
      {renderer !== 'loading' && renderer?.softwareFallback && (
        <Message>{t('control.settings.obs.gpu.softwareFallback')}</Message>
      )}
      {state?.adjusted === 'd3d9-removed' && <Message>{t('control.settings.obs.gpu.d3d9Removed')}</Message>}
      {state?.adjusted === 'not-windows' && <Message>{t('control.settings.obs.gpu.notWindows')}</Message>}
      {state?.envForced && <p className="out-note">{t('control.settings.obs.gpu.envForced')}</p>}
      {state && !state.envForced && state.restartPending && (
        <div className="out-restart">
          <p className="out-note">
            {t(isAsking ? 'control.settings.obs.gpu.restartConfirm' : 'control.settings.obs.gpu.restart')}
          </p>
          {state.canRestart && !isAsking && (
            <Button onClick={() => setAsking(true)}>{t('control.settings.obs.gpu.restartNow')}</Button>
          )}
          {isAsking && (
            <>
              <Button kind="warn" onClick={() => void restartForGpuMode?.().catch(() => setAsking(false))}>
                {t('control.settings.obs.gpu.restartNow')}
              </Button>
              <Button kind="quiet" onClick={() => setAsking(false)}>
                {t('control.settings.obs.gpu.restartCancel')}
              </Button>
            </>
          )}
        </div>
      )}
    </Line>
  );
}

/** A stored mode that this machine doesn't have stays to be seen. */
export function gpuModes(
  state: Pick<GpuState, 'mode' | 'direct3d'> | null,
): { mode: GpuMode; isOffered: boolean }[] {
  // Without a state yet, the shorter list is used, as on a machine without Direct3D.
  const offered: readonly GpuMode[] = state?.direct3d
    ? ['default', 'd3d11on12', 'gl', 'off']
    : ['default', 'gl', 'off'];
  const modes = offered.map((mode) => ({ mode, isOffered: true }));
  // With d3d11on12 stored and direct3d false, the list is default, gl, off and then d3d11on12,
  // which can be seen but not picked.
  return state && !offered.includes(state.mode) ? [...modes, { mode: state.mode, isOffered: false }] : modes;
}

/** Null when nothing tells. */
function useRenderer(ask: GraphicsBridge['getGpuRenderer'] | undefined): Renderer | 'loading' | null {
  // Starts as loading only if there is something to ask; otherwise it would stay at checking
  // forever.
  const [renderer, setRenderer] = useState<Renderer | 'loading' | null>(ask ? 'loading' : null);
  useEffect(() => {
    // A rejection ends as null, which turns the hint from checking to unknown.
    ask?.().then(setRenderer, () => setRenderer(null));
  }, [ask]);
  return renderer;
}

function currentBackend(t: Translate, state: GpuState | null, renderer: Renderer | 'loading' | null): string {
  // Tested first, since loading is a non-empty string and would pass the next check as if it were
  // a renderer.
  if (renderer === 'loading') return t('control.settings.obs.gpu.current.checking');
  // Both are needed: the backend is worked out from the state's mode and the renderer's fallback
  // flag together.
  if (!renderer || !state) return t('control.settings.obs.gpu.current.unknown');
  const backend = t(`control.settings.obs.gpu.backend.${backendOf(state, renderer)}`);
  const { adapter } = renderer;
  return adapter
    ? t('control.settings.obs.gpu.current.withAdapter', { backend, adapter })
    : t('control.settings.obs.gpu.current.plain', { backend });
}

/**
 * The order matters: a software fallback outweighs the mode, so activeMode gl with
 * softwareFallback true gives software, not gl.
 */
function backendOf({ activeMode, direct3d }: GpuState, { softwareFallback }: Renderer): string {
  if (softwareFallback || activeMode === 'off') return 'software';
  if (activeMode === 'd3d11on12') return 'd3d12';
  if (activeMode === 'gl') return 'gl';
  // Reached by the default mode, for instance: with direct3d it counts as d3d11, without it the
  // backend can't be told.
  return direct3d ? 'd3d11' : 'unknown';
}
