/*
 * Checks the rules by which cameras are given to drivers, the order and search of the driver list,
 * and the words for a camera's state. The first three tests share one set of records, which the
 * functions must leave unchanged, as they return patches or new records. The last two feed the
 * status functions with small made-up entries.
 */
import { expect, test } from 'vitest';
import type { LocalCamStatus } from '#common/domain/bridge/video.ts';
import type { DriverCams } from '#common/domain/scene/cameras/driverCams.ts';
import { localCamStatusText, localCamWord } from '../../core/cameras/localCams.ts';
import {
  asLocalCamera,
  driverCamRoster,
  keepLocalDevice,
  nextDriverForCamera,
  releaseDeviceElsewhere,
  sharedDeviceDriver,
} from './assignCameras.ts';
import { matchesRig } from './RigTable.tsx';

const usb = { deviceId: 'a', label: 'Webcam' };
/**
 * Driver 1 uses the device, driver 2 only remembers it, and driver 3 has a stream alone.
 */
const cams: DriverCams = {
  1: { streamId: 'rig1', source: 'local', local: usb },
  2: { streamId: '', local: usb },
  3: { streamId: 'rig3' },
};

test('a USB camera serves one driver; streams stay', () => {
  // Driver 1 falls back to the stream; driver 2 has none, so null marks the record for removal.
  expect(releaseDeviceElsewhere(cams, 'a', 3)).toEqual({ 1: { streamId: 'rig1' }, 2: null });
  expect(sharedDeviceDriver(cams, 2)).toBe(1);
  // Driver 2 merely remembers the device, which does not make it shared for driver 1.
  expect(sharedDeviceDriver(cams, 1)).toBeNull();
  expect(asLocalCamera(cams[3], usb)).toEqual({ streamId: 'rig3', source: 'local', local: usb });
  expect(keepLocalDevice(asLocalCamera(cams[3], usb))).toEqual({ streamId: 'rig3', local: usb });
});

test('the next camera goes to who has none, then to who has a stream only', () => {
  const drivers = [1, 3, 4, 5].map((custId) => ({ custId }));
  // Driver 1 has a USB camera and 3 a stream, so 4 is the first with nothing. With 4 skipped it is
  // 5, and with only 1 and 3 left the stream of 3 has to do.
  expect(nextDriverForCamera(drivers, cams)).toBe(4);
  expect(nextDriverForCamera(drivers, cams, 4)).toBe(5);
  expect(nextDriverForCamera(drivers.slice(0, 2), cams)).toBe(3);
  expect(nextDriverForCamera(drivers.slice(0, 1), cams)).toBeNull();
});

test('drivers of the session come first, by number', () => {
  const car = (custId: number, carNumber: string) => ({ custId, carNumber, driverName: `D${custId}` });
  // Id 0 and the key "x" are no valid ids and give no row. Driver 4 is in both lists and keeps the
  // name from the car.
  const rows = driverCamRoster(
    [car(1, '12'), car(4, '7'), car(5, ''), car(0, '1')],
    [
      { custId: 9, name: 'Inés' },
      { custId: 4, name: 'Other' },
    ],
    { ...cams, x: { streamId: 'odd' } },
  );
  expect(rows.map(({ custId, name }) => [custId, name])).toEqual([
    [4, 'D4'],
    [1, 'D1'],
    [5, 'D5'],
    [9, 'Inés'],
    [3, '#3'],
  ]);
  const found = (text: string) => rows.filter((row) => matchesRig(row, text)).map(({ custId }) => custId);
  // The empty search also shows that filtering keeps the order of the rows.
  expect([found('#7'), found('ines'), found('')]).toEqual([[4], [9], [4, 1, 5, 9, 3]]);
});

// A reason that is not known counts as busy, and being unplugged or switched off outweighs a live
// state.
test.each([
  [{ state: 'offline', reason: 'ended' }, {}, 'missing'],
  [{ state: 'offline', reason: 'odd' }, {}, 'busy'],
  [{ state: 'live' }, { connected: false }, 'missing'],
  [{ state: 'live' }, { off: true }, 'off'],
  [null, {}, 'unknown'],
  [{ state: 'stalled' }, { connected: true }, 'stalled'],
] as const)('camera %o with %o is "%s"', (entry, options, word) => {
  expect(localCamStatusText(entry, options)).toBe(word);
});

test('nothing is wrong here with a camera that hangs on another machine', () => {
  const diagnostics = { cameras: [{ custId: 7, state: 'offline', reason: 'notFound' }] };
  const status = { machine: 'desk', diagnostics } as unknown as LocalCamStatus;
  // Changes only the machine named by the device and whether this one is a receiver; the camera
  // itself is reported as not found throughout.
  const wordAt = (machine?: string, isReceiver = false) =>
    localCamWord({ ...status, ...(isReceiver && { isReceiver }) }, 7, {
      deviceId: 'a',
      label: '',
      ...(machine && { machine }),
    });
  expect([wordAt('booth'), wordAt('desk'), wordAt()]).toEqual(['elsewhere', 'missing', 'missing']);
  // One that names no machine hangs on that with the race.
  expect([wordAt('desk', true), wordAt(undefined, true)]).toEqual(['missing', 'elsewhere']);
});
