/*
 * Lets the operator switch the NDI output on, name its source, and choose its picture size and
 * frame rate, and shows how the sending goes. The outer component decides whether the bridge can
 * do this at all; the inner one calls useNdiOutput once and hands the result to the name and size
 * fields, so they see the same output and save through the same function. While the output is null
 * the inputs are disabled. The status drives the lower part: a line for whatever was reported, and
 * a performance block only while the status counts as sending.
 */
import { useEffect, useState } from 'react';
import type { NdiStatus } from '#common/domain/bridge/video.ts';
import { ndiFrameRates, ndiSourceNameLength } from '#common/domain/ndiSettings.ts';
import { OUTPUT_PRESETS } from '#common/domain/scene/scalars.ts';
import type { NdiSettings } from '#common/domain/settings.ts';
import { getBridge, hasBridge } from '../../core/bridge/getBridge.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useFormatLocale, useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Empty } from '../../core/ui/Empty.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { Message } from '../../core/ui/Message.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import { Toggle } from '../../core/ui/Toggle.tsx';
import { trackShownError } from '../../core/windows/trackUsage.ts';
import { isSendingNdi, ndiPerformance } from './ndiPerformance.ts';
import { type OutputSize, outputSizeNames, outputSizeOf } from './outputSizes.ts';
import { type NdiOutputControl, useNdiOutput } from './useNdiOutput.ts';
import './outputTexts.ts';
import './outputs.css';

/**
 * The statuses that are drawn as failed and tracked as a shown error. A status that isn't in this
 * set is drawn as a plain one, so a new kind of failure has to be added here too.
 */
const FAILURES: ReadonlySet<string> = new Set([
  'sender-init-failed',
  'osr-load-failed',
  'capture-stalled',
  'stall-reload-failed',
  'stalled-after-reload',
  'size-mismatch',
  'native-addon-missing',
  'ndi-runtime-missing',
]);

/** Sends the program page over the network, for mixers that don't show web pages. */
export function NdiOutputSection() {
  const t = useTranslate();
  // The check stands outside NdiOutput, so useNdiOutput runs only where setNdiOutput exists. The
  // two reasons tell a missing bridge from a bridge without this call.
  if (!hasBridge() || !getBridge().setNdiOutput) {
    const reason = hasBridge() ? 'control.settings.ndi.missing' : 'control.settings.ndi.noBridge';
    return <Empty icon="broadcast-off" fact={t(reason)} />;
  }
  return <NdiOutput />;
}

function NdiOutput() {
  const t = useTranslate();
  const control = useNdiOutput();
  const { output, status, isUnheard, save, hasFailed } = control;
  const isOff = output === null;
  // Holds the status word itself, not a flag, so the effect below can tell one failure from the
  // next.
  const failure = status && FAILURES.has(status.status) ? status.status : null;
  // Status reports with the same failure are tracked once, however often their numbers change. A
  // step from 'capture-stalled' to 'stalled-after-reload' is tracked again, and so is the same
  // failure after a recovery in between.
  useEffect(() => {
    if (failure) trackShownError('ndi_failed');
  }, [failure]);
  // 60 fills in while the output is null. The field and the performance block share this value, so
  // the sending is judged against the rate that is shown.
  const rate = output?.fps ?? 60;
  return (
    <div className="set-section" data-tour="settings-ndi">
      <Line size="l" label={t('control.settings.ndi.enable')} hint={t('control.settings.ndi.enableHint')}>
        <Toggle
          label={t('control.settings.ndi.enableToggle')}
          on={output?.enabled === true}
          disabled={isOff}
          onChange={(enabled) => void save({ enabled })}
        />
        {hasFailed && <Message>{t('control.settings.ndi.notStored')}</Message>}
      </Line>
      <SourceName {...control} />
      <PictureSize {...control} />
      <Line size="l" label={t('control.settings.ndi.fps')} hint={t('control.settings.ndi.fpsHint')}>
        <Select
          value={String(rate)}
          disabled={isOff}
          options={ndiFrameRates.map((fps) => ({ value: String(fps), label: String(fps) }))}
          onChange={(fps) => void save({ fps: Number(fps) })}
        />
      </Line>
      {status && (
        <Line size="l" label={t('control.settings.ndi.statusLabel')}>
          <p className={failure ? 'out-failed' : ''} role="status">
            <b>{t(`control.settings.ndi.status.${status.status}`)}</b>
            {isSendingNdi(status) &&
              ` · ${t('control.settings.ndi.stats', { receivers: status.receivers, fps: status.sendFps })}`}
          </p>
          {isUnheard && <p className="out-note">{t('control.settings.ndi.firewallHint')}</p>}
        </Line>
      )}
      {status && isSendingNdi(status) && <Performance status={status} output={output} rate={rate} />}
      <p className="set-field-hint out-ndi-foot">
        {t('control.settings.ndi.attribution')}{' '}
        <a href="https://ndi.video/" target="_blank" rel="noreferrer">
          ndi.video
        </a>{' '}
        ·{' '}
        <a href="https://ndi.video/tools/" target="_blank" rel="noreferrer">
          {t('control.settings.ndi.tools')}
        </a>
        <br />
        {t('control.settings.ndi.trademark')}
      </p>
    </div>
  );
}

function SourceName({ output, save }: NdiOutputControl) {
  const t = useTranslate();
  const [isAltered, setAltered] = useState(false);
  // Tells the text field whether the name is stored. A name that differs only by spaces around it
  // counts as stored without a save: ' Show ' is trimmed to 'Show' and compared with that.
  const commit = async (text: string) => {
    const sourceName = text.trim();
    if (sourceName === output?.sourceName) return true;
    const stored = await save({ sourceName });
    // What comes back from the save can differ from what was asked for, and then the note appears.
    // An emptied field is exempt, whatever name comes back for it. A failed save gives null, which
    // takes an earlier note away.
    setAltered(stored !== null && sourceName !== '' && stored.sourceName !== sourceName);
    return stored !== null;
  };
  return (
    <Line
      size="l"
      label={t('control.settings.ndi.sourceName')}
      hint={t('control.settings.ndi.sourceNameHint')}
    >
      <TextField
        wide
        value={output?.sourceName ?? ''}
        maxLength={ndiSourceNameLength}
        placeholder={output?.defaultSourceName}
        disabled={output === null}
        onCommit={commit}
      />
      {isAltered && <p className="out-note">{t('control.settings.ndi.nameAltered')}</p>}
    </Line>
  );
}

function PictureSize({ output, save }: NdiOutputControl) {
  const t = useTranslate();
  // Null when the scene has a size of its own; then there is no preset to offer, and the button
  // for taking it over isn't drawn.
  const obs = outputSizeOf(useSceneValue((config) => config.outputResolution));
  // Null has two causes: no output yet, or an output whose size is no preset. The entry below is
  // made only for the second.
  const size = output && outputSizeOf(output);
  const use = (chosen: OutputSize) => void save(OUTPUT_PRESETS[chosen]);
  // A size outside the presets gets a disabled entry of its own, so the field can show 1280 × 720,
  // for example, but nobody can choose it. With no output the field falls back to '1080p'.
  const custom = output &&
    !size && {
      value: 'custom' as const,
      label: t('control.settings.ndi.res.custom', { width: output.width, height: output.height }),
      disabled: true,
    };
  const obsName = outputSizeNames.find(({ value }) => value === obs)?.label ?? '';
  return (
    <Line size="l" label={t('control.settings.ndi.res.label')} hint={t('control.settings.ndi.res.hint')}>
      <Select<OutputSize | 'custom'>
        value={size ?? (custom ? 'custom' : '1080p')}
        disabled={output === null}
        options={custom ? [...outputSizeNames, custom] : outputSizeNames}
        onChange={(chosen) => chosen !== 'custom' && use(chosen)}
      />
      {output && obs && obs !== size && (
        <div className="out-restart">
          <p className="out-note">{t('control.settings.ndi.res.obsDiffers', { res: obsName })}</p>
          <Button onClick={() => use(obs)}>{t('control.settings.ndi.res.useObs', { res: obsName })}</Button>
        </div>
      )}
      {size === '4k' && <p className="out-note">{t('control.settings.ndi.res.4kNote')}</p>}
    </Line>
  );
}

interface PerformanceProps {
  status: NdiStatus;
  output: NdiSettings | null;
  rate: number;
}

function Performance({ status, output, rate }: PerformanceProps) {
  const t = useTranslate();
  const locale = useFormatLocale();
  // A figure that is missing from the status is shown as 0. One decimal at most is kept, in the
  // operator's number format: 4.26 becomes 4.3 in English.
  const ms = (value = 0) => new Intl.NumberFormat(locale, { maximumFractionDigits: 1 }).format(value);
  const { kernel, changedPct } = status;
  const result = ndiPerformance(status, rate);
  // Width and height come from the status first and from the settings second; 0 remains only if
  // neither has them.
  const size = {
    width: status.width ?? output?.width ?? 0,
    height: status.height ?? output?.height ?? 0,
    fps: rate,
  };
  // A missing share of changed pixels is shown as a dash, because 0 is a figure that can really be
  // reported. The paint rate falls back to paintFps when there is no changeFps.
  const detail = {
    send: status.sendFps,
    paint: status.changeFps ?? status.paintFps,
    changed: changedPct === undefined ? '-' : Math.round(changedPct),
    prep: ms(status.processMs),
    sendMs: ms(status.sendMs),
  };
  return (
    <Line size="l" label={t('control.settings.ndi.perf.label')} hint={t('control.settings.ndi.perf.hint')}>
      <div className="out-perf" data-testid="ndi-performance">
        <p>
          {t('control.settings.ndi.perf.summary', size)}
          {kernel &&
            ` · ${t(kernel === 'wasm-simd' ? 'control.settings.ndi.perf.kernelFast' : 'control.settings.ndi.perf.kernelJs')}`}
          <br />
          {t('control.settings.ndi.perf.detail', detail)}
        </p>
        {result.kind === 'behind' ? (
          <Message>
            {t(
              result.reason === 'prep'
                ? 'control.settings.ndi.perf.behindPrep'
                : 'control.settings.ndi.perf.behindRate',
              { send: status.sendFps, expected: result.expected },
            )}
          </Message>
        ) : (
          <p className={`set-note ${result.kind === 'ok' ? 'ok' : ''}`}>
            {t(`control.settings.ndi.perf.${result.kind}`)}
          </p>
        )}
      </div>
    </Line>
  );
}
