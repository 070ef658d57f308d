import koffi from 'koffi';

const READ_WRITE = 0x4;
const WRITE_VIEW = 0x2;
const WHOLE_FILE = 0xffff_ffff_ffff_ffffn;

/** Memory that other programs on this Windows machine can open by its name, until this one ends. */
export function shareMemory(name: string, bytes: number): Buffer {
  const kernel = koffi.load('kernel32.dll');
  const createMapping = kernel.func(
    'void *CreateFileMappingW(uint64 file, void *rights, uint32 protect, uint32 high, uint32 low, str16 name)',
  );
  const mapView = kernel.func(
    'void *MapViewOfFile(void *mapping, uint32 access, uint32 high, uint32 low, size_t size)',
  );
  const mapping = createMapping(WHOLE_FILE, null, READ_WRITE, 0, bytes, name);
  return Buffer.from(koffi.view(mapView(mapping, WRITE_VIEW, 0, 0, 0), bytes));
}
