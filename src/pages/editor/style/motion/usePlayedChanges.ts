import type { Edit } from '../../doc/edit.ts';
import { useBuilder } from '../../graphic/builder.ts';
import { endExitOnCanvas, playOnCanvas } from '../../graphic/canvasShows.ts';

/** For movements: the canvas plays each change once, also one that is only tried out. */
export function usePlayedChanges(way: 'entrance' | 'exit' = 'entrance') {
  const builder = useBuilder();
  const played = (isTried: boolean) => {
    if (isTried) playOnCanvas(way);
    else if (way === 'exit') endExitOnCanvas();
  };
  return {
    change(edit: Edit, mark?: string): boolean {
      const isChanged = builder.change(edit, mark);
      if (isChanged) playOnCanvas(way);
      return isChanged;
    },
    tryOut(edit: Edit | null) {
      builder.tryOut(edit);
      played(edit !== null);
    },
    /** For controls that try out what a press would do. */
    rehearse(press: (() => void) | null) {
      builder.rehearse(press);
      played(press !== null);
    },
  };
}
