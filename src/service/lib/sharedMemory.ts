// Memory and events that other programs on a Windows machine share under a name.
import { windowsLibrary } from './windowsLibrary.ts';

export interface SharedMemory {
  /** A copy, because the other program writes on. Null where its memory ends. */
  read(offset: number, length: number): Buffer | null;
  close(): void;
}

export interface SharedEvent {
  /** Blocks the thread until the event happens, at most this long. */
  wait(ms: number): void;
  close(): void;
}

export interface SharedObjects {
  /** Null while nobody shares anything under this name. */
  openMemory(name: string): SharedMemory | null;
  openEvent(name: string): SharedEvent | null;
}

const READ_MEMORY = 0x4;
const WAIT_FOR_EVENT = 0x100000;

/** Rejects on other systems. */
export async function loadSharedObjects(): Promise<SharedObjects> {
  const kernel = await windowsLibrary('kernel32.dll');
  const openMapping = kernel.func('void *OpenFileMappingW(uint32 access, int inherit, str16 name)');
  const mapView = kernel.func(
    'uint64 MapViewOfFile(void *mapping, uint32 access, uint32 high, uint32 low, size_t size)',
  );
  const unmapView = kernel.func('int UnmapViewOfFile(uint64 view)');
  const openEvent = kernel.func('void *OpenEventW(uint32 access, int inherit, str16 name)');
  const waitFor = kernel.func('uint32 WaitForSingleObject(void *event, uint32 ms)');
  const closeHandle = kernel.func('int CloseHandle(void *handle)');
  const ownProcess = kernel.func('void *GetCurrentProcess()')();
  // It refuses an address without memory, where a plain read would end this process.
  const copy = kernel.func(
    'int ReadProcessMemory(void *process, uint64 from, _Out_ uint8 *to, size_t size, void *copied)',
  );

  return {
    openMemory(name) {
      const mapping = openMapping(READ_MEMORY, 0, name);
      if (!mapping) return null;
      const view = BigInt(mapView(mapping, READ_MEMORY, 0, 0, 0));
      // The view keeps the memory by itself.
      closeHandle(mapping);
      if (view === 0n) return null;
      return {
        read(offset, length) {
          const bytes = Buffer.allocUnsafe(length);
          return copy(ownProcess, view + BigInt(offset), bytes, length, null) ? bytes : null;
        },
        close: () => void unmapView(view),
      };
    },
    openEvent(name) {
      const event = openEvent(WAIT_FOR_EVENT, 0, name);
      if (!event) return null;
      return { wait: (ms) => void waitFor(event, ms), close: () => void closeHandle(event) };
    },
  };
}
