/*
 * Edits the emphasis of a layer: its kind, beat, strength, glow colour and the condition under
 * which it runs. Nothing is held here. The fields read the emphasis from the element they are
 * given, and each change hands a complete new spec to the builder, which patches it in. The kind
 * comes first, since the other fields appear only once there is an emphasis, and the limits of the
 * beat depend on it.
 */
import { emphasisDefaults } from '#common/document/format/defaults.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { motionLimits } from '#common/document/format/limits.ts';
import { type EmphasisSpec, emphasisKinds } from '#common/document/format/motion.ts';
import type { ColourValue } from '#common/document/format/style.ts';
import { clamp } from '#common/lib/clamp.ts';
import { patched } from '#common/lib/patched.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { Slider } from '../../core/ui/Slider.tsx';
import { patchElements } from '../doc/elements.ts';
import { useBuilder } from '../graphic/builder.ts';
import { useListOfRow } from '../graphic/useSelected.ts';
import { ConditionEditor } from '../rules/ConditionEditor.tsx';
import { ColourControl } from '../style/ColourControl.tsx';
import { DurationField } from '../style/motion/DurationField.tsx';
import './motionTexts.ts';

/**
 * Fractions, as the document stores them; the slider in Look shows them times 100.
 */
const [weakest, strongest] = motionLimits.emphasisStrength;
/** As graphics draw it where the emphasis names no colour. */
const usualGlow: ColourValue = { token: 'accent' };
/**
 * Serves both the limits of the beat field and the clamping in choose, so a beat carried over to
 * another kind fits the field that then shows it.
 */
const bounds = (kind: EmphasisSpec['kind']): readonly [number, number] =>
  kind === 'blink' ? motionLimits.blinkMs : motionLimits.emphasisMs;

/** The loop by which the selected layer draws the eye, always or while a condition holds. */
export function EmphasisFields({ element }: { element: GraphicElement }) {
  const t = useTranslate();
  const builder = useBuilder();
  const list = useListOfRow();
  const { emphasis } = element;
  // Replaces the whole emphasis, so callers have to spread or patch the present one to keep its
  // other settings. Undefined stands for no emphasis.
  const set = (next: EmphasisSpec | undefined, mark?: string) =>
    builder.change(patchElements({ emphasis: next }), mark);
  const choose = (kind: EmphasisSpec['kind'] | 'none') => {
    // Beat, strength, colour and condition go with the kind; choosing a kind again afterwards
    // starts from the defaults.
    if (kind === 'none') return set(undefined);
    // An emphasis without a beat of its own stays without one, and the field goes on showing the
    // default. The rest of the spec is kept, so a glow colour outlasts a change to another kind
    // and shows again when glow is chosen once more.
    const { durationMs } = emphasis ?? {};
    // What pulses quickly may not blink like that.
    return set({ ...emphasis, kind, ...(durationMs && { durationMs: clamp(durationMs, ...bounds(kind)) }) });
  };
  return (
    <>
      <Line label={t('control.builder.motion.emphasis')} size="s">
        <Select
          value={emphasis?.kind ?? 'none'}
          options={[
            { value: 'none', label: t('control.builder.motion.emphasisNone') },
            ...emphasisKinds.map((value) => ({ value, label: t(`control.builder.motion.emph.${value}`) })),
          ]}
          onChange={choose}
        />
      </Line>
      {emphasis && (
        <>
          <DurationField
            label={t('control.builder.motion.beat')}
            value={emphasis.durationMs ?? emphasisDefaults.durationMs}
            min={bounds(emphasis.kind)[0]}
            max={bounds(emphasis.kind)[1]}
            onChange={(durationMs) => set({ ...emphasis, durationMs }, 'emphasis')}
          />
          <Look emphasis={emphasis} onChange={set} />
          <ConditionEditor
            label={t('control.builder.motion.when')}
            value={emphasis.when}
            list={list}
            onChange={(when) => set(patched(emphasis, { when }))}
          />
          {!emphasis.when && <p className="ui-section-hint">{t('control.builder.motion.whenNone')}</p>}
        </>
      )}
    </>
  );
}

/**
 * The mark is handed on to the builder along with the change; the reset of the colour gives none.
 */
interface LookProps {
  emphasis: EmphasisSpec;
  onChange: (emphasis: EmphasisSpec, mark?: string) => void;
}

/**
 * Strength applies to each kind, colour only to a glow. The reset button appears only when a
 * colour is stored, since otherwise the usual one is shown already.
 */
function Look({ emphasis, onChange }: LookProps) {
  const t = useTranslate();
  // The default is filled in for showing only; it is not written into the spec by opening the
  // panel.
  const { kind, color, strength = emphasisDefaults.strength } = emphasis;
  const percent = (value: number) => t('control.studio.allSettings.percent', { n: value });
  return (
    <>
      <Line label={t('control.builder.motion.emphStrength')} size="s">
        <Slider
          value={Math.round(strength * 100)}
          min={weakest * 100}
          max={strongest * 100}
          step={25}
          format={percent}
          onCommit={(value) => {
            // Back from percent to a fraction, 75 to 0.75, and held within the limits whatever
            // number the slider hands over.
            const next = clamp(Math.round(value) / 100, weakest, strongest);
            // The default strength is passed as undefined instead of its number, so a layer set
            // back to it reads like one that was never changed.
            onChange(
              patched(emphasis, { strength: next === emphasisDefaults.strength ? undefined : next }),
              'emphasis',
            );
          }}
        />
      </Line>
      {kind === 'glow' && (
        <Line label={t('control.builder.motion.emphColour')} size="s">
          <ColourControl
            value={color ?? usualGlow}
            onChange={(next) => onChange({ ...emphasis, color: next }, 'emphasisColour')}
          />
          {color && (
            <Button
              kind="quiet"
              size="s"
              icon="x"
              label={t('control.builder.motion.emphColourReset')}
              onClick={() => onChange(patched(emphasis, { color: undefined }))}
            />
          )}
        </Line>
      )}
    </>
  );
}
