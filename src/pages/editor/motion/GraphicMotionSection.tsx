/*
 * Sets the motion mode of the whole graphic and the step by which its layers follow each other,
 * and warns when the entrances together take long. It reads the live draft and writes through the
 * builder, so the warning follows each change. Defaults are stored as undefined: full motion and a
 * step of 0 leave no value behind.
 */
import { docLimits } from '#common/document/format/limits.ts';
import { patched } from '#common/lib/patched.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { LONG_ENTRANCE_MS } from '../checks/limits.ts';
import { docMotionLength } from '../doc/timing.ts';
import { useBuilder, useGraphic } from '../graphic/builder.ts';
import { DurationField } from '../style/motion/DurationField.tsx';
import { ReplayKey } from './MotionSection.tsx';
import './motionTexts.ts';
import './motion.css';

const modes = ['full', 'reduced', 'off'] as const;

/** How much the graphic moves as a whole, and how its layers follow each other. */
export function GraphicMotionSection() {
  const t = useTranslate();
  const builder = useBuilder();
  // Takes the entire document, since the length worked out below depends on all layers and not
  // only on the two settings.
  const draft = useGraphic((doc) => doc);
  // A document without a mode counts as full, which matches what the select stores when full is
  // chosen.
  const { motion = 'full', stagger } = draft;
  // In milliseconds. The warning shows it in seconds with one decimal: 3240 becomes 32 tenths and
  // reads 3.2.
  const { enterEnd } = docMotionLength(draft, 0);
  return (
    <PanelSection title={t('control.builder.motion.overlayTitle')}>
      <Line label={t('control.builder.motion.mode')} size="s">
        <Select
          value={motion}
          options={modes.map((value) => ({ value, label: t(`control.builder.motion.mode.${value}`) }))}
          onChange={(next) =>
            builder.change((doc) => patched(doc, { motion: next === 'full' ? undefined : next }))
          }
        />
      </Line>
      <DurationField
        label={t('control.builder.motion.stagger')}
        value={stagger?.stepMs ?? 0}
        max={docLimits.staggerMs}
        onChange={(stepMs) =>
          builder.change((doc) => patched(doc, { stagger: stepMs > 0 ? { stepMs } : undefined }), 'stagger')
        }
      />
      <p className="ui-section-hint">{t('control.builder.motion.overlayNote')}</p>
      <ReplayKey />
      {enterEnd > LONG_ENTRANCE_MS && (
        <p className="ui-section-hint mo-warn" role="status">
          {t('control.builder.motion.cascadeLong', { sec: Math.round(enterEnd / 100) / 10 })}
        </p>
      )}
    </PanelSection>
  );
}
