// In each language but English a floor of pages has its texts in one file. Pages on air fetch the first floor alone,
// the operator's pages all of them, in this order.

/** Folders of texts below `pages`; "logic/" stands for all that is in it. What isn't named here belongs to "control". */
const folders = {
  graphics: ['core/boot', 'core/texts', 'core/texts/graphics', 'core/texts/incidents', 'logic/', 'overlays/'],
  control: [],
  settings: ['core/texts/forms', 'core/texts/settings', 'settings/'],
  editors: ['core/theme/surfaces', 'editor/'],
} as const;

export type TextFloor = keyof typeof folders;
export const textFloors = Object.keys(folders) as TextFloor[];

export function textFloorOf(folder: string): TextFloor {
  const isIn = (name: string) => (name.endsWith('/') ? `${folder}/`.startsWith(name) : folder === name);
  return textFloors.find((floor) => folders[floor].some(isIn)) ?? 'control';
}
