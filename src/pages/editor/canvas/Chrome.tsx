import type { GraphicElement } from '#common/document/format/elements.ts';
import type { Point } from '#common/document/format/style.ts';
import { isWholeGroup } from '../doc/groups.ts';
import { useGraphic } from '../graphic/builder.ts';
import { canvasShows } from '../graphic/canvasShows.ts';
import { useCanvasView } from '../graphic/canvasView.ts';
import { useStore } from '../state/store.ts';
import { ClipPoints } from './ClipPoints.tsx';
import { Guides } from './Guides.tsx';
import { groundOf } from './gestures/hand.ts';
import { marquee } from './gestures/marquee.ts';
import { Handles } from './Handles.tsx';
import { HiddenHints } from './HiddenHints.tsx';
import { ContentOutline, NestedOutline } from './NestedOutline.tsx';
import { RegionAreas } from './RegionAreas.tsx';
import { SafeAreas } from './SafeAreas.tsx';
import { SelectionBox } from './SelectionBox.tsx';
import { seenBox } from './seenBox.ts';
import './chrome.css';

/** So far outside of an element runs the line around it, in pixels of the screen. */
const OUTLINE_PX = 2;

/** What lies over the graphic and isn't part of it, in pixels of the screen: lines, grips, numbers. */
export function Chrome() {
  const { scale } = useCanvasView();
  const area = useStore(marquee, (rect) => rect);
  return (
    <div className="cv-screen">
      <SafeAreas />
      <RegionAreas />
      <HiddenHints />
      <Outlines />
      <SelectionBox />
      <Guides />
      {area && <div className="cv-marquee" style={seenBox(area, {}, { x: 0, y: 0 }, scale)} />}
    </div>
  );
}

/** Around all that is selected. Who stands alone has grips; several have them around all of them. */
function Outlines() {
  const doc = useGraphic((draft, { tried }) => tried ?? draft);
  const { ids, listId } = useGraphic((_, { selection }) => selection);
  const hiddenIds = useGraphic((_, state) => state.hiddenIds);
  // One of a group has no grips of its own until somebody has gone into the group.
  const activeId = isWholeGroup(doc, { ids }) ? undefined : ids.at(-1);
  const { elements, origin } = groundOf(doc, listId);
  const nested = ids.filter((id) => !elements.some((element) => element.id === id));
  return (
    <>
      {elements
        .filter(({ id, off }) => ids.includes(id) && !off && !hiddenIds.has(id))
        .map((element) => (
          <Outline
            key={element.id}
            element={element}
            origin={origin}
            isActive={element.id === activeId}
            isAlone={ids.length === 1}
            isInRow={listId !== undefined}
          />
        ))}
      {elements.filter(isHugging).map(({ id }) => ids.includes(id) && <ContentOutline key={id} id={id} />)}
      {nested.map((id) => (
        <NestedOutline key={id} id={id} isActive={id === activeId} />
      ))}
    </>
  );
}

/** It is as large as what it holds, within its frame. */
const isHugging = (element: GraphicElement) =>
  element.type === 'stack' && (element.sizeW === 'hug' || element.sizeH === 'hug');

interface OutlineProps {
  element: GraphicElement;
  /** The corner of what holds it, on the graphic. */
  origin: Point;
  isActive: boolean;
  isAlone: boolean;
  isInRow: boolean;
}

function Outline({ element, origin, isActive, isAlone, isInRow }: OutlineProps) {
  const { scale } = useCanvasView();
  const hasPoints = useStore(canvasShows, ({ clipPoints }) => clipPoints) && !isInRow;
  const { frame, style = {}, locked } = element;
  const hasGrips = isActive && isAlone && !locked;
  return (
    <div
      className="cv-outline"
      data-active={isActive || undefined}
      style={seenBox(frame, style, origin, scale, OUTLINE_PX)}
    >
      {hasGrips && <Handles element={element} turns={!isInRow} />}
      {hasGrips && hasPoints && <ClipPoints element={element} margin={OUTLINE_PX} />}
    </div>
  );
}
