/*
 * Lets the operator choose where the race comes from, the sample or a simulator, and shows what
 * has to be set up for that simulator. The stored choice and the list of unreadable simulators are
 * fetched through the bridge; a new choice is shown at once, then stored, and taken back when
 * storing fails. The choice is compared with the source that is running, and a difference brings
 * up the note about the restart. While a data link is there, the linked race and a way to its page
 * take the picker's place.
 */
import { useEffect, useState } from 'react';
import { isLinkedSim, isSimId, type SimId, simIds, simLabels } from '#common/domain/simulators.ts';
import { LinkedRace } from '../../control/data-link/LinkedRace.tsx';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useDataLink } from '../../core/bridge/useDataLink.ts';
import { useRunningSource } from '../../core/live/useRunningSource.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { ConfirmButton } from '../../core/ui/ConfirmButton.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { Message } from '../../core/ui/Message.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { openControlPage } from '../../core/windows/controlNavigation.ts';
import { trackSettings } from '../../core/windows/trackUsage.ts';
import '../settingsTexts.ts';
import { SimulatorLinkFields } from './SimulatorLinkFields.tsx';

/** The simulated race that runs until a simulator is chosen. */
const SAMPLE = 'sample';
/**
 * The bridge stores the sample as null, so null becomes 'sample' when the choice is read and
 * 'sample' becomes null when it is written.
 */
type Source = SimId | typeof SAMPLE;
const sources: readonly Source[] = [SAMPLE, ...simIds];

interface SetupStep {
  /**
   * A text key, not the words themselves. It is also the React key of the step, so two steps of
   * one simulator mustn't share it.
   */
  text: string;
  /** To be written into a file of the simulator. */
  lines?: readonly string[];
}

/** What the operator does in each simulator. */
const setupSteps: Readonly<Record<SimId, readonly SetupStep[]>> = {
  iracing: [{ text: 'control.settings.sim.iracing.start' }, { text: 'control.settings.sim.iracing.join' }],
  'assetto-corsa': [
    {
      text: 'control.settings.sim.ac.file',
      lines: ['UDP_PLUGIN_LOCAL_PORT=12001', 'UDP_PLUGIN_ADDRESS=127.0.0.1:12000'],
    },
    { text: 'control.settings.sim.ac.restart' },
  ],
  acc: [
    {
      text: 'control.settings.sim.acc.file',
      lines: ['"updListenerPort": 9000,', '"connectionPassword": "asd",', '"commandPassword": "asd"'],
    },
    { text: 'control.settings.sim.acc.restart' },
  ],
  'ac-evo': [{ text: 'control.settings.sim.evo.start' }],
};

/** Where the race comes from; another one counts after a restart. */
export function SimulatorPicker() {
  const t = useTranslate();
  // A bridge may lack any of these. Without the first or third there is no picker; without the
  // others only the restart button or the unreadable list is left out.
  const { getSimulator, getUnreadableSimulators, setSimulator, restartForSimulator } = getBridge();
  const link = useDataLink();
  const running = useRunningSource();
  // Null until the stored choice has been read. The select is disabled for so long, as the sample
  // it then shows is only a placeholder.
  const [chosen, setChosen] = useState<Source | null>(null);
  const [unreadable, setUnreadable] = useState<readonly string[]>([]);
  const [hasFailed, setFailed] = useState(false);
  useEffect(() => {
    getSimulator?.().then(
      (id) => setChosen(id ?? SAMPLE),
      () => setFailed(true),
    );
  }, [getSimulator]);
  useEffect(() => {
    getUnreadableSimulators?.().then(setUnreadable, () => setFailed(true));
  }, [getUnreadableSimulators]);
  // This has to stay below the hooks: React needs them to run in the same order in each render.
  if (!getSimulator || !setSimulator) return null;
  if (link) {
    return (
      <Line size="l" label={t('control.settings.sim.label')} hint={t('control.settings.sim.hint')}>
        <LinkedRace sender={link.senderName} />
        <Button onClick={() => openControlPage('settings', 'data-link')}>
          {t('control.settings.nav.dataLink')}
        </Button>
      </Line>
    );
  }

  const nameOf = (source: Source) =>
    source === SAMPLE ? t('control.settings.sim.sample') : simLabels[source];
  const choose = async (source: Source) => {
    setChosen(source);
    setFailed(false);
    try {
      // Usage is told only after this has succeeded, so a choice that wasn't stored isn't counted.
      await setSimulator(source === SAMPLE ? null : source);
      trackSettings('simulator');
    } catch {
      // `chosen` is still the value of the render that made this function. When a change from
      // 'acc' to 'iracing' fails, 'acc' comes back.
      setChosen(chosen);
      setFailed(true);
    }
  };
  const isUnreadable = chosen !== null && unreadable.includes(chosen);
  // Undefined for the sample, before the choice is read and for an unreadable simulator, which
  // gets a message instead of steps.
  const steps = chosen && isSimId(chosen) && !isUnreadable ? setupSteps[chosen] : undefined;
  const picker = (
    <Line size="l" label={t('control.settings.sim.label')} hint={t('control.settings.sim.hint')}>
      <Select
        value={chosen ?? SAMPLE}
        disabled={chosen === null}
        options={sources.map((value) => ({
          value,
          label: nameOf(value),
        }))}
        onChange={(source) => void choose(source)}
      />
      {chosen && running && chosen !== running && (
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
      {isUnreadable && <Message>{t('control.settings.sim.needsWindows', { sim: nameOf(chosen) })}</Message>}
      {steps && chosen && (
        <div className="set-sim-setup" data-sim={chosen}>
          <b>{t('control.settings.sim.setupTitle', { sim: nameOf(chosen) })}</b>
          <ol>
            {steps.map(({ text, lines }) => (
              <li key={text}>
                {t(text)}
                {lines && <pre className="set-sim-code">{lines.join('\n')}</pre>}
              </li>
            ))}
          </ol>
        </div>
      )}
    </Line>
  );
  // The key gives each simulator fresh link fields, so nothing typed for one is carried over to
  // the next.
  return (
    <>
      {picker}
      {isLinkedSim(chosen) && <SimulatorLinkFields key={chosen} sim={chosen} />}
    </>
  );
}
