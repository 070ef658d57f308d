/*
 * Offers the formats for counting laps and stages in the tower's head, each labelled with a sample
 * written in that format. The samples go through the same stageProgress and the same words that
 * the pylon's head has, with the operator's own labels, so a changed label shows up in the options
 * too. A pick writes just the one format field.
 */
import { ovalPylon } from '#common/domain/scene/ovalPylon/section.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { partsText } from '../../logic/race/templateParts.ts';
import { type ProgressFormat, stageProgress } from '../../overlays/timing/pylon/head/progressLine.ts';
import { pylonProgressText } from '../../overlays/timing/pylon/head/pylonProgressText.ts';
import './towerFormTexts.ts';

/**
 * The section's own word lists are the options, so a format added there appears here without a
 * change.
 */
const { lapLine, stageLine } = ovalPylon.fields.headerFormat.fields;
/** Lap 74 of 200, in a race whose stages end after 60 and 120 laps. */
const sample = { lap: 74, total: 200, stages: [60, 120] };

/** How the head counts the laps, each way as it would read. */
export function HeaderLineRows() {
  const t = useTranslate();
  const { setters } = useSceneControls();
  const format = useSceneValue((config) => config.ovalPylon.headerFormat);
  const labels = useSceneValue((config) => config.ovalPylon.labels);
  const words = pylonProgressText(t, labels);
  // Replaces one field of the stored format and keeps the other, so each option reads as it would
  // together with the present choice in the other select. The lap options get no stages and show a
  // race without them; the stage options get ends at 60 and 120, which puts lap 74 in the second
  // stage.
  const written = (as: Partial<ProgressFormat>, stages: readonly number[]) =>
    partsText(stageProgress(sample.lap, sample.total, stages, words, { ...format, ...as }));
  return (
    <>
      <Line label={t('control.pylonVar.lapLine')}>
        <Select
          value={format.lapLine}
          options={lapLine.words.map((value) => ({ value, label: written({ lapLine: value }, []) }))}
          onChange={(value) => setters.setOvalPylon({ headerFormat: { lapLine: value } })}
        />
      </Line>
      <Line label={t('control.pylonVar.stageLine')} tip={t('control.pylonVar.stageLine.title')}>
        <Select
          value={format.stageLine}
          options={stageLine.words.map((value) => ({
            value,
            label: written({ stageLine: value }, sample.stages),
          }))}
          onChange={(value) => setters.setOvalPylon({ headerFormat: { stageLine: value } })}
        />
      </Line>
    </>
  );
}
