// A racing car from the side, in its team's colours: what a simulator would render.

export interface Livery {
  /**
   * The three colours go into the markup as they are, so each has to be a colour that SVG
   * understands.
   */
  paint: string;
  second: string;
  accent: string;
  /**
   * Taken from the keys of `patterns` below, so a pattern added there is allowed here at once.
   */
  pattern: keyof typeof patterns;
}

/**
 * Also the view box of the drawing: all path coordinates below are measured in it, so another size
 * here crops the car or adds space around it but doesn't scale it.
 */
export const CAR_PICTURE = { width: 1200, height: 440 } as const;

/**
 * Height at which the tyres touch the road, counted downwards from the top; the shadow lies 2
 * below it.
 */
const GROUND = 392;
/**
 * Horizontal centres of the two wheels. Body outline, arch lines and wheels all use them, so they
 * move together.
 */
const WHEELS = [262, 918] as const;
const TYRE = 76;
/**
 * Radius of the openings cut into the sill line. The front one runs from 262 - 88 = 174 to 262 +
 * 88 = 350.
 */
const ARCH = 88;

// biome-ignore format: one outline, from the nose over the roof to the tail and back along the sill
const body = `M50 352 C46 318 50 292 68 278 C132 238 250 222 392 218 C446 178 500 140 556 124 C626 106 730 106 800 122
  C872 140 926 176 968 200 C1032 204 1094 206 1134 212 C1150 220 1154 236 1152 252 L1144 338 C1140 354 1130 362 1112 364
  L${WHEELS[1] + ARCH} 366 A${ARCH} ${ARCH} 0 0 0 ${WHEELS[1] - ARCH} 366 L${WHEELS[0] + ARCH} 374
  A${ARCH} ${ARCH} 0 0 0 ${WHEELS[0] - ARCH} 370 L74 372 C60 370 52 364 50 352 Z`;
/**
 * Used twice: filled as the glass, and as the clip that keeps the pillar and the reflections
 * inside it.
 */
const windows = `M420 224 C466 184 514 152 566 138 C640 122 724 122 788 136 C842 150 884 176 914 200 C760 212 560 222 420 224 Z`;

/** Second colour and accent, cut to the body. */
const patterns = {
  wedge: `<path class="second" d="M0 440 L0 300 L420 236 L560 440 Z"/><path class="accent" d="M420 236 L456 234 L600 440 L560 440 Z"/>`,
  sweep: `<path class="second" d="M0 330 C300 330 520 330 760 250 C900 204 1020 190 1200 190 L1200 440 L0 440 Z"/><path class="accent" d="M0 318 C300 318 520 318 760 238 C900 192 1020 178 1200 178 L1200 194 C1020 194 900 208 760 254 C520 334 300 334 0 334 Z"/>`,
  tail: `<path class="second" d="M1200 90 L860 90 L760 440 L1200 440 Z"/><path class="accent" d="M800 90 L836 90 L736 440 L700 440 Z"/>`,
  sill: `<path class="second" d="M0 322 L1200 296 L1200 440 L0 440 Z"/><path class="accent" d="M0 308 L1200 282 L1200 296 L0 322 Z"/>`,
  blades: `<path class="second" d="M560 90 L760 90 L620 440 L420 440 Z"/><path class="accent" d="M800 90 L850 90 L710 440 L660 440 Z M0 440 L0 280 L170 250 L120 440 Z"/>`,
  roof: `<path class="second" d="M0 0 H1200 V232 C900 214 500 240 0 292 Z"/><path class="accent" d="M0 292 C500 240 900 214 1200 232 V246 C900 228 500 254 0 306 Z"/>`,
} as const;

/** Centre lines of the digits in a box of 56 × 96, drawn with a broad pen. */
const digits = [
  'M14 0H42L56 14V82L42 96H14L0 82V14Z',
  'M14 18L34 0V96',
  'M0 20V14L14 0H42L56 14V36L2 96H58',
  'M0 14L14 0H42L56 14V36L44 47H20M44 47L56 58V82L42 96H14L0 82',
  'M42 96V0L0 66H60',
  'M54 0H4V42H42L56 56V82L42 96H14L0 84',
  'M54 8L46 0H14L0 14V82L14 96H42L56 82V56L42 43H2',
  'M0 0H56L22 96',
  'M14 47L2 36V14L14 0H42L54 14V36L42 47H14L0 60V82L14 96H42L56 82V60L42 47',
  'M2 88L10 96H42L56 82V14L42 0H14L0 14V40L14 53H54',
];
/**
 * Distance from one digit to the next: the box of 56 and a gap of 26.
 */
const DIGIT_STEP = 82;

/**
 * Returns the whole car as SVG text. Later shapes cover earlier ones, so the order of the markup
 * is the order of depth: shadow and dark underbody, wheels, body, pattern and shading, glass,
 * small parts, and the number on top.
 */
export function drawCar(carNumber: string, livery: Livery): string {
  const { width, height } = CAR_PICTURE;
  // The wheels come before the body, which therefore hides the tops of the tyres and shows the
  // rest through its arches. The pattern shapes reach far beyond the car and rely on the `body`
  // clip to be cut to its outline.
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">
<defs>
  <style>.second{fill:${livery.second}}.accent{fill:${livery.accent}}</style>
  <clipPath id="body"><path d="${body}"/></clipPath>
  <clipPath id="glass"><path d="${windows}"/></clipPath>
  <linearGradient id="light" x1="0" y1="100" x2="0" y2="374" gradientUnits="userSpaceOnUse">
    <stop offset="0" stop-color="#fff" stop-opacity=".5"/><stop offset=".22" stop-color="#fff" stop-opacity=".1"/>
    <stop offset=".42" stop-color="#fff" stop-opacity=".3"/><stop offset=".5" stop-color="#fff" stop-opacity=".02"/>
    <stop offset=".62" stop-color="#000" stop-opacity=".08"/><stop offset="1" stop-color="#000" stop-opacity=".58"/>
  </linearGradient>
  <linearGradient id="ends" x1="40" y1="0" x2="1160" y2="0" gradientUnits="userSpaceOnUse">
    <stop offset="0" stop-color="#000" stop-opacity=".42"/><stop offset=".1" stop-color="#000" stop-opacity="0"/>
    <stop offset=".88" stop-color="#000" stop-opacity="0"/><stop offset="1" stop-color="#000" stop-opacity=".46"/>
  </linearGradient>
  <linearGradient id="pane" x1="0" y1="120" x2="0" y2="226" gradientUnits="userSpaceOnUse">
    <stop offset="0" stop-color="#5d7183"/><stop offset=".45" stop-color="#1c262f"/><stop offset="1" stop-color="#0b1015"/>
  </linearGradient>
  <radialGradient id="rim"><stop offset="0" stop-color="#eef1f4"/><stop offset=".7" stop-color="#a4acb5"/><stop offset="1" stop-color="#59616a"/></radialGradient>
  <filter id="soft" x="-10%" y="-200%" width="120%" height="500%"><feGaussianBlur stdDeviation="14 5"/></filter>
</defs>
<ellipse cx="600" cy="${GROUND + 2}" rx="540" ry="13" fill="#000" opacity=".55" filter="url(#soft)"/>
<path d="M170 296 H1010 V380 H170 Z" fill="#07090b"/>
${WHEELS.map(drawWheel).join('')}
<path d="M1006 206 L1030 130 H1052 L1042 208 Z" fill="#14181d"/>
<path d="${body}" fill="${livery.paint}"/>
<g clip-path="url(#body)">
  ${patterns[livery.pattern]}
  <path d="${body}" fill="url(#light)"/><path d="${body}" fill="url(#ends)"/>
  <path d="M30 352 H1170 V440 H30 Z" fill="#101418"/>
  <path d="M64 286 C190 238 300 230 400 226 C600 234 900 214 1150 222" fill="none" stroke="#fff" stroke-opacity=".5" stroke-width="3"/>
  <path d="M394 226 C404 276 402 320 384 372 M742 214 C752 262 750 320 738 372" fill="none" stroke="#000" stroke-opacity=".45" stroke-width="3"/>
</g>
${WHEELS.map((x) => `<path d="M${x - ARCH} 370 A${ARCH} ${ARCH} 0 0 1 ${x + ARCH} 368" fill="none" stroke="#000" stroke-opacity=".5" stroke-width="7"/>`).join('')}
<path d="${windows}" fill="url(#pane)" stroke="#0a0d10" stroke-width="5"/>
<g clip-path="url(#glass)">
  <path d="M700 100 L742 240 H760 L724 100 Z" fill="${livery.paint}"/>
  <path d="M470 230 L560 110 H600 L520 230 Z M540 230 L626 110 H640 L556 230 Z" fill="#fff" opacity=".13"/>
</g>
<path d="M68 286 C96 268 130 256 166 250 C158 272 124 290 74 300 Z" fill="#eaf6ff" stroke="#10151a" stroke-width="5"/>
<path d="M1130 220 L1150 226 L1148 256 L1122 250 Z" fill="#e0262c"/>
<path d="M420 232 L452 208 L480 212 L474 234 Z" fill="${livery.accent}" stroke="#10151a" stroke-width="3"/>
<path d="M28 372 H176 V384 H36 C30 384 28 380 28 372 Z M1010 366 H1136 L1150 380 H1010 Z M358 372 H820 V383 H358 Z" fill="#0c0f12"/>
<path d="M968 128 C1016 120 1086 116 1150 110 V126 C1086 134 1022 140 970 142 Z" fill="#1d2329"/>
<path d="M1060 96 H1164 L1156 156 H1084 Z" fill="${livery.second}" stroke="#10151a" stroke-width="4"/>
${drawNumber(carNumber)}
</svg>`;
}

/**
 * Works only inside the markup of `drawCar`, because the spokes are filled with the `rim` gradient
 * defined there.
 */
function drawWheel(x: number): string {
  // The centre is one tyre radius above the ground: 392 - 76 = 316.
  const y = GROUND - TYRE;
  // One spoke pointing straight up is repeated ten times, turned about the centre by 36 degrees
  // each, which closes the circle. It widens from 8 at the hub to 18 at the rim.
  const spokes = Array.from({ length: 10 }, (_, i) => {
    const turned = `rotate(${i * 36} ${x} ${y})`;
    return `<path d="M${x - 4} ${y} L${x - 9} ${y - 50} H${x + 9} L${x + 4} ${y} Z" transform="${turned}"/>`;
  });
  // Painted from the outside in: tyre, a thin ring on its wall, the dark rim, the spokes over it,
  // and the hub that covers where they meet.
  return `<circle cx="${x}" cy="${y}" r="${TYRE}" fill="#15171a"/><circle cx="${x}" cy="${y}" r="${TYRE - 5}" fill="none" stroke="#2c3035" stroke-width="3"/>
<circle cx="${x}" cy="${y}" r="55" fill="#0a0c0e" stroke="#8d959e" stroke-width="6"/><g fill="url(#rim)">${spokes.join('')}</g><circle cx="${x}" cy="${y}" r="13" fill="#2b3036" stroke="#c5ccd3" stroke-width="4"/>`;
}

function drawNumber(carNumber: string): string {
  // Only digits have an outline to draw, so "12A" is shown as 12. This also keeps every index into
  // `digits` between 0 and 9, and leading zeros survive because the number stays text.
  const text = carNumber.replace(/\D/g, '');
  // The last digit has no gap after it, hence one gap of 82 - 56 = 26 is taken off: two digits are
  // 2 * 82 - 26 = 138 wide.
  const width = text.length * DIGIT_STEP - (DIGIT_STEP - 56);
  // Never enlarges. One and two digits keep their size; three are 220 wide and shrink by 200 /
  // 220, about 0.91, to fit into 200.
  const scale = Math.min(1, 200 / width);
  const paths = Array.from(
    text,
    (digit, i) => `<path d="${digits[Number(digit)]}" transform="translate(${i * DIGIT_STEP} 0)"/>`,
  );
  // Centres the number on 572, 298 before the slant, 48 being half the height of a digit: for two
  // digits the corner lies at 572 - 69 = 503 and 298 - 48 = 250. All dark strokes come before all
  // light ones, since the wide dark edges of neighbours overlap and would otherwise cut into the
  // light digits. The edge that remains is (38 - 22) / 2 = 8 on each side, before scaling.
  return `<g transform="translate(${572 - (width * scale) / 2} ${298 - 48 * scale}) scale(${scale}) skewX(-9)" fill="none" stroke-linejoin="round">
<g stroke="#0b0e11" stroke-width="38">${paths.join('')}</g><g stroke="#f4f6f8" stroke-width="22">${paths.join('')}</g></g>`;
}
