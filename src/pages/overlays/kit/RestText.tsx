import type { ComponentProps } from 'react';
import { FittedText } from './FittedText.tsx';
import { useRoom } from './useRoom.ts';

/** Words that have what the other cells of their row leave. */
export function RestText(text: Omit<ComponentProps<typeof FittedText>, 'room'>) {
  const [place, room] = useRoom(200);
  return (
    <span ref={place} className="air-rest">
      <FittedText {...text} room={room} />
    </span>
  );
}
