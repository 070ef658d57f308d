// A waving flag, drawn by one small program on the graphics card. Lengths are CSS pixels, y runs downwards.
import fragmentSource from './cloth.frag?raw';
import type { WipePhase } from './flagSequence.ts';
import type { WipeKind } from './wipeKinds.ts';

export interface ClothLook {
  /**
   * Goes to the shader as its index in `patterns`.
   */
  readonly pattern: 'plain' | 'chequer' | 'split';
  /**
   * Both colours must be written as "#rrggbb", since `channels` cuts them at fixed places.
   */
  readonly a: string;
  readonly b: string;
}

export const clothLook: Readonly<Record<WipeKind | 'red', ClothLook>> = {
  red: { pattern: 'plain', a: '#c8102e', b: '#c8102e' },
  yellow: { pattern: 'plain', a: '#ffd21f', b: '#ffd21f' },
  green: { pattern: 'plain', a: '#2ca272', b: '#2ca272' },
  white: { pattern: 'plain', a: '#f3f3ee', b: '#f3f3ee' },
  checkered: { pattern: 'chequer', a: '#121212', b: '#ececec' },
  stage: { pattern: 'chequer', a: '#2ca272', b: '#f3f3ee' },
  onetogreen: { pattern: 'split', a: '#ffd21f', b: '#2ca272' },
  overtime: { pattern: 'plain', a: '#c8102e', b: '#c8102e' },
};

/**
 * The order is part of the contract with the shader: plain is 0, chequer 1, split 2.
 */
const patterns = ['plain', 'chequer', 'split'];
const SETTLE_MS = 600;
/**
 * Caps the pixels to fill: on a screen with ratio 3, a canvas 300 wide is drawn with 600 pixels,
 * not 900.
 */
const MAX_RATIO = 2;

export interface ClothMotion {
  /** 1 = off the board at the right, 0 = over it, -1 = gone to the left. */
  readonly shift: number;
  /**
   * How strongly the cloth moves: 1 at rest in the hold, up to 1.5 on the way in and out.
   */
  readonly agitation: number;
}

/** `elapsedMs`: since the phase began. */
export function clothMotion(
  phase: WipePhase,
  elapsedMs: number,
  { enterMs, exitMs }: { enterMs: number; exitMs: number },
): ClothMotion {
  // Fast at first, then slowing: halfway through the time the shift is already down to 0.5 ** 3 =
  // 0.125.
  if (phase === 'enter') return { shift: (1 - share(elapsedMs, enterMs)) ** 3, agitation: 1.5 };
  if (phase === 'hold') {
    // Begins at the 1.5 of the way in, so that nothing jumps, and calms down to 1 within
    // SETTLE_MS; after 300 ms it is 1.0625.
    return { shift: 0, agitation: 1 + 0.5 * (1 - share(elapsedMs, SETTLE_MS)) ** 3 };
  }
  // The reverse of the way in: slow at first, so halfway through only 0.125 of the way is done.
  const gone = share(elapsedMs, exitMs) ** 3;
  return { shift: -gone, agitation: 1 + 0.5 * gone };
}

function share(elapsedMs: number, lengthMs: number): number {
  // A frame's timestamp can lie a little before the start of the phase, which would give a
  // negative share. A length of 0 counts as 1 ms, so nothing is divided by zero.
  return Math.min(1, Math.max(0, elapsedMs / Math.max(1, lengthMs)));
}

export interface ClothRenderer {
  draw(frame: ClothMotion & { timeSec: number; look: ClothLook }): void;
  dispose(): void;
}

const vertexSource = 'attribute vec2 aPos;void main(){gl_Position=vec4(aPos,0.,1.);}';

/** Null where the card can't do it. */
export function createClothRenderer(canvas: HTMLCanvasElement): ClothRenderer | null {
  const gl = canvas.getContext('webgl', {
    alpha: true,
    premultipliedAlpha: true,
    antialias: false,
    depth: false,
    stencil: false,
  });
  const program = gl && linkProgram(gl);
  if (!gl || !program) return null;

  // biome-ignore lint/correctness/useHookAtTopLevel: a call of the graphics card, not one of React's.
  gl.useProgram(program);
  // The buffer stays bound, and the attribute keeps pointing at it, so draw needn't set up either
  // again.
  gl.bindBuffer(gl.ARRAY_BUFFER, gl.createBuffer());
  // One triangle that reaches past the edges: its corners at 3 make it cover the whole square from
  // -1 to 1, with no seam across the middle.
  gl.bufferData(gl.ARRAY_BUFFER, new Float32Array([-1, -1, 3, -1, -1, 3]), gl.STATIC_DRAW);
  const position = gl.getAttribLocation(program, 'aPos');
  gl.enableVertexAttribArray(position);
  gl.vertexAttribPointer(position, 2, gl.FLOAT, false, 0, 0);
  const uniform = (name: string) => gl.getUniformLocation(program, name);
  // Looked up once, as locations hold for as long as the program stays linked. A name that the
  // shader doesn't use gives null, and WebGL ignores values set for it.
  const at = {
    size: uniform('uSize'),
    dpr: uniform('uDpr'),
    time: uniform('uTime'),
    shift: uniform('uShift'),
    agitation: uniform('uAgit'),
    pattern: uniform('uPattern'),
    a: uniform('uA'),
    b: uniform('uB'),
  };

  return {
    draw({ shift, agitation, timeSec, look }) {
      const { clientWidth, clientHeight } = canvas;
      // Without a layout size, as under display: none, there is nothing to draw; a later frame
      // tries again.
      if (clientWidth === 0 || clientHeight === 0) return;
      const ratio = Math.min(MAX_RATIO, devicePixelRatio || 1);
      const width = Math.round(clientWidth * ratio);
      const height = Math.round(clientHeight * ratio);
      // Setting the size clears the canvas and allocates it anew, even with the same value, so it
      // is only done on a change.
      if (canvas.width !== width) canvas.width = width;
      if (canvas.height !== height) canvas.height = height;
      gl.viewport(0, 0, width, height);
      // The size goes over in CSS pixels, the ratio on its own, while the viewport above counts
      // device pixels.
      gl.uniform2f(at.size, clientWidth, clientHeight);
      gl.uniform1f(at.dpr, ratio);
      gl.uniform1f(at.time, timeSec);
      gl.uniform1f(at.shift, shift);
      gl.uniform1f(at.agitation, agitation);
      gl.uniform1f(at.pattern, patterns.indexOf(look.pattern));
      gl.uniform3fv(at.a, channels(look.a));
      gl.uniform3fv(at.b, channels(look.b));
      // Fully transparent, so that what lies below shows wherever the cloth isn't.
      gl.clearColor(0, 0, 0, 0);
      gl.clear(gl.COLOR_BUFFER_BIT);
      gl.drawArrays(gl.TRIANGLES, 0, 3);
    },
    // Frees the card's memory at once instead of waiting for the garbage collector; browsers allow
    // only so many contexts. The renderer can't draw after this.
    dispose: () => gl.getExtension('WEBGL_lose_context')?.loseContext(),
  };
}

function linkProgram(gl: WebGLRenderingContext): WebGLProgram | null {
  const vertex = compile(gl, gl.VERTEX_SHADER, vertexSource);
  const fragment = compile(gl, gl.FRAGMENT_SHADER, fragmentSource);
  if (!vertex || !fragment) return null;
  const program = gl.createProgram();
  gl.attachShader(program, vertex);
  gl.attachShader(program, fragment);
  gl.linkProgram(program);
  // A failed link raises no exception, so the status has to be asked for; null then makes the
  // caller do without a renderer.
  return gl.getProgramParameter(program, gl.LINK_STATUS) ? program : null;
}

function compile(gl: WebGLRenderingContext, type: number, source: string): WebGLShader | null {
  const shader = gl.createShader(type);
  // WebGL gives null here when the context is lost.
  if (!shader) return null;
  gl.shaderSource(shader, source);
  gl.compileShader(shader);
  if (gl.getShaderParameter(shader, gl.COMPILE_STATUS)) return shader;
  gl.deleteShader(shader);
  return null;
}

/** "#rrggbb" as three channels from 0 to 1. */
function channels(colour: string): number[] {
  // Skips the "#" and reads two digits at a time: "#ffd21f" gives 255, 210 and 31, so about 1,
  // 0.82 and 0.12.
  return [1, 3, 5].map((start) => Number.parseInt(colour.slice(start, start + 2), 16) / 255);
}
