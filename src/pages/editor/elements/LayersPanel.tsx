/*
 * Shows the elements of the graphic as a list that can be searched, folded and reordered.
 * `LayersPanel` runs the search once and hands the result to `LayerList`, which draws a
 * `LayerLine` for each match and uses itself again for what stands inside a list. The document
 * keeps the lowest element first and the panel shows the frontmost first, so positions are turned
 * round between the two. A layer that is being renamed has to be in sight, so lists are opened and
 * the search is cleared for it.
 */
import { Fragment, useEffect, useEffectEvent, useRef, useState } from 'react';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Empty } from '../../core/ui/Empty.tsx';
import { useDragOrder } from '../../core/ui/useDragOrder.ts';
import { useKeptState } from '../../core/ui/useKeptState.ts';
import { moveToIndex } from '../doc/arrange.ts';
import { useBuilder, useGraphic } from '../graphic/builder.ts';
import { pointedLayer } from '../graphic/pointedLayer.ts';
import { renamedLayer } from '../graphic/renamedLayer.ts';
import { openStudioPanel } from '../state/panels.ts';
import { useStore } from '../state/store.ts';
import { useElementName } from '../values/useElementName.ts';
import { LayerLine } from './LayerLine.tsx';
import { type FoundLayers, findLayers, headingOf, partsOf, rowOf } from './layerSearch.ts';
import './elementTexts.ts';
import './layers.css';

interface Props {
  query: string;
  onQuery?: (query: string) => void;
}

/** All elements, the frontmost first, with what stands in the rows of lists. */
export function LayersPanel({ query, onQuery }: Props) {
  const t = useTranslate();
  const elements = useGraphic((draft) => draft.elements);
  const nameOf = useElementName();
  const [said, say] = useState('');
  const found = findLayers(elements, query, nameOf);
  useEffect(
    () => () => {
      // Both stores outlive the panel. Without this, a layer would stay marked as pointed at or
      // being renamed after its line is gone.
      pointedLayer.set(null);
      renamedLayer.set(null);
    },
    [],
  );
  const renamed = useStore(renamedLayer, (layer) => layer?.id);
  // Neither among the top-level matches nor among those inside lists: no line could show the
  // field.
  const isOutOfSight = renamed !== undefined && !found.topIds.has(renamed) && !found.childIds.has(renamed);
  // Goes in two steps. The search is cleared first if there is one; `query` is a dependency of the
  // effect below, so it runs again, and if the layer is still missing then, the renaming is ended.
  const bringInSight = useEffectEvent(() => {
    if (query.trim() && onQuery) onQuery('');
    else renamedLayer.set(null);
  });
  // Its field would come up later, under whoever types something else.
  useEffect(() => {
    if (isOutOfSight) bringInSight();
  }, [isOutOfSight, query]);
  if (elements.length === 0)
    return (
      <Empty
        icon="stack-2"
        fact={t('control.builder.layers.empty')}
        action={
          <Button size="s" onClick={() => void openStudioPanel('elements', 'elements', { focus: true })}>
            {t('control.builder.layers.emptyAction')}
          </Button>
        }
      />
    );
  // The status stands here even while it is empty, because screen readers announce a change of
  // text in a region that is already there.
  return (
    <>
      <p className="ui-unseen" role="status">
        {said}
      </p>
      <p className="lay-count" title={t('control.builder.layers.searchCount')}>
        {found.matched}/{found.total}
      </p>
      {found.topIds.size > 0 ? (
        <LayerList elements={elements} found={found} isSearched={query.trim() !== ''} say={say} />
      ) : (
        <Empty
          icon="search"
          fact={t('control.builder.layers.searchNone')}
          action={
            onQuery && (
              <Button size="s" onClick={() => onQuery('')}>
                {t('control.panelState.clearSearch')}
              </Button>
            )
          }
        />
      )}
    </>
  );
}

interface ListProps {
  elements: readonly GraphicElement[];
  /** In whose row they stand. */
  listId?: string;
  /**
   * The result for the whole tree, passed on unchanged to the inner lists.
   */
  found: FoundLayers;
  /**
   * Turns reordering off, since the lines shown may not be all there are and their positions
   * wouldn't be those in the document.
   */
  isSearched: boolean;
  say: (text: string) => void;
}

function LayerList({ elements, listId, found, isSearched, say }: ListProps) {
  const t = useTranslate();
  const builder = useBuilder();
  const nameOf = useElementName();
  const list = useRef<HTMLUListElement>(null);
  // The ids of the unfolded lists, kept separately for each graphic by its id.
  const [opened, setOpened] = useKeptState<readonly string[]>(`studio.layers.${builder.draft.id}`, []);
  // Whoever works in a row finds its layers here.
  const edited = useGraphic((_, { selection }) => selection.listId);
  // The inner lists run the same effects, but only the outermost one may open anything: the ids to
  // open are those of top-level lists. An id that is there already isn't added twice.
  const open = useEffectEvent((id: string) => {
    if (listId === undefined && !opened.includes(id)) setOpened([...opened, id]);
  });
  useEffect(() => {
    if (edited !== undefined) open(edited);
  }, [edited]);
  // Its field would come up only once somebody opens the list.
  const renamedIn = useStore(
    renamedLayer,
    (layer) => layer && elements.find((one) => partsOf(one).some(({ id }) => id === layer.id))?.id,
  );
  useEffect(() => {
    if (renamedIn) open(renamedIn);
  }, [renamedIn]);
  // Index of the frontmost element, and what turns a position in the panel into one in the
  // document: `last` minus the one gives the other.
  const last = elements.length - 1;
  /** `to`: 0 for the lowest. */
  const move = (id: string, to: number) =>
    builder.change((doc) => moveToIndex(id, to)(doc, { ids: [id], ...(listId !== undefined && { listId }) }));
  const { dragged, start } = useDragOrder(list, (from, to) => {
    const element = elements[last - from];
    if (element) move(element.id, last - to);
  });
  // Top-level elements and those inside lists are found in separate sets, so the level decides
  // which one to ask.
  const isShown = ({ id }: GraphicElement) => (listId === undefined ? found.topIds : found.childIds).has(id);
  const shown = elements.toReversed().filter(isShown);

  /** One place to the front or to the back. */
  const step = (element: GraphicElement, by: 1 | -1) => {
    // A step to the front is a higher index, as the last element is the frontmost.
    const to = elements.indexOf(element) + by;
    if (isSearched || to < 0 || to > last || !move(element.id, to)) return;
    // Said only after the move was made, and counted from the front: of five elements, the one
    // that reaches index 4 is announced as 1 of 5.
    say(t('control.builder.layers.placed', { name: nameOf(element), n: last + 1 - to, total: last + 1 }));
  };
  return (
    <ul ref={list} className="lay-list">
      {shown.map((element, index) => {
        const { id } = element;
        // A list may be open because the user unfolded it or because the search asks for it. The
        // second isn't written to the kept state.
        const isOpen = opened.includes(id) || found.forcedOpen.has(id);
        // No landing mark on the dragged line itself, where dropping would change nothing.
        const lands = dragged && dragged.before === index && dragged.from !== index;
        return (
          <li
            key={id}
            className={`${dragged?.from === index ? 'lay-dragged' : ''} ${lands ? 'lay-lands' : ''}`}
          >
            <LayerLine
              element={element}
              listId={listId}
              siblings={shown}
              name={nameOf(element)}
              isOpen={listId === undefined && rowOf(element).length > 0 ? isOpen : undefined}
              onToggle={() => setOpened(isOpen ? opened.filter((one) => one !== id) : [...opened, id])}
              onGrip={isSearched ? undefined : (event) => start(event, index)}
              onStep={(by) => step(element, by)}
            />
            {isOpen &&
              listId === undefined &&
              [rowOf(element), headingOf(element)].map((parts, at) => {
                // A part without a match would otherwise leave an empty list or a heading with
                // nothing under it.
                if (!parts.some((part) => found.childIds.has(part.id))) return null;
                // Having a `listId` ends the nesting here: an inner list gets no fold button and
                // draws no further lists.
                const inside = <LayerList {...{ found, isSearched, say }} elements={parts} listId={id} />;
                return at === 0 ? (
                  <Fragment key="row">{inside}</Fragment>
                ) : (
                  <section key="heading" aria-label={t('control.builder.layers.classHeading')}>
                    <p className="lay-part">{t('control.builder.layers.classHeading')}</p>
                    {inside}
                  </section>
                );
              })}
          </li>
        );
      })}
    </ul>
  );
}
