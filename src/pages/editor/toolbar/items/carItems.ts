// What follows a car: tyres, sectors, the car itself. Icons, too.
import { elementDefaults } from '#common/document/format/defaults.ts';
import { patchElements } from '../../doc/elements.ts';
import type { ToolbarItems } from '../items.ts';
import { SegmentGapField, SegmentsField } from './CarFields.tsx';
import { opens, toolOf } from './makeItems.ts';

/** They keep their identity, so that a panel which was open before is there at once. */
const panels = {
  // The import runs when the function is called, so the code of a panel is fetched on demand;
  // later calls get the module that is already loaded.
  iconPick: () => import('../../inspector/IconChoice.tsx').then((m) => m.IconChoice),
  follows: () => import('./CarPanels.tsx').then((m) => m.FollowsPanel),
  tyreShape: () => import('./CarPanels.tsx').then((m) => m.TyreShapePanel),
  ifMissing: () => import('./CarPanels.tsx').then((m) => m.MissingPanel),
  carSource: () => import('../../appearance/media/CarSource.tsx').then((m) => m.CarSource),
};

/**
 * Each entry names the kinds of element it serves, then its key, then what it does. That last part
 * is a plain object where the button looks the same for every element, and a function where it
 * depends on the element's settings.
 */
export const carItems = {
  iconPick: toolOf(['icon'], 'iconPick', opens('sparkles', panels.iconPick)),
  follows: toolOf(['tyre', 'sectors', 'carRender'], 'follows', opens('link', panels.follows)),
  tyreShape: toolOf(['tyre'], 'tyreShape', opens('border-corners', panels.tyreShape)),
  tyreLabel: toolOf(['tyre'], 'tyreLabel', ({ showLabel = elementDefaults.tyre.showLabel }, { builder }) => ({
    icon: 'typography',
    pressed: showLabel,
    // Flips what is shown, not what is stored: with no showLabel set, the first click writes the
    // opposite of the default, as an explicit true or false.
    run: () => void builder.change(patchElements({ showLabel: !showLabel })),
  })),
  ifMissing: toolOf(['tyre', 'carRender'], 'ifMissing', opens('circle-dashed', panels.ifMissing)),
  segments: toolOf(['sectors'], 'segments', { icon: 'columns-3', Field: SegmentsField }),
  segmentGap: toolOf(['sectors'], 'segmentGap', { icon: 'spacing-horizontal', Field: SegmentGapField }),
  carSource: toolOf(['carRender'], 'carSource', opens('photo', panels.carSource)),
  carShadow: toolOf(['carRender'], 'carShadow', ({ shadow }, { builder }) => ({
    icon: 'shadow',
    pressed: shadow === true,
    // Unlike the label, no shadow is stored as absence: off writes undefined, on writes true.
    run: () => void builder.change(patchElements({ shadow: shadow ? undefined : true })),
  })),
} satisfies ToolbarItems;
