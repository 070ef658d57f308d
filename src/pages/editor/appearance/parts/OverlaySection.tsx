/*
 * Draws two panel sections for an overlay that sits inside a graphic: one with facts about it and
 * a jump to its look, the other with its parts. Both start from the first selected element and
 * show nothing when overlayOf finds no overlay for it. Which part is picked lives in canvasShows,
 * outside these components, so the list here reads and writes the same choice that other users of
 * that store see. The values of the picked part come from usePartOfOverlay, which also writes
 * them.
 */
import type { GraphicElement } from '#common/document/format/elements.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { overlayNameKey } from '../../../core/texts/overlayName.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import type { DesignSurface, SurfaceSlot } from '../../../core/theme/surfaces/designSurfaces.ts';
import { activeSurface } from '../../../core/theme/surfaces/overlaySurface.ts';
import '../../../core/texts/settings/sharedSettingsTexts.ts';
import '../../../core/theme/surfaces/slotTexts.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { engineFrameLabelKeys, engineTypeInfo } from '../../../overlays/custom/engine/engineTypes.ts';
import { overlayOf } from '../../doc/typeInfo.ts';
import { canvasShows, showOnCanvas } from '../../graphic/canvasShows.ts';
import { useSelected } from '../../graphic/useSelected.ts';
import { useBrandKit } from '../../look/brandKit.ts';
import { goTo } from '../../state/intent.ts';
import { useStore } from '../../state/store.ts';
import { OverlapNote } from '../../style/parts/OverlapNote.tsx';
import { PartProperties } from '../../style/parts/PartProperties.tsx';
import { usePartOfOverlay } from './usePartOfOverlay.ts';
import '../appearanceTexts.ts';
import '../appearance.css';

/** A built-in overlay inside the graphic: when it shows, and where it gets its look from. */
export function OverlaySection() {
  const t = useTranslate();
  // With nothing selected the element is undefined, hence the test before overlayOf.
  const [element] = useSelected().elements;
  const overlayKey = element && overlayOf(element);
  // Called before the exit below, as hooks must run in the same order on every render; it accepts
  // a missing key for that reason.
  const surface = useSurface(overlayKey);
  if (!overlayKey) return null;
  const info = engineTypeInfo(element.type);
  // The overlay's key itself serves as the name where no text key is known for it.
  const name = t(overlayNameKey(overlayKey) ?? overlayKey);
  // The field names here are part of the text keys: 'appears' is looked up as
  // control.builder.engine.appears for the term, and its value is the key of the description.
  // Renaming a field therefore changes which text is shown. An arm other than 'live' gets the text
  // for armed.
  const facts = info && {
    appears: info.armingKey,
    canvas: `control.builder.engine.canvas${info.arm === 'live' ? 'Live' : 'Armed'}`,
    frameTitle: engineFrameLabelKeys[info.frame],
  };
  return (
    <PanelSection
      title={t('control.builder.engine.title')}
      hint={`${t('control.builder.engine.what', { name })} ${t('control.builder.engine.noOptions')}`}
    >
      {facts && (
        <dl className="ap-facts">
          {Object.entries(facts).map(([fact, key]) => (
            <div key={fact}>
              <dt>{t(`control.builder.engine.${fact}`)}</dt>
              <dd>{t(key)}</dd>
            </div>
          ))}
        </dl>
      )}
      <Button
        size="s"
        icon="arrow-right"
        title={t('control.builder.engine.restyle')}
        onClick={() => void goTo({ editor: { kind: 'broadcast', overlayKey } })}
      >
        {t('control.builder.engine.restyleJump', { scene: name })}
      </Button>
      {surface && surface.slots.length > 0 && (
        <p className="ui-section-hint">{t('control.builder.engine.partsCanvasHint')}</p>
      )}
    </PanelSection>
  );
}

/** Its parts, each of which can look different in this graphic alone. */
export function OverlayPartsSection() {
  const t = useTranslate();
  const [element] = useSelected().elements;
  const overlayKey = element && overlayOf(element);
  const surface = useSurface(overlayKey);
  if (!overlayKey) return null;
  return (
    <PanelSection
      title={t('control.builder.engine.partsTitle')}
      hint={t(
        surface?.slots.length ? 'control.builder.engine.partsNote' : 'control.builder.engine.partsNone',
      )}
    >
      {surface && <Parts element={element} surface={surface} />}
    </PanelSection>
  );
}

/** What of the overlay can look different; null for nothing. */
function useSurface(overlayKey: string | undefined): DesignSurface | null {
  // Both hooks run even without a key. The selector takes the whole scene because activeSurface is
  // given all of it.
  const { themeId } = useBrandKit();
  const config = useSceneValue((scene) => scene);
  return overlayKey ? activeSurface(overlayKey, themeId, config) : null;
}

function Parts({ element, surface: { slots } }: { element: GraphicElement; surface: DesignSurface }) {
  const t = useTranslate();
  // A part picked in another element counts as no pick, so its slot id can't select a part here
  // that happens to share it.
  const pick = useStore(canvasShows, ({ pickedPart }) =>
    pickedPart?.elementId === element.id ? pickedPart : null,
  );
  // Falls back to the first part when nothing is picked, or when the picked id is not among the
  // slots of this surface. With no slots at all there is nothing to draw.
  const slot = slots.find(({ id }) => id === pick?.slot) ?? slots[0];
  if (!slot) return null;
  // Turns the ids of the pick into slots, in the same order, and drops those this surface doesn't
  // have. Without a pick the stack is undefined.
  const stack = pick?.stack.flatMap((id) => slots.find((one) => one.id === id) ?? []);
  // Writes the pick for this element. Choosing from the list starts a stack with that one part,
  // whereas a jump from the note passes on the present stack, so that one can go on jumping among
  // the same parts.
  const choose = (id: string, behind: readonly string[]) =>
    showOnCanvas({ pickedPart: { elementId: element.id, slot: id, stack: behind } });
  // The key on PartPane makes React mount it anew for each part, so that measurements and other
  // local state of the last part don't show up under the next.
  return (
    <>
      <p className="ui-section-hint">{t('control.builder.engine.partsCanvasHint')}</p>
      <Line label={t('control.builder.engine.partsPart')} size="s">
        <Select
          value={slot.id}
          options={slots.map(({ id, labelKey }) => ({ value: id, label: t(labelKey) }))}
          onChange={(id) => choose(id, [id])}
        />
      </Line>
      <OverlapNote slot={slot} stack={stack} onJump={({ id }) => choose(id, pick?.stack ?? [id])} />
      <PartPane key={slot.id} element={element} slot={slot} />
    </>
  );
}

function PartPane({ element, slot }: { element: GraphicElement; slot: SurfaceSlot }) {
  const t = useTranslate();
  const part = usePartOfOverlay(element, slot);
  // What is set for the part and what is set for its even variant count together: with nothing on
  // the part and one property on the even one, 0 + 1 is above 0 and the reset button shows.
  const isSet = Object.keys(part.declared).length + Object.keys(part.even).length > 0;
  return (
    <>
      <PartProperties part={part} props={slot.props} />
      {isSet && (
        <Button size="s" icon="arrow-back-up" onClick={part.reset}>
          {t('control.builder.engine.partsReset')}
        </Button>
      )}
    </>
  );
}
