/*
 * Maps each takeover style to a function that loads its painter. The dynamic imports keep a
 * style's code unloaded until its entry is called, and the module system reuses it after that.
 */
import type { TakeoverStyle } from '#common/domain/stings.ts';
import type { StingPainter } from './contracts.ts';

/** One line a style. */
export const stingPainters: { readonly [S in TakeoverStyle]: () => Promise<StingPainter> } = {
  timecode: () => import('./pictures/styles/timecode.ts').then((m) => m.paintTimecode),
  circuit: () => import('./pictures/styles/circuit.ts').then((m) => m.paintCircuit),
  datawipe: () => import('./pictures/styles/datawipe.ts').then((m) => m.paintDatawipe),
  kinetic: () => import('./pictures/styles/kinetic.ts').then((m) => m.paintKinetic),
  crt: () => import('./pictures/styles/crt.ts').then((m) => m.paintCrt),
  tunnel: () => import('./pictures/styles/tunnel.ts').then((m) => m.paintTunnel),
  holo: () => import('./pictures/styles/holo.ts').then((m) => m.paintHolo),
  lightrip: () => import('./pictures/styles/lightrip.ts').then((m) => m.paintLightrip),
  ledwall: () => import('./pictures/styles/ledwall.ts').then((m) => m.paintLedwall),
  lettermask: () => import('./pictures/styles/lettermask.ts').then((m) => m.paintLettermask),
};
