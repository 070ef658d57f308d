/*
 * Draws the panel where the incident detector's profile and thresholds are tuned, plus a separate
 * button that asks the overlay hub to capture an incident. The profile in force is handed to
 * `useTuning`, which supplies the values for the fields and the number of changed ones. Each edit
 * goes back through `set` as a patch with a single key. Number lines convert between the
 * detector's values and the displayed ones, so everything outside `KnobLine` works in the
 * detector's scale.
 */
import { incidentPresets } from '#common/race/incidents/incidentTuning.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Check } from '../../core/ui/Check.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { PanelBlock } from '../../core/ui/PanelBlock.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { useBriefState } from '../../core/ui/useBriefState.ts';
import { noteSetting, profileChoices, useDetectorProfile, useTuning } from './logSettings.ts';
import { type Knob, knobGroups } from './tuningKnobs.ts';

/** For the developers of the detection. */
export function DetectorTuning() {
  const t = useTranslate();
  // `choice` is what the select holds and may be 'auto'; `profile` is the preset in force, so it
  // is the one that indexes `incidentPresets` and feeds `useTuning`.
  const { choice, choose, profile } = useDetectorProfile();
  // `changed` is a count: above 0 it replaces the hint in the panel's summary, and at 0 the reset
  // button is disabled.
  const { tuning, changed, set, reset } = useTuning(profile);
  const { label } = incidentPresets[profile];
  const auto = t('control.incident.tune.profileAuto');
  return (
    <PanelBlock
      id="incident-log.tuning"
      title={t('control.incident.tune.summary')}
      summary={changed > 0 ? changed : t('control.incident.tune.summaryHint')}
    >
      <div className="ui-line" title={t('control.incident.tune.profileTitle')}>
        <span>{t('control.incident.tune.profile')}</span>
        <Select
          size="s"
          label={t('control.incident.tune.profile')}
          value={choice}
          options={profileChoices.map((value) => ({
            value,
            label:
              value !== 'auto'
                ? incidentPresets[value].label
                : choice === 'auto'
                  ? `${auto} (${label})`
                  : auto,
          }))}
          onChange={(next) => {
            // Of the controls here, the profile select is the one that also calls `noteSetting`;
            // knobs and checks go through `set` alone.
            choose(next);
            noteSetting('profile', next);
          }}
        />
      </div>
      <p className="inl-note">
        {t('control.incident.tune.notePre')} <b>{auto}</b> {t('control.incident.tune.noteMid')} <b>{label}</b>{' '}
        {t('control.incident.tune.notePost')}
      </p>
      {knobGroups.map(({ id, knobs }) => (
        <section key={id}>
          <h4 className="ui-caption">{t(`control.incident.tune.group.${id}`)}</h4>
          {knobs.map((knob) => (
            <KnobLine
              key={knob.key}
              knob={knob}
              value={tuning[knob.key]}
              onChange={(value) => set({ [knob.key]: value })}
            />
          ))}
        </section>
      ))}
      <h4 className="ui-caption">{t('control.incident.tune.behaviour')}</h4>
      <span title={t('control.incident.tune.muteCautionTitle')}>
        <Check checked={tuning.cautionSuppress} onChange={(next) => set({ cautionSuppress: next })}>
          {t('control.incident.tune.muteCaution')}
        </Check>
      </span>
      <span title={t('control.incident.tune.corroborationTitle')}>
        <Check
          checked={tuning.requireContactCorroboration}
          onChange={(next) => set({ requireContactCorroboration: next })}
        >
          {t('control.incident.tune.corroboration')}
        </Check>
      </span>
      <div>
        <Button size="s" disabled={changed === 0} onClick={reset}>
          {t('control.incident.tune.reset', { profile: label })}
        </Button>
      </div>
    </PanelBlock>
  );
}

interface KnobProps {
  knob: Knob;
  /** As the detector has it. */
  value: number;
  /**
   * Receives the value already divided by `scale`, ready for the tuning.
   */
  onChange: (value: number) => void;
}

/**
 * `min`, `max` and `step` reach the field unscaled, so a knob must state them in displayed units.
 * With scale 100 and 0 decimals, 0.256 shows as 26, and committing 26 hands back 0.26. `scale`
 * must not be 0, as the commit divides by it.
 */
function KnobLine({ knob: { key, min, max, step, unit, scale, decimals }, value, onChange }: KnobProps) {
  const t = useTranslate();
  const label = t(`control.incident.tune.knob.${key}`);
  return (
    <div className="ui-line">
      <span>{label}</span>
      <NumberField
        size="s"
        label={label}
        value={Number((value * scale).toFixed(decimals))}
        min={min}
        max={max}
        step={step}
        decimals={decimals}
        unit={unit}
        onCommit={(next) => onChange(next / scale)}
      />
    </div>
  );
}

const DONE_MS = 1800;

/** Keeps the next moments for the developers of the detection. */
export function CaptureKey() {
  const t = useTranslate();
  // Nothing in this component sets the state back to false; the return to the idle wording rests
  // on `useBriefState` and its 1800 ms.
  const [isDone, setDone] = useBriefState(false, DONE_MS);
  return (
    <Button
      size="s"
      title={t('control.incident.capture.title')}
      onClick={() => {
        // When the client returns a falsy result the label stays idle, which is the only sign here
        // that nothing was captured.
        if (getOverlayHubClient().captureIncident()) setDone(true);
      }}
    >
      {t(isDone ? 'control.incident.capture.done' : 'control.incident.capture.idle')}
    </Button>
  );
}
