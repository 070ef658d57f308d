// `node tools/run.mjs tools/windows/simulator.ts [CARS] [MOMENT]`: a made-up iRacing on a Windows machine. It shares a
// weekend of four classes from that moment on as the simulator does, and prints the commands and chat lines it gets.
import koffi from 'koffi';
import { broadcasts } from '../../src/service/sim/iracing/broadcasts.ts';
import { Cameras, cameraGroups } from '../../src/service/sim/mock/cameras.ts';
import { endurance } from '../../src/service/sim/mock/events.ts';
import { isAt, readMoment } from '../../src/service/sim/mock/moments.ts';
import { MockWeekend } from '../../src/service/sim/mock/weekend.ts';
import { IMAGE_BYTES, IracingImage, type VariableType } from '../../tests/lib/iracingImage.ts';
import { iracingText, iracingVariables } from '../../tests/lib/iracingWords.ts';
import { shareMemory } from './shareMemory.ts';

const [cars = '60', moment = 'green'] = process.argv.slice(2);
/** The first driver's name, so that other letters than English ones can be seen. */
const plainName = /(?<=UserName: ).+/;
/**
 * The pattern has no "g" flag, so only the first name in the text is replaced.
 */
const accentedName = 'Jürgen Müller-Peña';
const STEP_MS = 100;
const LETTER = 0x102;
const WINDOW_PROCEDURE = -4;

const kernel = koffi.load('kernel32.dll');
const user = koffi.load('user32.dll');
const createEvent = kernel.func('void *CreateEventW(void *rights, int manual, int isSet, str16 name)');
const pulse = kernel.func('int PulseEvent(void *event)');
const createWindow = user.func(
  'void *CreateWindowExW(uint32 more, str16 type, str16 title, uint32 style, int x, int y, int w, int h, void *parent, void *menu, void *program, void *extra)',
);
const setWindow = user.func('intptr_t SetWindowLongPtrW(void *window, int what, void *value)');
const answerAsUsual = user.func(
  'intptr_t DefWindowProcW(void *window, uint32 message, uintptr_t first, intptr_t second)',
);
const nextMessage = user.func(
  'int PeekMessageW(_Out_ uint8 *message, void *window, uint32 from, uint32 to, uint32 remove)',
);
const dispatch = user.func('intptr_t DispatchMessageW(uint8 *message)');
/**
 * Windows chooses this number at run time and gives the same one to every program that registers
 * the same name.
 */
const commands = user.func('uint32 RegisterWindowMessageW(str16 name)')('IRSDK_BROADCASTMSG');

/** Remote commands with their three figures, and chat lines as they are typed. */
let line = '';
function take(window: bigint, message: number, first: number, second: number): number | bigint {
  if (message === commands) {
    // Each figure is 16 bits wide and signed. Shifting left and back restores the sign: 0xfffe
    // becomes −2, which cut takes for the leader. The lower half of the first parameter is the
    // command itself.
    const figures = [first >>> 16, second & 0xffff, second >>> 16].map((figure) => (figure << 16) >> 16);
    console.log(`command ${first & 0xffff}: ${figures.join(' ')}`);
    cut(first & 0xffff, figures);
  } else if (message === LETTER) line += String.fromCharCode(first);
  else if (message === 0x100 && first === 0x0d) {
    console.log(`line: ${line}`);
    line = '';
  }
  // Every message goes on to the usual procedure, also those that were handled above.
  return answerAsUsual(window, message, first, second);
}

const cameras = new Cameras();
/** Cuts to a place or a number; −2 is the leader. */
function cut(command: number, [target = 0, group = 0]: readonly number[]): void {
  const { cars } = weekend.frame();
  // Other commands have no entry here, so they are printed but leave the camera alone. The number
  // is compared as a number because commands carry no text.
  const isMeant: Record<number, (car: (typeof cars)[number]) => boolean> = {
    [broadcasts.camSwitchPos]: ({ place }) => place === (target === -2 ? 1 : target),
    [broadcasts.camSwitchNum]: ({ who }) => Number(who.carNumber) === target,
  };
  const found = isMeant[command] && cars.find(isMeant[command]);
  if (found) cameras.cut(found.who.carIdx, group);
}

/**
 * Registered for good, as Windows calls it long after the call that hands it over has returned.
 */
const procedure = koffi.register(
  take,
  koffi.pointer(
    koffi.proto('intptr_t WindowProcedure(void *window, uint32 message, uintptr_t first, intptr_t second)'),
  ),
);
/**
 * The built-in type "STATIC" spares registering one. Its procedure is then replaced by take, which
 * receives the messages from there on.
 */
const window = createWindow(0, 'STATIC', 'iRacing.com Simulator', 0, 0, 0, 200, 100, null, null, null, null);
setWindow(window, WINDOW_PROCEDURE, procedure);

/**
 * It starts unset and doesn't reset by itself; each pulse releases those who wait at that moment
 * and unsets it again.
 */
const event = createEvent(null, 1, 0, 'Local\\IRSDKDataValidEvent');
const image = new IracingImage(shareMemory('Local\\IRSDKMemMapFileName', IMAGE_BYTES), typeOf);

const weekend = new MockWeekend({
  event: endurance,
  carCount: Number(cars),
  seed: 1,
  subSessionId: 50_000_001,
  paintUrl: () => null,
});
// Runs up to the moment without sharing any of it. The cut comes after that, so that it finds
// whoever leads then.
while (!isAt(readMoment(moment), weekend)) weekend.step();
cut(broadcasts.camSwitchPos, [-2]);

/**
 * One buffer serves all messages: each is dispatched before the next overwrites it.
 */
const message = Buffer.alloc(48);
setInterval(() => {
  weekend.step();
  const frame = weekend.frame();
  // Commands move these cameras and not those of the weekend, so their state replaces what the
  // frame holds.
  Object.assign(frame.state, {
    cameraGroups,
    focusedCarIdx: cameras.carIdx,
    camGroupNumber: cameras.groupNumber,
    camCameraState: cameras.state,
  });
  image.show(iracingVariables(frame), iracingText(frame).replace(plainName, accentedName));
  // Only after the image is complete, so that whoever wakes reads the new step.
  pulse(event);
  // Windows delivers posted messages only when they are fetched, so the queue is emptied at each
  // step. A cut made here shows in the next image, 100 ms later.
  while (nextMessage(message, null, 0, 0, 1)) dispatch(message);
}, STEP_MS);
console.log(`A race of ${cars} cars`);
// Comes only when a parent process opened a channel; started by hand, it runs until it is stopped.
process.once('disconnect', () => process.exit());

/**
 * The order decides: SessionTime must be met as a double before "Time" makes it a float. A name
 * that matches nothing is an integer, so a new variable with fractions needs a pattern here.
 */
function typeOf(name: string): VariableType {
  if (/^(SessionTime|SessionTimeRemain)$/.test(name)) return 'double';
  if (/Wet$|^Is|OnPitRoad/.test(name)) return 'boolean';
  if (/SessionFlags$|CameraState/.test(name)) return 'bits';
  return /Pct|Time|Temp|RPM|Steer|Wind|Solar|Precip|Fog|Humid/.test(name) ? 'float' : 'integer';
}
