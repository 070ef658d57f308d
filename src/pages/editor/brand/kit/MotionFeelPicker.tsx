/*
 * Lets somebody choose the pace of the graphics by watching small samples of it. Each tile holds
 * three bars that playSample animates with the factors of its feel: once for all tiles when the
 * picker appears, then again for a tile that is pointed at or focused. Choosing a tile edits the
 * look; playing a sample changes nothing in it.
 */
import { useEffect, useId, useRef } from 'react';
import { type MotionFeel, motionFeels } from '#common/domain/themes/scales.ts';
import { reducedMotionOn } from '../../../core/page/pageKind.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { useLook, useLookEditor } from '../../look/lookEditor.ts';
import './kitTexts.ts';
import './kit.css';

/**
 * This order is used for the tiles as well as for the samples played at the start, so both must go
 * on using the same list.
 */
const feels = Object.keys(motionFeels) as MotionFeel[];
/** Of a graphic's lines in the sample, in percent. */
const bars = [90, 60, 76];
/** Of the middle feel; the others are its factors. Slow enough to be compared. */
const sampleMs = { duration: 420, stagger: 90 };

/**
 * Bars start one after another. With both factors at 1 they are delayed by 0, 90 and 180 ms and
 * run for 420 ms, so the last ends after 600 ms. Running animations are cancelled first, so that a
 * repeated call starts afresh and does not pile up. The backwards fill keeps a waiting bar hidden
 * during its delay.
 */
function playSample(tile: Element | null | undefined, feel: MotionFeel): void {
  if (!tile || reducedMotionOn()) return;
  const { duration, stagger } = motionFeels[feel];
  for (const [index, bar] of tile.querySelectorAll('i').entries()) {
    for (const running of bar.getAnimations()) running.cancel();
    bar.animate(
      [
        { transform: 'translateX(-24px)', opacity: 0 },
        { transform: 'none', opacity: 1 },
      ],
      {
        duration: sampleMs.duration * duration,
        delay: index * sampleMs.stagger * stagger,
        easing: 'cubic-bezier(0.2, 0.8, 0.2, 1)',
        fill: 'backwards',
      },
    );
  }
}

/** How quickly the graphics of the look come and go; each tile shows it. */
export function MotionFeelPicker() {
  const t = useTranslate();
  const editor = useLookEditor();
  const name = useId();
  const now = useLook((look) => look.motionFeel) ?? 'broadcast';
  const group = useRef<HTMLFieldSetElement>(null);
  // The tiles are found by position: child number n of the fieldset belongs to feels[n]. Another
  // element put among the labels would shift the samples.
  useEffect(() => {
    const tiles = [...(group.current?.children ?? [])];
    for (const [index, feel] of feels.entries()) playSample(tiles[index], feel);
  }, []);
  const title = t('control.studio.brand.motion');
  return (
    <PanelSection title={title} hint={t('control.studio.brand.motion.hint')}>
      <fieldset ref={group} aria-label={title} className="kit-feels">
        {feels.map((feel) => (
          <label key={feel} onPointerEnter={({ currentTarget }) => playSample(currentTarget, feel)}>
            <input
              type="radio"
              name={name}
              checked={feel === now}
              onChange={() => editor.edit({ motionFeel: feel })}
              onFocus={({ currentTarget }) => playSample(currentTarget.parentElement, feel)}
            />
            <span aria-hidden="true">
              {bars.map((width) => (
                <i key={width} style={{ width: `${width}%` }} />
              ))}
            </span>
            <b>{t(`control.studio.brand.feel.${feel}`)}</b>
            <small>{t(`control.studio.brand.feel.${feel}.hint`)}</small>
          </label>
        ))}
      </fieldset>
      {reducedMotionOn() && <p className="ui-section-hint">{t('control.studio.brand.motion.reduced')}</p>}
    </PanelSection>
  );
}
