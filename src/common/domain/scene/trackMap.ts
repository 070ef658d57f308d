import { bool, colour, decimal, int, orNull, section } from './section.ts';

const opacity = decimal(1, 0.1, 1);
const thickness = decimal(1, 0.3, 2.5);
const nameScale = decimal(1, 0.5, 3);

/** The track map on air. The `control` fields are for the map of the control window; null or "" = as on air. */
export const trackMap = section({
  invert: bool(false),
  color: colour(),
  opacity,
  thickness,
  cornerFontSize: int(22, 8, 60),
  controlColor: colour(),
  controlOpacity: orNull(opacity),
  controlThickness: orNull(thickness),
  showFocusName: bool(false),
  focusNameScale: nameScale,
  driverNameScale: nameScale,
});
