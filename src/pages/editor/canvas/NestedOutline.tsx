import { useCanvasView } from '../graphic/canvasView.ts';
import { useSeenPlace } from './useSeenPlace.ts';

interface Props {
  id: string;
  isActive?: boolean;
}

/** Around a selected element that stands in a stack, which gives it its place. */
export function NestedOutline({ id, isActive }: Props) {
  return <Outline selector={`[data-el="${CSS.escape(id)}"]`} isActive={isActive} />;
}

/** Around what a stack holds, where that takes less room than the stack may. */
export function ContentOutline({ id }: Props) {
  return <Outline selector={`[data-stack-id="${CSS.escape(id)}"] > :first-child`} />;
}

function Outline({ selector, isActive = false }: { selector: string; isActive?: boolean | undefined }) {
  const { scale } = useCanvasView();
  const seen = useSeenPlace(selector);
  if (!seen) return null;
  const place = { left: seen.x * scale, top: seen.y * scale, width: seen.w * scale, height: seen.h * scale };
  return <div className="cv-outline" data-active={isActive || undefined} style={place} />;
}
