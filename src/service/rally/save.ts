// What a save file of the rally simulator says of itself. Its results stay closed: nobody has told how they are stored.
import type { RallySaveMetadata } from '#common/domain/bridge/rally.ts';
import { GvasReader, RallySaveError, type RallySaveErrorCode } from './gvasReader.ts';
import { MOST_FILE_BYTES } from './stableFile.ts';

/**
 * A name that is null matches nothing, since a text read from the file is never null.
 */
interface RallySaveNames {
  saveGameClass: string | null;
  playerData: string | null;
}
/** To be read off a real save file. While they are null, none is accepted. */
const knownNames: RallySaveNames = { saveGameClass: null, playerData: null };

export const MOST_SAVE_BYTES = MOST_FILE_BYTES;
/**
 * More than the one component that is accepted, so that a second one is still read and can be told
 * apart by its name.
 */
const MOST_COMPONENTS = 64;

export type RallySaveAnswer =
  | { readonly ok: true; readonly value: RallySaveMetadata }
  | { readonly ok: false; readonly error: Pick<RallySaveError, 'code' | 'offset' | 'message'> };

/**
 * Turns what goes wrong into an answer, so the caller gets a plain object instead of an exception.
 * Type and size are checked before any parsing; `parseRallySave` then reads from front to back,
 * and `readPlayerData` takes the components at the end.
 */
export function inspectRallySave(bytes: unknown, names = knownNames): RallySaveAnswer {
  try {
    // `refuse` returns `never`, so after this line the compiler knows `bytes` as a `Uint8Array`.
    if (!(bytes instanceof Uint8Array)) refuse('invalid-input', null, 'Expected save-file bytes.');
    if (bytes.length > MOST_SAVE_BYTES) {
      refuse('too-large', null, 'The save exceeds the inspection size limit.');
    }
    return { ok: true, value: parseRallySave(bytes, names) };
  } catch (error) {
    if (error instanceof RallySaveError) {
      const { code, offset, message } = error;
      return { ok: false, error: { code, offset, message } };
    }
    // Any other error gets this fixed text and no offset; its own message isn't passed on.
    const message = 'The save could not be inspected safely.';
    return { ok: false, error: { code: 'invalid-container', offset: null, message } };
  }
}

/** Knows a single layout and guesses nothing: all else throws a `RallySaveError`. */
function parseRallySave(bytes: Uint8Array, names = knownNames): RallySaveMetadata {
  // One reader moves through the whole file, so the order of the reads below is the layout itself.
  // Moving one would make it read the bytes of another field.
  const reader = new GvasReader(bytes);
  const unsupported = (offset: number | null, message: string) =>
    refuse('unsupported-container-layout', offset, message);
  /** Reads a field that has one value in the known layout. */
  function expectField<T>(read: () => T, wanted: T | null, message: string): T {
    // Taken before the read moves the reader on: a wrong file version is reported at 4, where the
    // field starts, and not at 8.
    const at = reader.offset;
    const found = read();
    return found === wanted ? found : unsupported(at, message);
  }

  if (reader.take(4).toString('latin1') !== 'GVAS') refuse('invalid-container', 0, 'Expected a GVAS save.');
  const saveGameFileVersion = expectField(
    () => reader.i32(),
    3,
    'This GVAS version has not been verified for ACR.',
  );
  // Members are evaluated in the order written, so `ue4` is read at 8 and `ue5` at 12.
  const packageFileVersion = { ue4: reader.i32(), ue5: reader.i32() };
  if (packageFileVersion.ue4 !== 522 || packageFileVersion.ue5 !== 1017) {
    unsupported(8, 'Unverified package-file versions.');
  }
  const engineVersion = {
    major: reader.u16(),
    minor: reader.u16(),
    patch: reader.u16(),
    changelist: reader.u32(),
    branch: reader.string(),
  };
  // The changelist is left out of the comparison: it is reported, but any value passes.
  const { major, minor, patch, branch } = engineVersion;
  if (`${major}.${minor}.${patch} ${branch}` !== '5.6.1 UE5') {
    unsupported(16, 'Only the observed UE 5.6.1 container profile is supported.');
  }
  const customVersionFormat = expectField(() => reader.i32(), 3, 'Unverified custom-version format.');
  const headerCustomVersionCount = reader.versions();
  const saveGameClass = expectField(
    () => reader.string(),
    names.saveGameClass,
    'Unverified save-game class.',
  );
  expectField(() => reader.u8(), 0, 'Unverified root serialization flags.');
  expectField(() => reader.string(), 'None', 'Tagged properties are not supported by this observed profile.');
  expectField(() => reader.u32(), 0, 'Unverified slot suffix framing.');
  const slotCustomVersionCount = reader.versions();
  const component = readPlayerData(reader, names.playerData);
  return {
    format: 'gvas-acr-slot-v3',
    fileBytes: bytes.length,
    saveGameFileVersion,
    packageFileVersion,
    engineVersion,
    saveGameClass,
    customVersionFormat,
    headerCustomVersionCount,
    slotCustomVersionCount,
    component,
    gameVersion: null,
    resultAccess: 'unsupported-layout',
  };
}

function readPlayerData(reader: GvasReader, wanted: string | null): RallySaveMetadata['component'] {
  // The count is read first; then the callback runs once per component, in order, and continues
  // where the last one ended.
  const components = Array.from({ length: reader.count(MOST_COMPONENTS) }, () => {
    const name = reader.string();
    const payloadLength = reader.count(MOST_SAVE_BYTES);
    // Must be noted before `take` moves past the payload. With the name at 97 and the length at
    // 108, this is 112.
    const payloadOffset = reader.offset;
    const payload = reader.take(payloadLength);
    return {
      name,
      payloadOffset,
      payloadLength,
      layoutTag: payloadLength >= 4 ? payload.readUInt32LE() : null,
    };
  });
  // Only meaningful once the declared components are read: whatever is left then was not declared.
  if (!reader.isAtEnd) {
    refuse('invalid-container', reader.offset, 'Unexpected bytes follow the declared slot components.');
  }
  // Two matches are enough to tell none, one and several apart.
  const [first, second] = components.filter(({ name }) => name === wanted);
  if (second) refuse('ambiguous-component', null, 'Multiple declared player-data components are ambiguous.');
  // A match isn't enough, it has to be the only component: `Player` beside `Other` is refused too.
  if (!first || components.length > 1) {
    const message = 'Only the observed single player-data component layout is supported.';
    refuse('unsupported-container-layout', null, message);
  }
  return first;
}

function refuse(code: RallySaveErrorCode, offset: number | null, message: string): never {
  throw new RallySaveError(code, offset, message);
}
