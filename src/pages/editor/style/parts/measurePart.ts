import { canonicalColour } from '../../../core/ui/canonicalColour.ts';

const colours = ['background-color', 'color', 'border-color'] as const;
const others = [
  'font-size',
  'letter-spacing',
  'border-radius',
  'border-width',
  'padding',
  'height',
  'opacity',
  'backdrop-filter',
] as const;

/** What the first drawn place of the part looks like; empty while there is none. */
export function measurePart(
  root: Element | null | undefined,
  selector: string,
): Readonly<Record<string, string>> {
  const place = root && placesOf(root, selector)[0];
  if (!place) return {};
  const style = getComputedStyle(place);
  return Object.fromEntries([
    ...colours.map((name) => [name, seenColour(style.getPropertyValue(name))]),
    ...others.map((name) => [name, style.getPropertyValue(name)]),
  ]);
}

/** The colour that all places of these parts have in common; `isMixed`: they differ. */
export function commonColour(
  root: Element | null | undefined,
  selectors: readonly string[],
  property: 'background-color' | 'color',
): { readonly colour: string; readonly isMixed: boolean } {
  const places = root ? selectors.flatMap((selector) => placesOf(root, selector)) : [];
  const seen = new Set(places.map((place) => seenColour(getComputedStyle(place).getPropertyValue(property))));
  const [colour = ''] = seen;
  return { colour: seen.size > 1 ? '' : colour, isMixed: seen.size > 1 };
}

/** Empty for a ground that lets everything through. */
function seenColour(computed: string): string {
  const colour = canonicalColour(computed.split(/\s+(?=rgb|color|#)/)[0] ?? '');
  return /^#[\da-f]{6}00$/i.test(colour) ? '' : colour;
}

/** The row of the car in the picture has colours of its own: it counts only where there is no other. */
function placesOf(root: Element, selector: string): readonly Element[] {
  const places = [...root.querySelectorAll(selector)].filter((place) => place.checkVisibility());
  const others = places.filter((place) => !place.closest('.is-followed'));
  return others.length > 0 ? others : places;
}
