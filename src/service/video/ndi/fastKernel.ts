// What unpremultiplyRows does, for large regions: unpremultiply.wat is its source.
import { loadWasm, type WasmMemory } from './wasm.ts';

/** Gives the same bytes as `unpremultiplyRows`. Offsets and strides are bytes in its memory. */
export interface FastKernel {
  readonly memory: WasmMemory;
  unpremultiply(
    from: number,
    fromStride: number,
    to: number,
    toStride: number,
    width: number,
    height: number,
  ): void;
}

const CODE =
  'AGFzbQEAAAABFgNgA3t7fwF7YAF7AXtgBn9/f39/fwADBAMAAQIFAwEAAQcaAgZtZW1vcnkCAA11bnByZW11bHRpcGx5AAIKqgMD' +
  'VgAgACAC/a0B/Qz/AAAA/wAAAP8AAAD/AAAA/U4gAf21Af0MgAAAAIAAAACAAAAAgAAAAP2uAUEI/a0B/Qz/AAAA/wAAAP8AAAD/' +
  'AAAA/bcBIAL9qwELuQEBAnsgAEEY/a0BIQEgAf0M/wAAAP8AAAD/AAAA/wAAAP03/aMBBEAgAA8LIAH9DAAAAAAAAAAAAAAAAAAA' +
  'AAD9N/2jAQRA/QwAAAAAAAAAAAAAAAAAAAAADwv9DAAAf0cAAH9HAAB/RwAAf0cgAf37Af3nAf1q/fkBIQIgAf0MAAAAAAAAAAAA' +
  'AAAAAAAAAP04IAAgAkEAEAAgACACQQgQAP1QIAAgAkEQEAAgAUEY/asB/VD9UP1OC5UBAQN/AkADQCAFRQ0BIAAhBiACIQcgBCEI' +
  'AkADQCAIQQRJDQEgByAG/QACABAB/QsCACAGQRBqIQYgB0EQaiEHIAhBBGshCAwACwsCQANAIAhFDQEgByAG/VwCABAB/VoCAAAg' +
  'BkEEaiEGIAdBBGohByAIQQFrIQgMAAsLIAAgAWohACACIANqIQIgBUEBayEFDAALCws=';

/** Null where the machine has no such instructions. */
export const loadFastKernel = () => loadWasm<FastKernel>(CODE);
