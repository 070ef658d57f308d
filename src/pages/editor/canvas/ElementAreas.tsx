import type { PointerEvent } from 'react';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { drawnBounds } from '../doc/place/drawn.ts';
import { type BuilderController, useBuilder, useGraphic } from '../graphic/builder.ts';
import { useCanvasView } from '../graphic/canvasView.ts';
import { pointedLayer } from '../graphic/pointedLayer.ts';
import { useStore } from '../state/store.ts';
import { useElementName } from '../values/useElementName.ts';
import { ElementArea } from './ElementArea.tsx';
import { boundsOf, clusterToFit, covers } from './fit.ts';
import { useKeptBack } from './useKeptBack.ts';

/** Where elements are pressed to select them and to drag them. */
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

  return elements.map((element) => {
    const { id, off } = element;
    if (off || hiddenIds.has(id) || back.has(id)) return null;
    return (
      <ElementArea
        key={id}
        element={element}
        name={nameOf(element)}
        isSelected={listId === undefined && ids.includes(id)}
        isPointed={pointed === id}
        onPress={(event) => press(event, element)}
        onPick={(adds) => {
          if (adds) selectPressed(builder, element, true);
          else builder.select([id]);
        }}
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
