/*
 * Runs the reader against an image of the simulator's shared memory that the tests fill
 * themselves. Each test shows variables and a session text, then calls findSimulator and nextFrame
 * in that order, since variables and text are read only from what those two have opened and taken.
 * The later tests change the image between or during reads, to see that neither an old table nor a
 * half-written frame is used.
 */
import { expect, test } from 'vitest';
import { IMAGE_BYTES, IracingImage, type VariableType } from '../../../../tests/lib/iracingImage.ts';
import { IracingMemory } from './memory.ts';

function simulator(typeOf?: (name: string) => VariableType) {
  const image = new IracingImage(Buffer.alloc(IMAGE_BYTES), typeOf);
  return { image, memory: new IracingMemory(image.shared()) };
}

test('each variable is read by its type, and one that can not be read costs nothing else', () => {
  // Each variable is named after its type, so the name itself tells the image which type to write.
  const { image, memory } = simulator((name) => name as VariableType);
  expect(memory.findSimulator()).toBe(false);
  image.show(
    {
      boolean: [1, 0],
      integer: [-2],
      unknown: [5],
      bits: [0x80000004],
      float: [0.5, -1],
      double: [0.1],
    },
    '',
  );
  // The second nextFrame is false because the tick has not changed since the first.
  expect([memory.findSimulator(), memory.nextFrame(0), memory.nextFrame(0)]).toEqual([true, true, false]);
  const read = ['boolean', 'integer', 'unknown', 'bits', 'float', 'double', 'Missing'].map((name) =>
    memory.variable(name),
  );
  // A type that the reader has no entry for gives undefined, just as a missing name does, and its
  // neighbours are still read. Bits come unsigned, so 0x80000004 doesn't turn negative.
  expect(read).toEqual([[1, 0], [-2], undefined, [0x80000004], [0.5, -1], [0.1], undefined]);
});

test('names keep their letters', () => {
  const { image, memory } = simulator();
  // As the simulator writes them: one byte a letter.
  image.show({}, 'UserName: Jürgen Peña \u008aimic');
  memory.findSimulator();
  memory.nextFrame(0);
  // In windows-1252 the byte 0x8a is Š; read as Latin-1 it would be a control character.
  expect(memory.sessionText()).toBe('UserName: Jürgen Peña Šimic');
});

test('variables may stand elsewhere after a new start', () => {
  const { image, memory } = simulator();
  const speedAfter = (variables: Record<string, number[]>) => {
    image.show(variables, 'the same');
    memory.findSimulator();
    memory.nextFrame(0);
    return [memory.run, memory.variable('Speed')];
  };
  expect(speedAfter({ Speed: [1], Gear: [2] })).toEqual([1, [1]]);
  image.end();
  expect(memory.findSimulator()).toBe(false);
  // The variables have changed places while the text is the same, so the table must be read anew
  // for each run; the old offsets would give the gear as the speed.
  expect(speedAfter({ Gear: [2], Speed: [3] })).toEqual([2, [3]]);
  // So fast that nobody saw it end.
  const next = new IracingImage(image.bytes);
  // findSimulator has seen no pause, so it doesn't begin a run. nextFrame does, on meeting a tick
  // lower than the last one taken.
  next.show({ Speed: [4], Gear: [2] }, 'the same');
  memory.findSimulator();
  expect(memory.nextFrame(0)).toBe(true);
  expect([memory.run, memory.variable('Speed')]).toEqual([3, [4]]);
});

test('a frame that the simulator writes over meanwhile is read again', () => {
  const { image } = simulator();
  image.show({ Speed: [1] }, '');
  const shared = image.shared();
  let isLate = true;
  const memory = new IracingMemory({
    ...shared,
    openMemory(name) {
      const opened = shared.openMemory(name);
      return (
        opened && {
          ...opened,
          read(offset, length) {
            const bytes = opened.read(offset, length);
            // Only the frame is this long; header and ticks are far shorter. isLate lets it happen
            // once, so that the second try can succeed.
            if (length > 10_000 && isLate) {
              isLate = false;
              // The buffers are filled in turn, so several new frames are needed to reach the one
              // just read. Its tick then differs, the frame with speed 1 is thrown away, and the
              // next try takes the newest, 4.
              for (const speed of [2, 3, 4]) image.show({ Speed: [speed] }, '');
            }
            return bytes;
          },
        }
      );
    },
  });
  memory.findSimulator();
  expect([memory.nextFrame(0), memory.variable('Speed')]).toEqual([true, [4]]);
});
