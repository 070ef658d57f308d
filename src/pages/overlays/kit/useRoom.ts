import { type RefCallback, useCallback, useState } from 'react';

/**
 * The px that a row's other cells leave to this one, from the browser's own layout. The place is one that takes the rest
 * whatever stands in it, such as `.air-rest`. `usual`: until it stands.
 */
export function useRoom(usual: number): readonly [RefCallback<HTMLElement>, number] {
  const [room, setRoom] = useState<number | null>(null);
  const place = useCallback((cell: HTMLElement | null) => {
    if (!cell) return;
    const measure = () => {
      const { paddingLeft, paddingRight } = getComputedStyle(cell);
      const inner = cell.clientWidth - Number.parseFloat(paddingLeft) - Number.parseFloat(paddingRight);
      // Nothing has a width while the graphic is hidden.
      if (inner > 0) setRoom(Math.floor(inner));
    };
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(cell);
    return () => observer.disconnect();
  }, []);
  return [place, room ?? usual];
}

/**
 * For a place that is as wide as its words, as far as the others let it: `most` px, or what they leave once the words would
 * stand out of it. It doesn't grow again while they tell of the same, or it would follow words that have got smaller for it.
 */
export function useRoomUpTo(
  most: number,
  subject: string | number,
): readonly [RefCallback<HTMLElement>, number] {
  const of = `${most} ${subject}`;
  const [left, setLeft] = useState({ of, room: most });
  // Another one for each subject: the place is measured anew.
  const place = useCallback(
    (cell: HTMLElement | null) => {
      if (!cell) return;
      const measure = () => {
        const { clientWidth: room, scrollWidth } = cell;
        if (room > 0 && scrollWidth > room) setLeft({ of, room });
      };
      measure();
      const observer = new ResizeObserver(measure);
      observer.observe(cell);
      return () => observer.disconnect();
    },
    [of],
  );
  return [place, left.of === of ? left.room : most];
}
