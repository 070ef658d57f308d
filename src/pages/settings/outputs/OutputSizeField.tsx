/*
 * Lets the operator choose the output resolution of the scene, as a preset or as a custom width.
 * The value is read from the scene config and written back whole, with preset, width and height
 * together, so the three can't drift apart.
 */
import { OUTPUT_PRESETS, type OutputResolution } from '#common/domain/scene/scalars.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { trackSettings } from '../../core/windows/trackUsage.ts';
import { outputSizeNames } from './outputSizes.ts';
import './outputTexts.ts';

/** The size that OBS shows the pages in; the graphics are laid out for it. */
export function OutputSizeField() {
  const t = useTranslate();
  const { setters } = useSceneControls();
  // A switch to custom keeps the present width and height, so coming from 1440p it starts at 2560
  // × 1440. From there only the width can be typed, and the height follows at 16:9: a width of
  // 1600 is stored with a height of 900.
  const { preset, width, height } = useSceneValue((config) => config.outputResolution);
  // Both fields store through here, so that each change is tracked as well.
  const store = (size: OutputResolution) => {
    setters.setOutputResolution(size);
    trackSettings('output');
  };
  const label = t('control.settings.obs.res.label');
  return (
    <Line size="l" label={label} hint={t('control.settings.obs.res.hint')}>
      <Select<OutputResolution['preset']>
        value={preset}
        options={[...outputSizeNames, { value: 'custom', label: t('control.settings.obs.res.custom') }]}
        onChange={(next) =>
          store({ preset: next, ...(next === 'custom' ? { width, height } : OUTPUT_PRESETS[next]) })
        }
      />
      {preset === 'custom' && (
        <>
          <NumberField
            label={t('control.settings.obs.res.customAria')}
            value={width}
            min={640}
            max={7680}
            step={16}
            onCommit={(next) => store({ preset, width: next, height: Math.round((next * 9) / 16) })}
          />
          <span className="ui-faint">{`× ${height} (16:9)`}</span>
        </>
      )}
    </Line>
  );
}
