// What the simulator shares, read: everything but these few values stays closed.
import type { RallyBlock, RallyFrameIssue, RallyTelemetrySnapshot } from '#common/domain/bridge/rally.ts';
import { blockBytes } from './blocks.ts';

export type RallyFrame = Partial<Readonly<Record<RallyBlock, Uint8Array>>>;

/** How cold and hot air and road can be, in kelvin. */
const KELVIN = { least: 150, air: 350, road: 500 };
const ZERO_CELSIUS = 273.15;

/** What can't be true is null, and `issues` says why. Temperatures have a unit only when it is named. */
export function decodeRallyFrame(
  frame: RallyFrame,
  { temperatureUnit }: { temperatureUnit?: 'kelvin' } = {},
): RallyTelemetrySnapshot {
  // One list for all: the three open blocks and `celsius` add to it as they read.
  const issues: RallyFrameIssue[] = [];
  const physics = openBlock('physics', frame.physics, issues);
  const graphics = openBlock('graphics', frame.graphics, issues);
  const fixedData = openBlock('static', frame.static, issues);

  function celsius(field: string, raw: number | null, most: number): number | null {
    // The issue of the raw value, or that of its block, is in the list already.
    if (raw === null) return null;
    const isKnown = temperatureUnit === 'kelvin';
    // With the unit named, an air value of 293.15 gives 20; 351 is above the 350 for air and gives
    // null, though the raw value stays in the snapshot.
    if (isKnown && raw >= KELVIN.least && raw <= most) return raw - ZERO_CELSIUS;
    issues.push({
      block: 'physics',
      field,
      reason: isKnown ? 'invalid_value' : 'unknown_temperature_unit',
    });
    return null;
  }

  // The issues stand in the order of these lines.
  const stageClockMs = graphics.clock('stageClockMs', 12, 15);
  // `gear` is one less: 0 gives -1 for reverse, and 3 gives 2.
  const rawGear = physics.whole('rawGear', 16, 0, 16);
  // One coordinate out of range makes the whole `position` null, yet each bad one gets its own
  // issue.
  const x = graphics.float('position.x', 256, -1e7, 1e7);
  const y = graphics.float('position.y', 260, -1e7, 1e7);
  const z = graphics.float('position.z', 264, -1e7, 1e7);
  const airTemperatureRaw = physics.float('airTemperatureRaw', 288, 0.001, 2000);
  const roadTemperatureRaw = physics.float('roadTemperatureRaw', 292, 0.001, 2000);
  const physicsPacketId = physics.whole('physicsPacketId', 0);
  const graphicsPacketId = graphics.whole('graphicsPacketId', 0);
  const speedKmh = physics.float('speedKmh', 28, 0, 600);
  const rpm = physics.whole('rpm', 20, 0, 40_000);
  const throttle = physics.float('throttle', 4, 0, 1);
  const brake = physics.float('brake', 8, 0, 1);
  const steeringRaw = physics.float('steeringRaw', 24, -10_000, 10_000);
  // 33 units of two bytes: the car's name fills 68 to 133, and the stage's begins at 134.
  const carLabel = fixedData.text('carLabel', 68, 33);
  const stageLabel = fixedData.text('stageLabel', 134, 33);
  const airTemperatureCelsius = celsius('airTemperatureCelsius', airTemperatureRaw, KELVIN.air);
  const roadTemperatureCelsius = celsius('roadTemperatureCelsius', roadTemperatureRaw, KELVIN.road);

  return {
    blocks: { physics: physics.state, graphics: graphics.state, static: fixedData.state },
    physicsPacketId,
    graphicsPacketId,
    stageClockMs,
    speedKmh,
    rpm,
    throttle,
    brake,
    steeringRaw,
    rawGear,
    gear: rawGear === null ? null : rawGear - 1,
    position: x === null || y === null || z === null ? null : { x, y, z },
    carLabel,
    stageLabel,
    airTemperatureRaw,
    roadTemperatureRaw,
    airTemperatureCelsius,
    roadTemperatureCelsius,
    issues,
  };
}

/** Reads one block; everything in it is null unless it is there as a whole. */
function openBlock(block: RallyBlock, bytes: Uint8Array | undefined, issues: RallyFrameIssue[]) {
  const state = blockState(block, bytes);
  // A missing block adds no issue; only `blocks` tells of it.
  if (state === 'truncated' || state === 'empty') issues.push({ block, field: null, reason: state });
  // A `Buffer` or subarray may begin in the middle of its ArrayBuffer, so without `byteOffset` the
  // fields would be read from the wrong place. When the view is null, every read below answers
  // null without an issue of its own.
  const view = state === 'present' && bytes ? new DataView(bytes.buffer, bytes.byteOffset) : null;

  function refuse(field: string, reason: RallyFrameIssue['reason']): null {
    issues.push({ block, field, reason });
    return null;
  }
  /** `most` code units, with the zero that ends it. */
  function text(field: string, offset: number, most: number): string | null {
    if (!view) return null;
    let found = '';
    for (let index = 0; index < most; index++) {
      const unit = view.getUint16(offset + 2 * index, true);
      if (unit === 0) {
        // `isWellFormed` is false when half of a surrogate pair stands alone.
        if (!found.isWellFormed() || hasControls(found)) return refuse(field, 'invalid_utf16');
        // A blank name is no error. Others keep the blanks around them, and what follows the zero
        // isn't read.
        return found.trim() === '' ? null : found;
      }
      found += String.fromCharCode(unit);
    }
    // No zero within `most` units: the longest text that passes has one less, so 32 for a name.
    return refuse(field, 'unterminated_string');
  }

  return {
    state,
    text,
    whole(field: string, offset: number, min = -Infinity, max = Infinity): number | null {
      if (!view) return null;
      const value = view.getInt32(offset, true);
      // Without limits each 32-bit number passes, as for the packet ids.
      return value >= min && value <= max ? value : refuse(field, 'invalid_value');
    },
    float(field: string, offset: number, min: number, max: number): number | null {
      if (!view) return null;
      const value = view.getFloat32(offset, true);
      // NaN fails both comparisons and is refused like a value out of range.
      return value >= min && value <= max ? value : refuse(field, 'invalid_value');
    },
    /** "02:34.567" in milliseconds. */
    clock(field: string, offset: number, most: number): number | null {
      const shown = text(field, offset, most);
      if (shown === null) return null;
      // No match gives an empty array, so `minutes` is undefined. '02:34.567' gives (120 + 34) ×
      // 1000 + 567 = 154567; seconds stop at 59, while minutes may reach 999.
      const [, minutes, seconds, ms] = /^(\d{1,3}):([0-5]\d)\.(\d{3})$/.exec(shown) ?? [];
      if (minutes === undefined) return refuse(field, 'invalid_value');
      return (Number(minutes) * 60 + Number(seconds)) * 1000 + Number(ms);
    },
  };
}

function blockState(block: RallyBlock, bytes: unknown): RallyTelemetrySnapshot['blocks'][RallyBlock] {
  if (bytes === undefined) return 'missing';
  const length = blockBytes[block];
  // A longer block passes, and only its first `length` bytes count in the loop below. A value that
  // is no byte array is 'truncated' too.
  if (!(bytes instanceof Uint8Array) || bytes.length < length) return 'truncated';
  for (let index = 0; index < length; index++) if (bytes[index] !== 0) return 'present';
  return 'empty';
}

function hasControls(text: string): boolean {
  for (let index = 0; index < text.length; index++) {
    const unit = text.charCodeAt(index);
    if (unit < 0x20 || unit === 0x7f) return true;
  }
  return false;
}
