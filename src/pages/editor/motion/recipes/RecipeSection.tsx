/*
 * Lets one choose a movement recipe, its speed and a gentle variant, shows them on a small sample,
 * and applies them to the graphic on a press. The choices live in local state and reach the
 * document only through `applyRecipe`. The sample builds its own little graphic from the same
 * three values, so looking at recipes leaves the document alone. The canvas plays after a change
 * that took effect, or when one of the two play buttons is pressed.
 */
import { useState } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { panel } from '#common/templates/kit/elements.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Check } from '../../../core/ui/Check.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import {
  type MotionRecipe,
  type MotionSpeed,
  motionRecipe,
  motionRecipes,
  motionSpeeds,
} from '../../doc/motionRecipe.ts';
import { useBuilder, useGraphic } from '../../graphic/builder.ts';
import { playOnCanvas } from '../../graphic/canvasShows.ts';
import { GraphicThumbnail } from '../../preview/GraphicThumbnail.tsx';
import { usePreviewSettings } from '../../preview/settings.ts';
import { TimingKey } from '../timing/TimingDialog.tsx';
import { applyRecipe } from './applyRecipe.ts';
import '../motionTexts.ts';
import '../motion.css';

/** Movements for several layers at once, by a name. */
export function RecipeSection() {
  const t = useTranslate();
  const builder = useBuilder();
  // Decides just the hint here: with nothing selected it speaks of the whole graphic, otherwise of
  // the selection.
  const isWhole = useGraphic((_, { selection }) => selection.ids.length === 0);
  const [recipe, setRecipe] = useState<MotionRecipe>('cascade');
  const [speed, setSpeed] = useState<MotionSpeed>('normal');
  const [isGentle, setGentle] = useState(false);
  return (
    <PanelSection
      title={t('control.builder.recipe.title')}
      hint={t(isWhole ? 'control.builder.recipe.whole' : 'control.builder.recipe.selected')}
    >
      <Line label={t('control.builder.recipe.label')} size="s">
        <Select
          value={recipe}
          options={motionRecipes.map((value) => ({
            value,
            label: t(`control.builder.recipe.style.${value}`),
          }))}
          onChange={setRecipe}
        />
      </Line>
      <Line label={t('control.builder.recipe.speedLabel')} size="s">
        <Select
          value={speed}
          options={motionSpeeds.map((value) => ({
            value,
            label: t(`control.builder.recipe.speed.${value}`),
          }))}
          onChange={setSpeed}
        />
      </Line>
      <Check checked={isGentle} onChange={setGentle}>
        {t('control.builder.recipe.gentle')}
      </Check>
      <Sample key={`${recipe} ${speed} ${isGentle}`} recipe={recipe} speed={speed} isGentle={isGentle} />
      <div className="mo-keys">
        <Button
          size="s"
          icon="check"
          onClick={() => {
            // `change` tells whether anything was changed; if not, the canvas stays still. The
            // replay button next to it plays in either case.
            if (builder.change(applyRecipe(recipe, speed, isGentle))) playOnCanvas('entrance');
          }}
        >
          {t('control.builder.recipe.apply')}
        </Button>
        <Button size="s" icon="player-play" onClick={() => playOnCanvas('entrance')}>
          {t('control.builder.recipe.replay')}
        </Button>
        <Button size="s" icon="door-exit" onClick={() => playOnCanvas('exit')}>
          {t('control.builder.recipe.exit')}
        </Button>
        <TimingKey />
      </div>
    </PanelSection>
  );
}

interface SampleProps {
  recipe: MotionRecipe;
  speed: MotionSpeed;
  isGentle: boolean;
}

/** Three lines that move so. */
function Sample({ recipe, speed, isGentle }: SampleProps) {
  const t = useTranslate();
  // Serves as the key of the thumbnail: each press raises it, React mounts a new thumbnail, and
  // the movement starts from the beginning.
  const [replays, replay] = useState(0);
  // Either of two things keeps the sample still: reduced motion in the preview settings, or a
  // graphic whose own `motion` isn't 'full'. A graphic that doesn't say counts as 'full'.
  const isStill = usePreviewSettings(({ reducedMotion }) => reducedMotion);
  const mode = useGraphic(({ motion = 'full' }) => motion);
  // Made once per mount, so new props alone wouldn't change it. That's why `RecipeSection` puts
  // recipe, speed and gentleness into the key of `Sample`: another choice mounts another sample.
  // Clicks on it keep the same graphic. The lines sit at 18, 50 and 82 px from the top and are
  // 360, 290 and 220 px wide; their index goes to `motionRecipe`, which can thus treat each line
  // differently.
  const [graphic] = useState(
    (): GraphicDoc => ({
      ...{
        id: 'recipe',
        slug: 'recipe',
        name: 'recipe',
        box: { w: 480, h: 120 },
        canvas: { w: 480, h: 120 },
      },
      elements: [0, 1, 2].map((index) => ({
        ...panel(`line${index}`, [24, 18 + index * 32, 360 - index * 70, 18], { fill: 'accent', radius: 4 }),
        ...motionRecipe(recipe, speed, isGentle, index),
      })),
    }),
  );
  return (
    <button
      type="button"
      className="mo-sample"
      title={t('control.builder.recipe.sampleHelp')}
      aria-label={t('control.builder.recipe.sampleReplay')}
      onClick={() => replay(replays + 1)}
    >
      <GraphicThumbnail
        key={replays}
        whole
        graphic={graphic}
        label={t('control.builder.recipe.sampleReplay')}
        plays={!isStill && mode === 'full'}
      />
    </button>
  );
}
