/*
 * Lists the ready-made blocks in collapsible categories and adds one to the graphic on a press or
 * a drop. The caller's filter and the search text narrow the blocks first; what remains is split
 * by category. The search text comes from `query` or, without it, from the palette's own field,
 * and while there is any, the categories shown are open.
 */
import { useState } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Empty } from '../../core/ui/Empty.tsx';
import { SearchField } from '../../core/ui/SearchField.tsx';
import { useGraphic } from '../graphic/builder.ts';
import { AddKey } from './AddKey.tsx';
import { type Block, type BlockCategory, blockCategories, blocks, isBlockMeant } from './blocks.ts';
import { Group } from './Group.tsx';
import { useAddBlock } from './useAddBlock.ts';
import './elementTexts.ts';

interface Props {
  filter?: (block: Block) => boolean;
  /** What is searched for elsewhere; without it the palette has a search of its own. */
  query?: string;
  /** Whether it says that nothing was found. */
  showEmpty?: boolean;
}

/** The ready-made elements, by their kind. */
export function BlocksPalette({ filter = () => true, query, showEmpty = true }: Props) {
  const t = useTranslate();
  const add = useAddBlock();
  const [own, setOwn] = useState('');
  // Holds the closed categories rather than the open ones, so everything but the icons starts
  // open.
  const [closed, setClosed] = useState<ReadonlySet<BlockCategory>>(new Set(['icons']));
  // An empty `query` still counts as given: `??` falls back on undefined or null, so the palette's
  // own text is not used then.
  const wanted = query ?? own;
  const found = blocks.filter((block) => filter(block) && isBlockMeant(block, wanted, t));
  // Ids of found blocks whose cap the current draft has reached. Their keys stay visible but
  // disabled, with the reason as hint; a block without `capReached` has no such limit here.
  const full = useGraphic((draft) =>
    found.filter(({ capReached }) => capReached?.(draft)).map(({ id }) => id),
  );
  // Spaces alone are no search, so they leave the categories as the user set them.
  const isSearched = wanted.trim() !== '';
  const toggle = (category: BlockCategory) => {
    // Works on a copy, since React would not see a change within the same set. `delete` returns
    // false for a category that was open, which is then added as closed.
    const next = new Set(closed);
    if (!next.delete(category)) next.add(category);
    setClosed(next);
  };
  return (
    <>
      {query === undefined && (
        <SearchField label={t('control.builder.searchPh')} value={own} onChange={setOwn} wide picks />
      )}
      {blockCategories.map((category) => {
        const group = found.filter((block) => block.category === category);
        if (group.length === 0) return null;
        return (
          <Group
            key={category}
            title={t(`control.builder.cat.${category}`)}
            count={group.length}
            open={isSearched || !closed.has(category)}
            onToggle={() => toggle(category)}
          >
            <div className="el-keys">
              {group.map((block) => {
                const isFull = full.includes(block.id);
                // A press passes no point, so `add` gets undefined; a drop passes the point
                // wrapped in an object.
                return (
                  <AddKey
                    key={block.id}
                    id={block.id}
                    icon={block.icon}
                    drawing={block.drawing}
                    label={t(block.labelKey)}
                    hint={isFull ? t('control.studio.media.capReached') : undefined}
                    disabled={isFull}
                    onAdd={(at) => add(block, at && { at })}
                  />
                );
              })}
            </div>
          </Group>
        );
      })}
      {found.length === 0 && showEmpty && (
        <Empty
          icon="search"
          fact={t('control.builder.noBlocks')}
          action={
            query === undefined && (
              <Button size="s" onClick={() => setOwn('')}>
                {t('control.panelState.clearSearch')}
              </Button>
            )
          }
        />
      )}
    </>
  );
}
