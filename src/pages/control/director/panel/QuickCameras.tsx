/*
 * Offers camera groups for the car in the picture: quick keys, a list of all groups, and a menu
 * that changes the keys. The keys are worked out on each render from the simulator's groups and
 * the operator's choice. A click on a key or a pick from the list cuts at once. A right click or
 * the plus key opens the menu, whose items store a new choice through setChoice, and the keys
 * follow from that.
 */
import { type MouseEvent, useState } from 'react';
import { useCameraGroups } from '../../../core/cameras/cameraGroups.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import type { FloatAnchor } from '../../../core/ui/Float.tsx';
import { Group } from '../../../core/ui/Group.tsx';
import { CueKey } from '../../../core/ui/Lamp.tsx';
import { Menu, type MenuItem } from '../../../core/ui/Menu.tsx';
import { pointOf } from '../../../core/ui/pointOf.ts';
import { Select } from '../../../core/ui/Select.tsx';
import { fireCameraGroup } from '../fireCameraGroup.ts';
import { focusedCar } from '../liveShot.ts';
import { Key } from './Key.tsx';
import {
  type QuickCamera,
  quickCameras,
  useQuickCameraChoice,
  withCamera,
  withoutCamera,
} from './quickCameras.ts';

/**
 * One menu serves all keys; this says for which of them it is open.
 */
interface OpenMenu {
  /** Null: a key is being added. */
  readonly camera: QuickCamera | null;
  readonly anchor: FloatAnchor;
}

/** Other cameras on the car in the picture. */
export function QuickCameras() {
  const t = useTranslate();
  const groups = useCameraGroups();
  // Null before the director topic has come; it equals no group number, so no key is lit.
  const onAir = useTopic('director', (director) => director.camGroupNumber) ?? null;
  const [choice, setChoice] = useQuickCameraChoice();
  const [menu, setMenu] = useState<OpenMenu | null>(null);
  // The car is looked up at the click, so the cut goes to the one in focus then and the component
  // need not follow the focus.
  const cut = (group: number) => fireCameraGroup(group, focusedCar(getOverlayHubClient()));
  const openMenu = (event: MouseEvent, camera: QuickCamera | null) => {
    // Keeps the browser's own context menu from opening over this one.
    event.preventDefault();
    setMenu({ camera, anchor: pointOf(event) });
  };

  // Stands below the hooks, which React needs to be called in the same order on every render, with
  // or without cameras.
  if (groups.length === 0) return <p className="dir-waiting">{t('control.director.waitingCameras')}</p>;
  return (
    <>
      <Group label={t('control.director.tile.quick')} className="dir-cameras">
        {quickCameras(groups, choice).map((camera) => (
          <CueKey
            key={camera.id}
            shape="camera"
            state={camera.group.num === onAir ? 'air' : 'off'}
            label={camera.label}
            title={t('control.director.quickCam.title', { name: camera.group.name })}
            onClick={() => cut(camera.group.num)}
            onContextMenu={(event) => openMenu(event, camera)}
          />
        ))}
        <Key
          icon="plus"
          title={t('control.director.quickCam.add.title')}
          aria-label={t('control.director.quickCam.add.title')}
          onClick={(event) => openMenu(event, null)}
        />
        <Select
          label={t('control.director.allCameras.title')}
          title={t('control.director.allCameras.title')}
          className="dir-all"
          value=""
          options={[
            { value: '', label: t('control.director.allCameras') },
            ...groups.map(({ num, name }) => ({ value: String(num), label: name })),
          ]}
          onChange={(num) => num && cut(Number(num))}
        />
      </Group>
      {menu && (
        <Menu
          label={t(menu.camera ? 'control.director.changeCamera' : 'control.director.addCameraButton')}
          items={menuItems(menu.camera)}
          anchor={menu.anchor}
          onClose={() => setMenu(null)}
        />
      )}
    </>
  );

  // The groups always come first. A default key then gets reset and remove, an added key only
  // remove; the plus key gets restore, and only if something was removed. The rule is drawn just
  // when one of these follows.
  function menuItems(camera: QuickCamera | null): MenuItem[] {
    // A null id is how withCamera learns that a key is being added and not changed.
    const keyId = camera?.id ?? null;
    const { changed, added, removed } = choice;
    // An added key has no default to return to, so the reset item is left out for it.
    const isOwn = added.some(({ id }) => id === keyId);
    return [
      { heading: t(camera ? 'control.director.changeCamera' : 'control.director.addCameraButton') },
      ...groups.map((group) => ({
        label: group.name,
        ...(camera && { on: group.num === camera.group.num, radio: true as const }),
        onSelect: () => setChoice(withCamera(choice, keyId, group)),
      })),
      ...(camera || removed.length > 0 ? (['rule'] as const) : []),
      ...(camera && !isOwn
        ? [
            {
              label: t('control.director.resetToDefault'),
              disabled: changed[camera.id] === undefined,
              // Writes undefined over the entry instead of deleting it; the disabled test reads
              // both the same way. Added and removed keys stay as they are.
              onSelect: () => setChoice({ ...choice, changed: { ...changed, [camera.id]: undefined } }),
            },
          ]
        : []),
      ...(camera
        ? [
            {
              label: t('control.director.removeButton'),
              warn: true,
              // The menu for the plus key has no camera, so this item exists only where there is
              // an id to remove.
              onSelect: () => setChoice(withoutCamera(choice, camera.id)),
            },
          ]
        : []),
      ...(!camera && removed.length > 0
        ? [
            {
              label: t('control.director.restoreButtons'),
              // Brings back all removed keys at once, while changed and added ones keep their
              // state.
              onSelect: () => setChoice({ ...choice, removed: [] }),
            },
          ]
        : []),
    ];
  }
}
