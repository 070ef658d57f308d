import type { PointerEvent } from 'react';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { transformCss } from '../../overlays/custom/look/effects.ts';
import { isWholeGroup, pressedWith } from '../doc/groups.ts';
import { useBuilder } from '../graphic/builder.ts';
import { tellCanvasPress } from '../graphic/canvasPress.ts';

interface Props {
  element: GraphicElement;
  /** In whose row it stands. */
  listId?: string;
  name: string;
  isSelected: boolean;
  /** In the list of layers. */
  isPointed: boolean;
  onPress: (event: PointerEvent<Element>) => void;
  /** Pressed by a key, through a handle, or by a program that reads the page out. `adds`: to what is selected. */
  onPick: (adds: boolean) => void;
}

/** Where an element is pressed: it lies as the element is seen. */
export function ElementArea({
  element: { id, frame, style = {} },
  listId,
  name,
  isSelected,
  isPointed,
  onPress,
  onPick,
}: Props) {
  const builder = useBuilder();
  const { transform, origin } = transformCss(style);
  const element = { id, ...(listId !== undefined && { listId }) };
  return (
    <button
      type="button"
      tabIndex={-1}
      className="cv-area"
      data-pointed={isPointed || undefined}
      aria-label={name}
      aria-pressed={isSelected}
      style={{
        left: frame.x,
        top: frame.y,
        width: frame.w,
        height: frame.h,
        transform,
        transformOrigin: origin,
      }}
      onPointerDown={onPress}
      onClick={({ detail, shiftKey }) => detail === 0 && onPick(shiftKey)}
      onContextMenu={(event) => {
        event.preventDefault();
        event.stopPropagation();
        const { selection } = builder.get();
        if (!selection.ids.includes(id)) builder.select(pressedWith(builder.draft, selection, id), listId);
        tellCanvasPress({ kind: 'menu', element, client: { x: event.clientX, y: event.clientY } });
      }}
      onDoubleClick={({ clientX: x, clientY: y }) => {
        const { selection } = builder.get();
        // Into the group first: the next one opens what stands there.
        if (selection.ids.includes(id) && isWholeGroup(builder.draft, selection))
          builder.select([id], listId);
        else tellCanvasPress({ kind: 'open', element, client: { x, y } });
      }}
    />
  );
}
