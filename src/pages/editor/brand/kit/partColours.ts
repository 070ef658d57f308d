// What the parts of built-in graphics say about colours of their own.

import { patched } from '#common/lib/patched.ts';
import type { SceneStyles } from '../../../core/theme/mergedSceneStyles.ts';
import type { LookEdit } from '../../look/edits.ts';
import type { CustomTheme } from '../../state/look.ts';

const colourProperties = new Set([
  'background',
  'background-color',
  'background-image',
  'color',
  'border-color',
]);

/** A picture stays, and so does the size of a border. */
const isColour = ([property, value]: [string, string]) =>
  colourProperties.has(property) && !value.includes('url(');

interface Stripped {
  /** None when nothing is left. */
  readonly next: SceneStyles | undefined;
  readonly graphics: number;
  readonly parts: number;
}

function withoutPartColours(styles: SceneStyles = {}): Stripped {
  const counts = { graphics: 0, parts: 0 };
  const next: Record<string, SceneStyles[string]> = {};
  for (const [graphic, slots] of Object.entries(styles)) {
    const before = counts.parts;
    const kept = Object.entries(slots).flatMap(([slot, style]) => {
      const rest = Object.entries(style).filter((declaration) => !isColour(declaration));
      if (rest.length < Object.keys(style).length) counts.parts++;
      return rest.length > 0 ? [[slot, Object.fromEntries(rest)] as const] : [];
    });
    if (counts.parts > before) counts.graphics++;
    if (kept.length > 0) next[graphic] = Object.fromEntries(kept);
  }
  return { next: Object.keys(next).length > 0 ? next : undefined, ...counts };
}

/** How many parts of how many graphics have colours of their own. */
export function ownPartColours({ sceneStyles, pageStyles }: CustomTheme): {
  graphics: number;
  parts: number;
} {
  const [scenes, pages] = [withoutPartColours(sceneStyles), withoutPartColours(pageStyles)];
  return { graphics: scenes.graphics + pages.graphics, parts: scenes.parts + pages.parts };
}

/** All built-in graphics follow the colours of the look. */
export const followBrandColours: LookEdit = (look) => {
  // An empty record: without one, what is on air would stay.
  const clean = (styles: SceneStyles | undefined) => styles && (withoutPartColours(styles).next ?? {});
  return patched(look, { sceneStyles: clean(look.sceneStyles), pageStyles: clean(look.pageStyles) });
};
