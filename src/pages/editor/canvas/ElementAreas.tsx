import type { MouseEvent, PointerEvent } from 'react';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { transformCss } from '../../overlays/custom/look/effects.ts';
import { drawnBounds } from '../doc/place/drawn.ts';
import { type BuilderController, useBuilder, useGraphic } from '../graphic/builder.ts';
import { tellCanvasPress } from '../graphic/canvasPress.ts';
import { useCanvasView } from '../graphic/canvasView.ts';
import { pointedLayer } from '../graphic/pointedLayer.ts';
import { useStore } from '../state/store.ts';
import { useElementName } from '../values/useElementName.ts';
import { boundsOf, clusterToFit, covers } from './fit.ts';
import { useKeptBack } from './useKeptBack.ts';

/** Where elements are pressed to select them and to drag them. They lie as the elements are seen. */
export function ElementAreas() {
  const nameOf = useElementName();
  const builder = useBuilder();
  const { startDrag } = useCanvasView();
  const elements = useGraphic((draft, { tried }) => (tried ?? draft).elements);
  const hiddenIds = useGraphic((_, state) => state.hiddenIds);
  const back = useKeptBack();
  const pointed = useStore(pointedLayer, (id) => id);
  const { ids, listId } = useGraphic((_, { selection }) => selection);

  const press = (event: PointerEvent<Element>, element: GraphicElement) => {
    if (event.button !== 0) return;
    const { takes, narrows } = selectPressed(builder, element, event.shiftKey);
    startDrag(event, 'move', narrows ? () => builder.select([element.id]) : undefined, takes);
  };
  const openMenu = (event: MouseEvent, { id }: GraphicElement) => {
    event.preventDefault();
    event.stopPropagation();
    if (!builder.get().selection.ids.includes(id)) builder.select([id]);
    tellCanvasPress({ kind: 'menu', element: { id }, client: { x: event.clientX, y: event.clientY } });
  };

  return elements.map((element) => {
    const { id, frame, style = {}, off } = element;
    if (off || hiddenIds.has(id) || back.has(id)) return null;
    const { transform, origin } = transformCss(style);
    const place = { left: frame.x, top: frame.y, width: frame.w, height: frame.h };
    return (
      <button
        key={id}
        type="button"
        tabIndex={-1}
        className="cv-area"
        data-pointed={pointed === id || undefined}
        aria-label={nameOf(element)}
        aria-pressed={listId === undefined && ids.includes(id)}
        style={{ ...place, transform, transformOrigin: origin }}
        onPointerDown={(event) => press(event, element)}
        // Pressed by a key, through a handle, or by a program that reads the page out.
        onClick={({ detail, shiftKey }) => {
          if (detail > 0) return;
          if (shiftKey) selectPressed(builder, element, true);
          else builder.select([id]);
        }}
        onContextMenu={(event) => openMenu(event, element)}
        onDoubleClick={({ clientX: x, clientY: y }) =>
          tellCanvasPress({ kind: 'open', element: { id }, client: { x, y } })
        }
      />
    );
  });
}

interface Pressed {
  /** What a drag takes along in place of the selection. */
  takes?: readonly string[];
  /** If it was a mere press, the element alone is meant. */
  narrows?: true;
}

function selectPressed(builder: BuilderController, element: GraphicElement, adds: boolean): Pressed {
  const { id } = element;
  const { selection, hiddenIds } = builder.get();
  const selected = selection.listId === undefined ? selection.ids : [];
  const others = selected.filter((other) => other !== id);
  if (adds) {
    builder.select(selected.includes(id) ? others : [...others, id]);
    return {};
  }
  if (selected.includes(id)) {
    // The pressed one leads.
    builder.select([...others, id]);
    return others.length > 0 ? { narrows: true } : {};
  }
  builder.select([id]);
  return backgroundOf(builder, element, hiddenIds);
}

/** Whoever drags the panel that lies behind all of a lower third means the lower third. */
function backgroundOf(
  { draft }: BuilderController,
  { id, frame, style }: GraphicElement,
  hidden: ReadonlySet<string>,
): Pressed {
  const cluster = clusterToFit(draft, hidden);
  const bounds = cluster?.has(id) && boundsOf(draft.elements.filter((element) => cluster.has(element.id)));
  return cluster && bounds && covers(drawnBounds(frame, style), bounds) ? { takes: [...cluster] } : {};
}
