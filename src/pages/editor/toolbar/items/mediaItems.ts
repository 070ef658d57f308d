// Photos of drivers and the pictures of cameras.
import { selectorLabel } from '../../values/valueNames.ts';
import type { ToolbarItems } from '../items.ts';
import { opens, toolOf } from './makeItems.ts';

/**
 * Loads the module that five of the panels below share. The import stands in a function, so
 * nothing is fetched until a panel is asked for, and later calls get the same module from the
 * loader's cache.
 */
const photos = () => import('../../appearance/media/PhotoControls.tsx');
/**
 * The same for the three camera panels; it stands apart from `photos` so that a photo panel does
 * not load the camera code.
 */
const cameras = () => import('../../appearance/media/CameraControls.tsx');

/** They keep their identity, so that a panel which was open before is there at once. */
const panels = {
  // The `then` picks the component out of the module, because `opens` wants a promise of the
  // component itself.
  follows: () => import('./CarPanels.tsx').then((m) => m.FollowsPanel),
  shape: () => photos().then((m) => m.MediaShape),
  ring: () => photos().then((m) => m.MediaRing),
  colours: () => photos().then((m) => m.PhotoColours),
  focus: () => photos().then((m) => m.PhotoFocus),
  ifMissing: () => photos().then((m) => m.PhotoFallback),
  camera: () => cameras().then((m) => m.CameraSource),
  aspect: () => cameras().then((m) => m.CameraAspect),
  ifDark: () => cameras().then((m) => m.CameraFallback),
};

/**
 * `toolOf` spreads these details after its own label, so a `label` given here replaces the text of
 * the id. `cameraFollows` uses that: a source of kind 'car' shows its selector, another kind the
 * words for the crew camera. `pressed` of `ring` and `photoColour` asks whether the field is set,
 * whatever its value.
 */
export const mediaItems = {
  follows: toolOf(['driverPhoto'], 'follows', ({ car }, { t }) => ({
    ...opens('user', panels.follows),
    label: selectorLabel(car, t),
    value: 'plain',
  })),
  maskShape: toolOf(['driverPhoto', 'cameraFrame'], 'maskShape', opens('border-corners', panels.shape)),
  photoColour: toolOf(['driverPhoto'], 'photoColour', ({ treatment }) => ({
    ...opens('droplet', panels.colours),
    pressed: treatment !== undefined,
  })),
  cropFocus: toolOf(['driverPhoto'], 'cropFocus', opens('arrows-move', panels.focus)),
  ring: toolOf(['driverPhoto', 'cameraFrame'], 'ring', ({ ring }) => ({
    icon: 'border-all',
    panel: panels.ring,
    pressed: ring !== undefined,
  })),
  ifMissing: toolOf(['driverPhoto'], 'ifMissing', opens('circle-dashed', panels.ifMissing)),
  cameraFollows: toolOf(['cameraFrame'], 'cameraFollows', ({ source }, { t }) => ({
    ...opens('camera', panels.camera),
    label: source.kind === 'car' ? selectorLabel(source.car, t) : t('control.studio.toolbar.crewCamera'),
    value: 'plain',
  })),
  aspect: toolOf(['cameraFrame'], 'aspect', opens('aspect-ratio', panels.aspect)),
  ifDark: toolOf(['cameraFrame'], 'ifDark', opens('circle-dashed', panels.ifDark)),
} satisfies ToolbarItems;
