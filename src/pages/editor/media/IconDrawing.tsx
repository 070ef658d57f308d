import { ICON_BOX, lineIcon } from '../../overlays/custom/elements/icon/lineIcons.ts';
import './media.css';

/** One of the drawings that come with the program, as graphics show it. */
export function IconDrawing({ name }: { name: string }) {
  const { line = '', solid } = lineIcon(name) ?? {};
  return (
    <svg className="md-icon" viewBox={ICON_BOX} aria-hidden>
      <path d={line} />
      {solid && <path d={solid} fill="currentColor" stroke="none" />}
    </svg>
  );
}
