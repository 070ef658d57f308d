/** The followed car's name above its dot, in the map's units. `rise` is from the car to the label's middle. */
export function labelBox(
  name: string,
  { number, ring }: { readonly number: number; readonly ring: number },
  scale: number,
): { width: number; height: number; rise: number; font: number } {
  const em = number * scale;
  const height = 1.7 * em;
  return {
    width: name.length * 0.72 * em + 0.9 * em,
    height,
    rise: ring + height / 2 + 0.35 * em,
    font: 1.05 * em,
  };
}
