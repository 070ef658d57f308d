/*
 * Leads a new user through two steps, switching on a graphic and connecting OBS, and ticks each
 * off from live state. The scene and session tell whether a step holds now; effects then record it
 * in the journey, so a tick survives when the graphic or source goes away again. At most one step
 * is open, and its body is mounted only while open. The graphics step writes to the scene through
 * its actions, whereas the OBS step only shows addresses, a download and the size warning.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { starterGraphics } from '#common/domain/overlays/lookup.ts';
import { isAnyOverlayOn, isOverlayOn } from '#common/domain/scene/features.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneConfig } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { overlayDisplayName } from '../../core/texts/overlayName.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Icon } from '../../core/ui/Icon.tsx';
import { Toggle } from '../../core/ui/Toggle.tsx';
import { trackOnboarding, trackOverlayToggled } from '../../core/windows/trackUsage.ts';
import { useObsProgramCount, useObsProgramSizes, useSeenOverlays } from '../monitor/obsSources.ts';
import { programWarningText, worstProgramSourceWarning } from '../monitor/sourceWarnings.ts';
import { downloadSceneCollection } from './downloadSceneCollection.ts';
import { type FirstRunJourney, type FirstRunStep, useFirstRunJourney } from './firstRunJourney.ts';
import { ObsPlacePicker } from './ObsPlacePicker.tsx';
import { SourceUrlRow } from './SourceUrlRow.tsx';
import { useObsAddresses } from './useObsAddresses.ts';
import './obsTexts.ts';
import './obs.css';

/** From nothing to graphics in OBS, in two steps. One line until a step is opened: the board's keys stay in sight. */
export function FirstRunSteps({ journey }: { journey: FirstRunJourney }) {
  const t = useTranslate();
  const { markDone, dismiss } = useFirstRunJourney();
  // Counts program sources only; a single overlay added to OBS does not complete this step.
  const isConnected = useObsProgramCount() > 0;
  const isAnyOn = useSceneValue(isAnyOverlayOn);
  // Seen is stricter than switched on: it comes from what the pages on air report, and it alone
  // picks the closing sentence in the header.
  const isAnySeen = useSeenOverlays().size > 0;
  useEffect(() => {
    if (isConnected) markDone('obs');
  }, [isConnected, markDone]);
  useEffect(() => {
    if (isAnyOn) markDone('graphics');
  }, [isAnyOn, markDone]);
  // The live value ticks the step at once, before the effect above has recorded it; the record
  // keeps it ticked later. Only an exact true counts as recorded.
  const isGraphicsDone = isAnyOn || journey.done.graphics === true;
  const isObsDone = isConnected || journey.done.obs === true;
  useStepsShown(isGraphicsDone, isObsDone);
  const [open, setOpen] = useState<FirstRunStep | null>(null);
  const areAllDone = isGraphicsDone && isObsDone;
  // Runs when the last step gets done, not on each render, so a finished step can still be opened
  // again afterwards.
  useEffect(() => {
    if (areAllDone) setOpen(null);
  }, [areAllDone]);
  // Makes a handler for one step: pressing the open step closes it, pressing the other one
  // replaces it.
  const toggle = (step: FirstRunStep) => () => setOpen(open === step ? null : step);
  return (
    <section className="first-run" aria-label={t('control.firstRunSteps.title')}>
      <header>
        <h2>{t('control.firstRunSteps.title')}</h2>
        <StepKey
          number={1}
          isDone={isGraphicsDone}
          isOpen={open === 'graphics'}
          testId="first-run-graphics"
          onPress={toggle('graphics')}
        >
          {t('control.firstRunSteps.graphics.title')}
        </StepKey>
        <StepKey
          number={2}
          isDone={isObsDone}
          isOpen={open === 'obs'}
          testId="first-run-obs"
          onPress={toggle('obs')}
        >
          {t('control.firstRunSteps.obs.title')}
        </StepKey>
        <p>{t(isAnySeen ? 'control.firstRunSteps.allDone' : 'control.firstRunSteps.sub')}</p>
        <Button kind="quiet" size="s" onClick={dismiss}>
          {t('control.firstRunSteps.hide')}
        </Button>
      </header>
      {open && (
        <div className="first-run-step">
          {open === 'graphics' ? <StarterGraphics /> : <ConnectObs isConnected={isConnected} />}
        </div>
      )}
    </section>
  );
}

/** Counts who gets to see which step, once. */
function useStepsShown(isGraphicsDone: boolean, isObsDone: boolean): void {
  // The empty list makes this run on mount only, with the values of the first render. If the
  // graphics are done and OBS is not, just 'obs' is reported; a step that changes later is not
  // counted again.
  useEffect(() => {
    if (!isGraphicsDone) trackOnboarding('first_run', 'graphics', 'shown');
    if (!isObsDone) trackOnboarding('first_run', 'obs', 'shown');
  }, []);
}

interface StepKeyProps {
  number: number;
  isDone: boolean;
  isOpen: boolean;
  testId: string;
  onPress: () => void;
  children: ReactNode;
}

/**
 * `aria-expanded` tells assistive technology what the chevron shows by sight. The check mark
 * replaces the number once the step is done.
 */
function StepKey({ number, isDone, isOpen, testId, onPress, children }: StepKeyProps) {
  return (
    <button
      type="button"
      className={`first-run-key ${isDone ? 'done' : ''}`}
      data-testid={testId}
      aria-expanded={isOpen}
      onClick={onPress}
    >
      <i className="first-run-mark">{isDone ? <Icon name="check" size={14} /> : number}</i>
      {children}
      <Icon name={isOpen ? 'chevron-up' : 'chevron-down'} size={14} />
    </button>
  );
}

function StarterGraphics() {
  const t = useTranslate();
  const { config, actions } = useSceneConfig();
  // Until the session has arrived the kind is 'unknown', which still goes to `starterGraphics` and
  // leads to the race hint.
  const kind = useTopic('session', (session) => session.sessionKind) ?? 'unknown';
  const keys = starterGraphics(kind);
  const isPractice = kind === 'practice' || kind === 'qualifying';
  // A suffix of the text key: in practice with one of these graphics on, the key ends in
  // hintPracticeSomeOn. All four combinations need a text.
  const someOn = keys.some((key) => isOverlayOn(config, key)) ? 'SomeOn' : '';
  const toggle = (key: string, enabled: boolean) => {
    // A refused change is not counted as usage.
    if (!actions.setFeature(key, enabled)) return;
    trackOverlayToggled(key, enabled, 'first-run');
  };
  return (
    <>
      <p className="ui-soft">
        {t(`control.firstRunSteps.graphics.${isPractice ? 'hintPractice' : 'hintRace'}${someOn}`)}
      </p>
      {keys.map((key) => {
        // The key itself serves as label when the overlay has no display name.
        const label = overlayDisplayName(key, undefined, t) ?? key;
        return (
          <div key={key} className="ui-line">
            <span>{label}</span>
            <Toggle
              label={t('control.firstRunSteps.graphics.switchAria', { label })}
              on={isOverlayOn(config, key)}
              onChange={(on) => toggle(key, on)}
              data-testid={`first-run-switch-${key}`}
            />
          </div>
        );
      })}
    </>
  );
}

/**
 * Shown as a numbered list, so their order is the order of work. Each text receives the output
 * width and height to fill in.
 */
const copySteps = [
  'control.firstRunSteps.obs.copy.step1',
  'control.firstRunSteps.obs.copy.step2',
  'control.firstRunSteps.obs.copy.step3',
  'control.firstRunSteps.obs.copy.step4',
];

function ConnectObs({ isConnected }: { isConnected: boolean }) {
  const t = useTranslate();
  const { config } = useSceneConfig();
  const { addressOf, place } = useObsAddresses();
  const { width, height } = config.outputResolution;
  const url = addressOf('/program');
  // Judged against the configured output rather than a fixed size. With no program source open the
  // list of sizes is empty, so there is no warning beside the waiting line.
  const warning = worstProgramSourceWarning(useObsProgramSizes(), { width, height });
  return (
    <>
      <p role="status" className="ui-soft" data-testid="first-run-obs-status">
        {t(isConnected ? 'control.firstRunSteps.obs.connected' : 'control.firstRunSteps.obs.waiting')}
      </p>
      {warning && (
        <p role="status" className="obs-status warn" data-testid="first-run-obs-warn">
          {programWarningText(t, warning)}
        </p>
      )}
      <ObsPlacePicker place={place} />
      <div className="first-run-ways">
        <div className="first-run-way">
          <h4>{t('control.firstRunSteps.obs.download.title')}</h4>
          <p className="ui-soft">{t('control.firstRunSteps.obs.download.hint')}</p>
          <Button
            icon="download"
            data-testid="first-run-download"
            onClick={() => downloadSceneCollection({ url, width, height })}
          >
            {t('control.firstRunSteps.obs.download.button')}
          </Button>
        </div>
        <div className="first-run-way">
          <h4>{t('control.firstRunSteps.obs.copy.title')}</h4>
          <SourceUrlRow url={url} />
          <ol>
            {copySteps.map((key) => (
              <li key={key}>{t(key, { w: width, h: height })}</li>
            ))}
          </ol>
        </div>
      </div>
    </>
  );
}
