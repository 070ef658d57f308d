// The runtime's own, as far as it is used here.
declare const WebAssembly: {
  readonly Module: new (code: Uint8Array) => object;
  readonly Instance: new (module: object) => { readonly exports: unknown };
};

export interface WasmMemory {
  readonly buffer: ArrayBuffer;
  grow(pages: number): number;
}

const PAGE_BYTES = 65_536;

/** Takes the code as base64. Null where the machine lacks its instructions. */
export function loadWasm<Exports>(code: string): Exports | null {
  try {
    const module = new WebAssembly.Module(Buffer.from(code, 'base64'));
    return new WebAssembly.Instance(module).exports as Exports;
  } catch {
    return null;
  }
}

/** Growing replaces the buffer. */
export function ensureBytes(memory: WasmMemory, length: number): void {
  const lacking = length - memory.buffer.byteLength;
  if (lacking > 0) memory.grow(Math.ceil(lacking / PAGE_BYTES));
}
