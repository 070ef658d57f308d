// Flags of countries.
import { elementDefaults } from '#common/document/format/defaults.ts';
import type { ToolbarItems } from '../items.ts';
import { opens, toolOf } from './makeItems.ts';
import './itemTexts.ts';

const load = () => import('./FlagPanels.tsx');

/** They keep their identity, so that a panel which was open before is there at once. */
const panels = {
  whose: () => load().then((m) => m.FlagSourcePanel),
  shape: () => load().then((m) => m.FlagShapePanel),
  ifUnknown: () => load().then((m) => m.FlagFallbackPanel),
};

export const flagItems = {
  flagWhose: toolOf(['nationFlag'], 'flagWhose', opens('flag', panels.whose)),
  flagShape: toolOf(['nationFlag'], 'flagShape', ({ shape = elementDefaults.nationFlag.shape }, { t }) => ({
    ...opens('border-corners', panels.shape),
    label: t(`control.studio.flag.shape.${shape}`),
    value: 'plain',
  })),
  flagIfUnknown: toolOf(['nationFlag'], 'flagIfUnknown', opens('circle-dashed', panels.ifUnknown)),
} satisfies ToolbarItems;
