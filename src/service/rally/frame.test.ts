/*
 * Checks the decoding of simulator blocks, mostly against the demo frame with one value changed.
 * Each call builds new buffers, so a change can't leak into the next case. Unless the temperature
 * unit is named, two temperature issues stand in the list beside the one under test.
 */
import { expect, test } from 'vitest';
import { rallyDemoFrame } from './demo.ts';
import { decodeRallyFrame } from './frame.ts';

type Blocks = ReturnType<typeof rallyDemoFrame>;
const changed = (change: (blocks: Blocks) => void) => {
  const blocks = rallyDemoFrame();
  change(blocks);
  return decodeRallyFrame(blocks);
};

test('a frame is read, and temperatures without a known unit are left out', () => {
  // The clock is (2 × 60 + 34) × 1000 + 567 ms. 0.6, 0.2 and the like come back as the nearest
  // 32-bit float, hence the long decimals.
  expect(decodeRallyFrame(rallyDemoFrame())).toEqual({
    blocks: { physics: 'present', graphics: 'present', static: 'present' },
    physicsPacketId: 42,
    graphicsPacketId: 42,
    stageClockMs: 154_567,
    speedKmh: 127.5,
    rpm: 6500,
    throttle: 0.6000000238418579,
    brake: 0.20000000298023224,
    steeringRaw: -0.30000001192092896,
    rawGear: 3,
    gear: 2,
    position: { x: 125, y: 30, z: -800 },
    carLabel: 'Synthetic Rally Car',
    stageLabel: 'Synthetic Stage',
    airTemperatureRaw: 293.1499938964844,
    roadTemperatureRaw: 298.1499938964844,
    airTemperatureCelsius: null,
    roadTemperatureCelsius: null,
    issues: ['airTemperatureCelsius', 'roadTemperatureCelsius'].map((field) => ({
      block: 'physics',
      field,
      reason: 'unknown_temperature_unit',
    })),
  });
  const inKelvin = decodeRallyFrame(rallyDemoFrame(), { temperatureUnit: 'kelvin' });
  expect(inKelvin.airTemperatureCelsius).toBeCloseTo(20, 4);
  expect(inKelvin.roadTemperatureCelsius).toBeCloseTo(25, 4);
  expect(inKelvin.issues).toEqual([]);
});

test('a block that is missing, cut or empty takes only its own values along', () => {
  const { physics, static: fixedData } = rallyDemoFrame();
  // The float at 292 ends with the byte at index 295, so 295 bytes cut it by one. The graphics
  // block has its full length but holds only zeros.
  const frame = decodeRallyFrame({ physics: physics.subarray(0, 295), graphics: new Uint8Array(268) });
  expect(frame.blocks).toEqual({ physics: 'truncated', graphics: 'empty', static: 'missing' });
  expect(frame.issues).toEqual([
    { block: 'physics', field: null, reason: 'truncated' },
    { block: 'graphics', field: null, reason: 'empty' },
  ]);
  expect(decodeRallyFrame({ static: fixedData }).carLabel).toBe('Synthetic Rally Car');
});

// 1.0000001 is stored as the next float above 1 and so is out of range. `fill` leaves no zero in
// the 33 units of the name, 7 is a control character, and 0xdc00 is half of a surrogate pair.
test.each<[string, (blocks: Blocks) => void, string]>([
  ['rawGear', ({ physics }) => physics.writeInt32LE(17, 16), 'invalid_value'],
  ['rawGear', ({ physics }) => physics.writeInt32LE(-1, 16), 'invalid_value'],
  ['throttle', ({ physics }) => physics.writeFloatLE(1.0000001, 4), 'invalid_value'],
  ['speedKmh', ({ physics }) => physics.writeFloatLE(Number.NaN, 28), 'invalid_value'],
  ['position.y', ({ graphics }) => graphics.writeFloatLE(Infinity, 260), 'invalid_value'],
  ['stageClockMs', ({ graphics }) => graphics.write('02:60.000', 12, 'utf16le'), 'invalid_value'],
  ['carLabel', ({ static: fixed }) => fixed.fill('ab', 68, 134), 'unterminated_string'],
  ['carLabel', ({ static: fixed }) => fixed.writeUInt16LE(7, 70), 'invalid_utf16'],
  ['stageLabel', ({ static: fixed }) => fixed.writeUInt16LE(0xdc00, 134), 'invalid_utf16'],
])('what can not be true is named and left out: %s', (field, change, reason) => {
  const { issues, ...values } = changed(change);
  expect(issues[0]).toMatchObject({ field, reason });
  // The two temperature issues come last, so the changed field stands first of three.
  expect(issues).toHaveLength(3);
  // For 'position.y' the whole `position` is null.
  expect(values[field.split('.')[0] as keyof typeof values]).toBeNull();
});

test('reverse is a gear, and a name of blanks is none', () => {
  expect(changed(({ physics }) => physics.writeInt32LE(0, 16)).gear).toBe(-1);
  // The rest of the old name still follows the zero and is not read. Only the temperature issues
  // remain: a blank name adds none.
  const blank = changed(({ static: fixed }) => fixed.write('   \0', 68, 'utf16le'));
  expect([blank.carLabel, blank.issues.length]).toEqual([null, 2]);
});
