import { useEffect, useState } from 'react';
import { isSimId, type SimId, simIds, simLabels, unreadSims } from '#common/domain/simulators.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { ConfirmButton } from '../../core/ui/ConfirmButton.tsx';
import { Field } from '../../core/ui/Field.tsx';
import { Message } from '../../core/ui/Message.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { trackSettings } from '../../core/windows/trackUsage.ts';
import '../settingsTexts.ts';

/** The simulated race that runs until a simulator is chosen. */
const SAMPLE = 'sample';
type Source = SimId | typeof SAMPLE;
const sources: readonly Source[] = [SAMPLE, ...simIds];

/** What the operator does in each simulator. */
const setupSteps: { readonly [S in SimId]?: readonly string[] } = {
  iracing: ['control.settings.sim.iracing.start', 'control.settings.sim.iracing.join'],
};

/** Where the race comes from; another one counts after a restart. */
export function SimulatorPicker() {
  const t = useTranslate();
  const { getSimulator, setSimulator, restartForSimulator } = getBridge();
  const [running, setRunning] = useState<Source | null>(null);
  const [chosen, setChosen] = useState<Source | null>(null);
  const [hasFailed, setFailed] = useState(false);
  useEffect(() => {
    getSimulator?.().then(
      (id) => {
        setRunning(id ?? SAMPLE);
        setChosen(id ?? SAMPLE);
      },
      () => setFailed(true),
    );
  }, [getSimulator]);
  if (!getSimulator || !setSimulator) return null;

  const nameOf = (source: Source) =>
    source === SAMPLE ? t('control.settings.sim.sample') : simLabels[source];
  const choose = async (source: Source) => {
    setChosen(source);
    setFailed(false);
    try {
      await setSimulator(source === SAMPLE ? null : source);
      trackSettings('simulator');
    } catch {
      setChosen(chosen);
      setFailed(true);
    }
  };
  const steps = chosen && isSimId(chosen) ? setupSteps[chosen] : undefined;
  return (
    <Field label={t('control.settings.sim.label')} hint={t('control.settings.sim.hint')}>
      <Select
        label={t('control.settings.sim.label')}
        value={chosen ?? SAMPLE}
        disabled={chosen === null}
        options={sources.map((value) => ({
          value,
          label: nameOf(value),
          disabled: value !== SAMPLE && unreadSims.includes(value),
        }))}
        onChange={(source) => void choose(source)}
      />
      {chosen !== null && chosen !== running && (
        <p className="set-note" role="status">
          {t('control.settings.sim.restartNeeded', { sim: nameOf(chosen) })}{' '}
          {restartForSimulator && (
            <ConfirmButton
              words={t('control.settings.sim.restartNow')}
              sureWords={t('control.settings.sim.restartSure')}
              onConfirm={() => void restartForSimulator().catch(() => setFailed(true))}
            />
          )}
        </p>
      )}
      {hasFailed && <Message>{t('control.settings.notStored')}</Message>}
      {steps && chosen && (
        <div className="set-sim-setup" data-sim={chosen}>
          <b>{t('control.settings.sim.setupTitle', { sim: nameOf(chosen) })}</b>
          <ol>
            {steps.map((key) => (
              <li key={key}>{t(key)}</li>
            ))}
          </ol>
        </div>
      )}
    </Field>
  );
}
