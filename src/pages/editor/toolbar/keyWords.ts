import type { Translate } from '#common/lib/translateType.ts';
import './toolbarTexts.ts';

const isMac = /Mac/.test(navigator.userAgent);

/** What is called otherwise in each language; all other keys stand for themselves. */
const names: Readonly<Record<string, string | undefined>> = {
  Mod: 'control.builder.shortcuts.key.mod',
  Alt: 'control.builder.shortcuts.key.alt',
  Shift: 'control.builder.shortcuts.key.shift',
  Delete: 'control.builder.shortcuts.key.del',
  Backspace: 'control.builder.shortcuts.key.backspace',
  Escape: 'control.builder.shortcuts.key.esc',
  Space: 'control.builder.shortcuts.key.space',
  Home: 'control.studio.shortcuts.key.home',
  End: 'control.studio.shortcuts.key.end',
  DoubleClick: 'control.builder.shortcuts.key.doubleClick',
  Drag: 'control.builder.shortcuts.key.drag',
  Wheel: 'control.builder.shortcuts.key.wheel',
  CornerDrag: 'control.builder.shortcuts.key.cornerDrag',
  RotateHandle: 'control.builder.shortcuts.key.rotateHandle',
  ShapeDot: 'control.builder.shortcuts.key.shapeDot',
};

const signs: Readonly<Record<string, string | undefined>> = {
  ...{ ArrowLeft: '←', ArrowRight: '→' },
  ...(isMac && { Mod: '⌘' }),
};

/** As it is written on the keyboard. */
export function keyWord(key: string, t: Translate): string {
  const sign = signs[key];
  if (sign) return sign;
  const name = names[key];
  return name ? t(name) : key;
}

/** "Mod+Shift+]" as menus write it: "Ctrl Shift ]". */
export const keyHint = (keys: string, t: Translate): string =>
  keys
    .split('+')
    .map((key) => keyWord(key, t))
    .join(' ');

/** For programs that read the page out. */
export const ariaKeys = (keys: string): string => keys.replace('Mod', isMac ? 'Meta' : 'Control');
