/*
 * Draws the heading above the cells: a title, then a subtitle, lap line and page dots where there
 * are any, each text fitted to a fixed room.
 */
import { FittedText } from '../../kit/FittedText.tsx';

interface Props {
  title: string;
  subtitle?: string;
  /** The lap of the race. */
  lapLine?: string | null;
  pages?: number;
  page?: number;
}

export function WatchTitle({ title, subtitle = '', lapLine, pages = 1, page = 0 }: Props) {
  // The page counts from 0, so page 1 of 3 lights the middle dot. A single page has no dots, and a
  // blank subtitle no line.
  return (
    <header className="air-card air-head otw-title" data-slot="header">
      <FittedText text={title} room={280} size={20} className="air-say" slot="headerTitle" />
      {subtitle.trim() && <FittedText text={subtitle.trim()} room={260} size={20} slot="subtitle" />}
      {lapLine && <FittedText text={lapLine} room={180} size={18} slot="context" />}
      {pages > 1 && (
        <span className="otw-dots">
          {Array.from({ length: pages }, (_, index) => (
            <i key={index} data-on={index === page ? '' : undefined} />
          ))}
        </span>
      )}
    </header>
  );
}
