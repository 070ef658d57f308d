import { type ReactNode, type RefObject, use } from 'react';
import { isPageKey, isSceneKey } from '#common/domain/overlays/lookup.ts';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { recommendedTheme } from '#common/domain/themes/lookup.ts';
import { SceneStoreContext } from '../../../core/scene/sceneStore.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import type { DesignSurface, SurfaceSlot } from '../../../core/theme/surfaces/designSurfaces.ts';
import { activeSurface, sceneSurfaces } from '../../../core/theme/surfaces/overlaySurface.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import type { CustomTheme } from '../../state/look.ts';
import type { SlotPick } from './PartPicker.tsx';
import { sceneEditOf } from './sceneGraphics.ts';

export interface TileHost {
  look: CustomTheme;
  /** Without it overlays are only looked at. */
  onFocus?: ((key: OverlayKey | null) => void) | undefined;
  /** Opens the overlay's own graphic, or makes one. */
  onEdit?: ((key: OverlayKey) => void) | undefined;
  /** A press on the focused overlay picks one of its parts; null: where there is none. */
  onPick?: ((pick: SlotPick | null) => void) | undefined;
  /** The id of the part that is being styled. */
  picked?: string | null;
}

interface Props extends TileHost {
  overlayKey: OverlayKey;
  name: string;
  /** The look has a graphic of its own in this place. */
  isLinked: boolean;
  /** Whose parts can be picked now. */
  surface: DesignSurface | null;
  /** Holds the picture. */
  frame: RefObject<HTMLElement | null>;
  /** A word about the parts. */
  children?: ReactNode;
}

/** Below the picture of an overlay: what it is, and what can be done with it. */
export function TileLine({ overlayKey, name, isLinked, surface, frame, children, ...host }: Props) {
  const { look, onEdit, onPick, picked = null } = host;
  return (
    <div className="pv-tile-line">
      <b className="ui-cut">{name}</b>
      <span className="pv-tile-say ui-cut">{children}</span>
      <OwnLook overlayKey={overlayKey} />
      {surface && onPick && (
        <PartList
          slots={surface.slots}
          picked={picked}
          onPick={(slot) => {
            const root = frame.current?.querySelector('.picture-canvas');
            onPick(slot && root ? { overlayKey, slot, root } : null);
          }}
        />
      )}
      {onEdit && (isSceneKey(overlayKey) || isPageKey(overlayKey)) && (
        <EditKey
          name={name}
          canEdit={sceneEditOf(look.base, overlayKey, isLinked) !== null}
          isLinked={isLinked}
          onPress={() => onEdit(overlayKey)}
        />
      )}
    </div>
  );
}

/** Null where nothing of the overlay can be restyled here: a graphic of the operator's own has its parts in its editor. */
export function usePartsToPick(key: OverlayKey, { base = recommendedTheme }: CustomTheme, isLinked: boolean) {
  const surface = useSceneValue((config) => activeSurface(key, base, config));
  return isLinked ? null : surface;
}

export function whyNoParts(
  key: OverlayKey,
  { base = recommendedTheme }: CustomTheme,
  isLinked: boolean,
): string {
  if (isLinked) return 'control.te.sheet.partsInBuilder';
  return sceneSurfaces(key, base, null).length > 0
    ? 'control.te.sheet.noSlotsVariant'
    : 'control.te.sheet.noSlots';
}

interface PartListProps {
  slots: readonly SurfaceSlot[];
  picked: string | null;
  onPick: (slot: SurfaceSlot | null) => void;
}

function PartList({ slots, picked, onPick }: PartListProps) {
  const t = useTranslate();
  return (
    <Select
      label={t('control.te.sheet.partPicker')}
      size="s"
      value={picked ?? ''}
      options={[
        { value: '', label: t('control.te.sheet.partPicker') },
        ...slots.map(({ id, labelKey }) => ({ value: id, label: t(labelKey) })),
      ]}
      onChange={(id) => onPick(slots.find((slot) => slot.id === id) ?? null)}
    />
  );
}

function EditKey({
  name,
  canEdit,
  isLinked,
  onPress,
}: {
  name: string;
  canEdit: boolean;
  isLinked: boolean;
  onPress: () => void;
}) {
  const t = useTranslate();
  const hint = isLinked ? 'control.te.sheet.editDoc' : 'control.te.sheet.editNew';
  return (
    <Button
      className="pv-tile-edit"
      kind="quiet"
      size="s"
      icon="pencil"
      disabled={!canEdit}
      aria-label={`${t('control.te.scenes.edit')}: ${name}`}
      title={t(canEdit ? hint : 'control.te.scenes.editNoTemplate')}
      onClick={onPress}
    >
      {t('control.te.scenes.edit')}
    </Button>
  );
}

/** An overlay whose theme was chosen in its settings doesn't follow the look. */
function OwnLook({ overlayKey }: { overlayKey: OverlayKey }) {
  const t = useTranslate();
  const hasOwn = useSceneValue((config) => Boolean(config.overlayThemes[overlayKey]));
  // What is changed here waits until the look goes on air. Nothing here may change the show itself.
  const staged = use(SceneStoreContext);
  if (!hasOwn) return null;
  return (
    <>
      <span className="ui-cut">{t('control.te.sheet.ownLook')}</span>
      {staged && (
        <Button
          kind="quiet"
          size="s"
          onClick={() => staged.change({ overlayThemes: { [overlayKey]: null } })}
        >
          {t('control.te.sheet.giveLook')}
        </Button>
      )}
    </>
  );
}
