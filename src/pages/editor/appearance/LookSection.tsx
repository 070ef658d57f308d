/*
 * Edits the look of the selection in three panels: ready looks and materials, ground and opacity,
 * then corners, padding and borders. They share one style edit, which gives the style to show and
 * takes the patches. The last selected element decides which controls fit, while the length rows
 * get the styles of all selected elements. Two keys in the first panel's head copy and paste a
 * style through the clipboard operations.
 */
import { type ReactNode, use, useState } from 'react';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { FoldRow, PanelSection } from '../../core/ui/PanelSection.tsx';
import { Slider } from '../../core/ui/Slider.tsx';
import { useBuilder, useGraphic } from '../graphic/builder.ts';
import { clipboard } from '../graphic/clipboard.ts';
import { clipboardOperations } from '../graphic/clipboardOperations.ts';
import { useSelected } from '../graphic/useSelected.ts';
import { takePicture } from '../media/takePicture.ts';
import { useStore } from '../state/store.ts';
import { FewSettingsContext } from '../style/FewSettingsContext.ts';
import { FillControl } from '../style/FillControl.tsx';
import { borderRows, paddingRows, radiusRows } from '../style/lengthRows.ts';
import { MaterialsRow, QuickStyles, useMaterialName } from '../style/MaterialsRow.tsx';
import { PaintControl } from '../style/PaintControl.tsx';
import { BorderSides, CornerRadii } from '../style/SidesControl.tsx';
import { StyleColour } from '../style/StyleColour.tsx';
import { StyleRows } from '../style/StyleRows.tsx';
import { useStyleEdit } from '../style/styleEdit.ts';
import { StylePresets } from './StylePresets.tsx';
import './appearanceTexts.ts';

/** They are drawn in a colour of their own, on the ground that they have. */
const inked: readonly GraphicElement['type'][] = ['progress', 'icon', 'trackMap', 'vector'];

/** How what is selected looks: ready looks first, then its ground and its edges. */
export function LookSection() {
  const t = useTranslate();
  const edit = useStyleEdit();
  // An imported picture is placed with `builder.get().selection`, read when the file arrives, so
  // it goes by the selection of that moment and not by that of the last render.
  const builder = useBuilder();
  const { elements } = useSelected();
  // The last one in the selection; undefined if nothing is selected.
  const element = elements.at(-1);
  // One entry for each selected element, possibly undefined, for the rows of radii, paddings and
  // borders.
  const styles = elements.map(({ style }) => style);
  const assets = useGraphic((draft) => draft.assets) ?? [];
  // When set, the controls for single corners and single sides are left out; the rows for all of
  // them together stay.
  const isShort = use(FewSettingsContext);
  const materialName = useMaterialName();
  const [areMaterialsOpen, openMaterials] = useState(false);
  // Has to come after the hooks above: React needs the same hooks in the same order on each
  // render, also when the selection becomes empty.
  if (!element) return null;
  // `id` is part of the keys of the corner and side controls, so another element gets fresh ones
  // and no state is carried over from the one before.
  const { id, type } = element;
  // A style without opacity is fully opaque, and the slider then stands at 100.
  const { opacity = 1 } = edit.style;
  // Turns the slider's percent into a patch, for trying and for committing alike. 100 gives
  // undefined, the opaque default; 55 gives 0.55, which the slider rounds back to 55; 0 stays 0
  // and is not mistaken for unset.
  const asOpacity = (percent: number) => ({ opacity: percent >= 100 ? undefined : percent / 100 });
  return (
    <>
      <PanelSection title={t('control.builder.inspector.style')} end={<StyleKeys />}>
        <StylePresets edit={edit} type={type} />
        <QuickStyles edit={edit} />
        <FoldRow
          label={t('control.builder.style.moreFinishes')}
          face={materialName(edit.style.materialId) ?? t('control.builder.style.slotNone')}
          open={areMaterialsOpen}
          onToggle={openMaterials}
        >
          <MaterialsRow edit={edit} />
        </FoldRow>
      </PanelSection>
      <PanelSection title={t('control.builder.style.fillMode')}>
        {inked.includes(type) && <StyleColour edit={edit} kind="text" />}
        <FillControl
          edit={edit}
          assets={assets}
          onImport={(file) => void takePicture(builder, file, 'texture', builder.get().selection)}
        />
        <Line label={t('control.builder.style.opacity')} size="s">
          <Slider
            min={0}
            max={100}
            step={5}
            value={Math.round(opacity * 100)}
            unit="%"
            onTry={(percent) => edit.tryOut?.(percent === null ? null : asOpacity(percent))}
            onCommit={(percent) => edit.patch(asOpacity(percent), 'opacity')}
          />
        </Line>
      </PanelSection>
      <PanelSection title={t('control.builder.style.edges')}>
        <StyleRows rows={radiusRows} edit={edit} styles={styles} />
        {!isShort && <CornerRadii key={`corners-${id}`} edit={edit} />}
        <StyleRows rows={[...paddingRows, ...borderRows]} edit={edit} styles={styles} />
        {!isShort && <BorderSides key={`sides-${id}`} edit={edit} />}
        <PaintControl edit={edit} kind="border" />
      </PanelSection>
    </>
  );
}

/** Takes a look along to other elements, also of other graphics. */
function StyleKeys(): ReactNode {
  const t = useTranslate();
  const builder = useBuilder();
  // Subscribes to the whole clipboard, so the keys are enabled or disabled as soon as its content
  // changes. An operation without `takes` is never disabled; one with it is asked whether it
  // accepts what was copied.
  const copied = useStore(clipboard, (now) => now);
  return (
    <span className="ap-keys">
      {clipboardOperations
        .filter(({ id }) => id === 'copyStyle' || id === 'pasteStyle')
        .map(({ id, icon, labelKey, run, takes }) => (
          <Button
            key={id}
            kind="quiet"
            size="s"
            icon={icon}
            label={t(labelKey)}
            disabled={takes !== undefined && !takes(copied)}
            onClick={() => void run(builder)}
          />
        ))}
    </span>
  );
}
