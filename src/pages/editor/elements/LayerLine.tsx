/*
 * Draws one line of the layer list and turns presses and keys on it into selecting, renaming,
 * reordering, hiding, locking, duplicating and deleting. The selection, the hidden ids and the
 * changes to the document go through the builder. Which layer is pointed at and which is being
 * renamed is shared through two stores, so that code elsewhere can start or end either. The tools
 * act on this element alone, while the Delete key takes the whole selection if this element is
 * part of it.
 */
import { type KeyboardEvent, type MouseEvent, type PointerEvent, useRef, useState } from 'react';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { docLimits } from '#common/document/format/limits.ts';
import { patched } from '#common/lib/patched.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { focusOn } from '../../core/ui/focusOn.ts';
import { Icon } from '../../core/ui/Icon.tsx';
import type { IconName } from '../../core/ui/icons.ts';
import { focusableIn, moveFocus } from '../../core/ui/moveFocus.ts';
import { keepsArrows } from '../../core/ui/workPlace.ts';
import { deleteSelected, duplicateSelected, setLocked } from '../doc/arrange.ts';
import type { Edit } from '../doc/edit.ts';
import { changeElements, type Selection } from '../doc/elements.ts';
import { typeInfo } from '../doc/typeInfo.ts';
import { useBuilder, useGraphic } from '../graphic/builder.ts';
import { pointedLayer } from '../graphic/pointedLayer.ts';
import { renamedLayer } from '../graphic/renamedLayer.ts';
import { useStore } from '../state/store.ts';
import './elementTexts.ts';

interface Props {
  element: GraphicElement;
  /** In whose row it stands. */
  listId: string | undefined;
  /** It and the others that are shown beside it. */
  siblings: readonly GraphicElement[];
  /**
   * The name as shown. It can differ from `element.name`, which may be absent and is what the
   * rename field starts from.
   */
  name: string;
  /** Of a list: whether its row is shown below it. */
  isOpen: boolean | undefined;
  onToggle: () => void;
  /** Absent while it can't be dragged. */
  onGrip: ((event: PointerEvent<HTMLElement>) => void) | undefined;
  /** 1: to the front. */
  onStep: (by: 1 | -1) => void;
}

/** One element: pressed to select it, and with what concerns it as a layer. */
export function LayerLine({ element, listId, siblings, name, isOpen, onToggle, onGrip, onStep }: Props) {
  const t = useTranslate();
  const builder = useBuilder();
  const { id, locked = false } = element;
  const isRenamed = useStore(renamedLayer, (renamed) => renamed?.id === id);
  // A selection of this element alone, in the form that edits take, so that they can be applied to
  // it without touching what the user has selected.
  const own: Selection = { ids: [id], ...(listId !== undefined && { listId }) };
  // The list has to match as well as the id, because a selection belongs either to the top level
  // or to the row of one list.
  const isSelected = useGraphic(
    (_, { selection }) => selection.listId === listId && selection.ids.includes(id),
  );
  // Hiding is kept in the builder's state beside the document, while `off` is a property of the
  // element. Either one gives the line its hidden look.
  const isHidden = useGraphic((_, { hiddenIds }) => hiddenIds.has(id));
  // Checked for top-level elements only, whose frames are measured against the box of the graphic.
  // Touching the edge is still inside: in a box 400 wide, x 100 with a width of 300 ends at 400
  // and gets no badge, a width of 301 does.
  const isOutside = useGraphic(({ box }) => {
    const { x, y, w, h } = element.frame;
    return listId === undefined && (x < 0 || y < 0 || x + w > box.w || y + h > box.h);
  });

  // A plain press selects this layer alone, Ctrl or Cmd adds it or takes it out, and Shift selects
  // the range up to it. A selection in another list counts as empty here, so ids from two lists
  // never get mixed.
  const select = ({ shiftKey, ctrlKey, metaKey }: MouseEvent) => {
    const { selection } = builder.get();
    const chosen = selection.listId === listId ? selection.ids : [];
    const others = chosen.filter((one) => one !== id);
    const order = siblings.map((one) => one.id);
    // The range starts at the layer selected last. If nothing is selected in this list, or that
    // layer isn't among those shown, the index is -1 and the press is handled as if without Shift.
    const first = order.indexOf(chosen.at(-1) ?? '');
    if (shiftKey && first >= 0) {
      const here = order.indexOf(id);
      const between = order.slice(Math.min(first, here), Math.max(first, here) + 1);
      // The next one with Shift counts from the same layer.
      const from = order[first] ?? id;
      // `from` goes to the end because the next press reads its start from there. In a, b, c, d
      // with b selected, Shift on d gives c, d, b; Shift on a after that gives a, b and not the
      // range from d.
      builder.select([...between.filter((one) => one !== from), from], listId);
    } else if (ctrlKey || metaKey) builder.select(isSelected ? others : [...others, id], listId);
    else builder.select([id], listId);
  };
  const hide = () => {
    const { hiddenIds } = builder.get();
    // A copy, so that the set held by the builder isn't changed in place. `delete` returns false
    // if the id wasn't in it, and only then is it added.
    const next = new Set(hiddenIds);
    if (!next.delete(id)) next.add(id);
    builder.setHidden(next);
  };
  // Spaces around the name are cut, and an entry of nothing but spaces passes undefined instead of
  // an empty text.
  const rename = (typed: string) =>
    builder.change((doc) =>
      changeElements(doc, own, (one) => patched(one, { name: typed.trim() || undefined })),
    );
  /** All that are selected, if it is one of them. The next line has the keyboard then. */
  const remove = (line: HTMLElement) => {
    const { selection } = builder.get();
    // Looked up before the change, while the line is still in the page and `aria-pressed` still
    // tells which lines are about to go. The focus moves only if the builder made the change.
    const next = nextLeft(line);
    if (builder.change((doc) => deleteSelected(doc, isSelected ? selection : own))) next?.focus();
  };
  const onKeyDown = (event: KeyboardEvent<HTMLElement>) => {
    // Alt is left out on purpose: with an arrow key it moves the layer, and it does so only if no
    // other modifier is held.
    const isPlain = !event.ctrlKey && !event.metaKey && !event.shiftKey;
    if (event.key === 'F2') renamedLayer.set({ id });
    else if (event.key === 'Delete' || event.key === 'Backspace') remove(event.currentTarget);
    else if (event.altKey && isPlain && (event.key === 'ArrowUp' || event.key === 'ArrowDown'))
      onStep(event.key === 'ArrowUp' ? 1 : -1);
    else if (keepsArrows() || !moveFocus(event, namesAround(event.currentTarget), 'column')) return;
    // Only keys that were handled get this far. The others have returned above and keep their
    // usual effect, also for handlers further up.
    event.preventDefault();
    event.stopPropagation();
  };
  /** What holds for this layer, whatever is selected. */
  const apply = (edit: Edit) => () => void builder.change((doc) => edit(doc, own));
  // The name of the layer is part of the spoken label because the same tools are repeated in other
  // lines; the tooltip gives the action alone.
  const tool = (key: string, icon: IconName, onClick: () => void, on?: boolean) => (
    <Button
      kind="quiet"
      size="s"
      icon={icon}
      on={on}
      className={on ? 'on' : ''}
      aria-label={`${t(key)}: ${name}`}
      title={t(key)}
      onClick={onClick}
    />
  );
  // Pointer and keyboard focus both mark the layer as pointed at, and leaving by either one clears
  // the mark.
  return (
    <div
      className={`ui-row lay-line ${isSelected ? 'sel' : ''} ${isHidden || element.off ? 'lay-hidden' : ''}`}
      onPointerEnter={() => pointedLayer.set(id)}
      onPointerLeave={() => pointedLayer.set(null)}
    >
      <span className="lay-grip" title={onGrip && t('control.builder.layers.reorder')} onPointerDown={onGrip}>
        {onGrip && <Icon name="grip-vertical" size={14} />}
      </span>
      {isOpen === undefined ? (
        <span className="lay-caret" />
      ) : (
        <button
          type="button"
          className="lay-caret"
          aria-label={t(isOpen ? 'control.builder.rowEdit.collapse' : 'control.builder.rowEdit.expand')}
          aria-expanded={isOpen}
          onClick={onToggle}
        >
          <Icon name={isOpen ? 'chevron-down' : 'chevron-right'} size={14} />
        </button>
      )}
      <Icon name={typeInfo(element.type).icon} size={14} />
      {isRenamed ? (
        <LayerNameField
          label={t('control.builder.layers.name')}
          name={element.name ?? ''}
          onEnd={(typed, isLeft) => {
            // `from` has to be read before the store is cleared, as it is gone afterwards. It gets
            // the focus back only if a key ended the field; after a blur, the focus would be
            // pulled away from where the user just went. An unchanged name makes no change to the
            // document.
            const { from } = renamedLayer.get() ?? {};
            renamedLayer.set(null);
            if (!isLeft) from?.focus({ preventScroll: true });
            if (typed !== null && typed !== (element.name ?? '')) rename(typed);
          }}
        />
      ) : (
        <button
          type="button"
          className="lay-name"
          aria-pressed={isSelected}
          title={t('control.builder.layers.renameHint', { id })}
          onClick={select}
          onDoubleClick={() => renamedLayer.set({ id })}
          onFocus={() => pointedLayer.set(id)}
          onBlur={() => pointedLayer.set(null)}
          onKeyDown={onKeyDown}
        >
          {name}
        </button>
      )}
      {element.off && <span className="ui-badge">{t('control.builder.layers.off')}</span>}
      {isOutside && (
        <span className="ui-badge warn" title={t('control.builder.layers.outOfBounds')}>
          !
        </span>
      )}
      <span className="ui-tools">
        {listId === undefined ? (
          <>
            {tool('control.builder.layers.hide', isHidden ? 'eye-off' : 'eye', hide, isHidden)}
            {tool(
              'control.builder.layers.lock',
              locked ? 'lock' : 'lock-open',
              apply(setLocked(!locked)),
              locked,
            )}
          </>
        ) : (
          <>
            {tool('control.te.duplicate', 'copy', apply(duplicateSelected))}
            {tool('control.builder.menu.delete', 'trash', apply(deleteSelected))}
          </>
        )}
      </span>
    </div>
  );
}

/** Also those in the rows of lists, as they stand. */
const namesAround = (line: HTMLElement) => focusableIn(line.closest(wholeList) ?? line, '.lay-name');
/**
 * Matches only a list that isn't inside another, so `closest` goes past the list of a row up to
 * the outermost one. The arrow keys can therefore walk from a layer into the rows below it and out
 * again.
 */
const wholeList = '.lay-list:not(.lay-list *)';

/** The name after this one, or else before it, that isn't selected. */
function nextLeft(line: HTMLElement): HTMLElement | undefined {
  // Stays within the nearest list, unlike the arrow keys, and starts at the line itself. With b
  // and c selected out of a, b, c, d it gives d; with c and d selected it gives b. If all are
  // selected there is none, and the focus isn't moved.
  const names = [...(line.closest('ul')?.querySelectorAll<HTMLElement>('.lay-name') ?? [])];
  // The selection is read from the attribute that the name button renders, so the two have to stay
  // in step.
  const isLeft = (one: HTMLElement) => one !== line && one.getAttribute('aria-pressed') !== 'true';
  const at = names.indexOf(line);
  return names.slice(at).find(isLeft) ?? names.slice(0, at).findLast(isLeft);
}

interface NameProps {
  label: string;
  name: string;
  /** Null: as it was. `isLeft`: the keyboard is somewhere else already. */
  onEnd: (typed: string | null, isLeft: boolean) => void;
}

/**
 * Keeps the typed text to itself and reports it once, at the end. Until then the document doesn't
 * change.
 */
function LayerNameField({ label, name, onEnd }: NameProps) {
  const [typed, setTyped] = useState(name);
  // Whoever ends it by a key moves the keyboard on at once, and that ends it a second time.
  const isDone = useRef(false);
  const end = (result: string | null, isLeft = false) => {
    if (isDone.current) return;
    // Set before `onEnd` runs, because moving the focus in there sets off the blur at once. A
    // state would come too late, as its new value is seen only in the next render.
    isDone.current = true;
    onEnd(result, isLeft);
  };
  return (
    <input
      ref={focusOn}
      className="lay-field"
      aria-label={label}
      value={typed}
      maxLength={docLimits.elementName}
      spellCheck={false}
      onChange={(event) => setTyped(event.target.value)}
      onBlur={() => end(typed, true)}
      onKeyDown={(event) => {
        // Typing stays in the field: without this, Backspace or an arrow key would also reach the
        // key handlers of the elements around it.
        event.stopPropagation();
        if (event.key === 'Enter') end(typed);
        if (event.key === 'Escape') end(null);
      }}
    />
  );
}
