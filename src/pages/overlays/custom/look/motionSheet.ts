// The movements by which elements come, go and draw the eye. Each stands once for the way in and once for the way out.
import { styleElement } from '../../../core/theme/cssRules.ts';

/** A short way, in pixels of the graphic, as whole graphics do; the fade does the rest. */
const SLIDE_PX = 60;
/** Shadows and glows around the box are revealed with it. */
const AROUND = '-40px';

// What the element's own style turns and filters stays below the movement.
const turned = 'var(--own-transform,)';
const filtered = 'var(--own-filter,)';

interface Movement {
  away: string;
  /** Only where the browser couldn't go on from `away` to the element's own look. */
  here?: string;
}

const slide = (way: string): Movement => ({ away: `opacity:0;transform:translate(${way}) ${turned}` });

/** From outside the picture. */
const door = (way: string): Movement => ({ away: `transform:translate(${way}) ${turned}` });

const flip = (turn: 'rotateX' | 'rotateY', degrees: number): Movement => ({
  away: `opacity:0;transform:perspective(800px) ${turn}(${degrees}deg) ${turned}`,
  here: `transform:perspective(800px) ${turn}(0deg) ${turned}`,
});

const wipe = (top: string, right: string, bottom: string, left: string): Movement => ({
  away: `clip-path:inset(${top} ${right} ${bottom} ${left})`,
  here: `clip-path:inset(${AROUND})`,
});

/** For elements that are cut out already: a growing mask leaves their shape alone. */
const uncover = (side: string, size: string): Movement => {
  const mask = `-webkit-mask:linear-gradient(#000,#000) ${side}`;
  return { away: `${mask}/${size} no-repeat`, here: `${mask}/100% 100% no-repeat` };
};

// biome-ignore format: one movement a line
const movements: Readonly<Record<string, Movement>> = {
  fade: { away: 'opacity:0' },
  scale: { away: `opacity:0;transform:${turned} scale(0.8)` },
  blur: { away: `opacity:0;filter:blur(10px) ${filtered}`, here: `filter:blur(0px) ${filtered}` },
  'slide-left': slide(`${-SLIDE_PX}px,0`),
  'slide-right': slide(`${SLIDE_PX}px,0`),
  'slide-top': slide(`0,${-SLIDE_PX}px`),
  'slide-bottom': slide(`0,${SLIDE_PX}px`),
  'slide-left-door': door('-100%,0'),
  'slide-right-door': door('100%,0'),
  'slide-top-door': door('0,-100%'),
  'slide-bottom-door': door('0,100%'),
  'flip-top': flip('rotateX', 90),
  'flip-bottom': flip('rotateX', -90),
  'flip-left': flip('rotateY', -90),
  'flip-right': flip('rotateY', 90),
  'wipe-left': wipe(AROUND, '100%', AROUND, AROUND),
  'wipe-right': wipe(AROUND, AROUND, AROUND, '100%'),
  'wipe-top': wipe(AROUND, AROUND, '100%', AROUND),
  'wipe-bottom': wipe('100%', AROUND, AROUND, AROUND),
  'wipe-left-shaped': uncover('left', '0% 100%'),
  'wipe-right-shaped': uncover('right', '0% 100%'),
  'wipe-top-shaped': uncover('top', '100% 0%'),
  'wipe-bottom-shaped': uncover('bottom', '100% 0%'),
};

// biome-ignore format: one movement a line
const emphases: Readonly<Record<string, string>> = {
  pulse: `50%{transform:${turned} scale(calc(1 + 0.06*var(--emph-strength)))}`,
  drift: `50%{transform:${turned} scale(calc(1 + 0.08*var(--emph-strength)))}`,
  glow: `from,to{filter:${filtered} drop-shadow(0 0 0px var(--emph-colour))}50%{filter:${filtered} drop-shadow(0 0 calc(14px*var(--emph-strength)) var(--emph-colour))}`,
  blink: '50%{opacity:calc(1 - 0.8*var(--emph-strength))}',
};

export function writeMotionSheet(): void {
  const rules = Object.entries(movements).flatMap(([name, { away, here }]) => [
    `@keyframes qor-enter-${name}{from{${away}}${here ? `to{${here}}` : ''}}`,
    `@keyframes qor-exit-${name}{${here ? `from{${here}}` : ''}to{${away}}}`,
  ]);
  const loops = Object.entries(emphases).map(([name, steps]) => `@keyframes qor-emph-${name}{${steps}}`);
  styleElement('qor-graphic-motion').textContent = [...rules, ...loops].join('\n');
}
