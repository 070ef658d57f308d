/*
 * Puts together what can be added: starters, blocks, live text blocks, and links to the uploads
 * and layers panels. One query from outside narrows the starters and both block palettes. Since it
 * is a string even when empty, neither palette draws a search field of its own.
 */
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Icon } from '../../core/ui/Icon.tsx';
import { PanelSection } from '../../core/ui/PanelSection.tsx';
import { overLimitKinds } from '../doc/capacity.ts';
import { useGraphic } from '../graphic/builder.ts';
import { openStudioPanel } from '../state/panels.ts';
import { BlocksPalette } from './BlocksPalette.tsx';
import { type Block, blocks, isBlockMeant } from './blocks.ts';
import { CapacityMeters, capacityStatus } from './CapacityMeters.tsx';
import { foundStarters, Starters } from './Starters.tsx';
import { starterGroups } from './starters.ts';
import './elementTexts.ts';

/**
 * Divides the blocks between the two palettes, so that none appears in both.
 */
const isText = ({ category }: Block) => category === 'text';

/** Everything that a press adds to the graphic. */
export function ElementsPalette({ query }: { query: string }) {
  const t = useTranslate();
  const draft = useGraphic((doc) => doc);
  // The meters take up space here only when a limit is near or reached, or some kind is over its
  // limit.
  const isTight = capacityStatus(draft) !== 'ok' || overLimitKinds(draft).length > 0;
  // Text blocks appear during a search alone. Their palette is mounted when at least one matches,
  // so it does not reach its empty notice.
  const findsText =
    query.trim() !== '' && blocks.some((block) => isText(block) && isBlockMeant(block, query, t));
  // Together with `findsText` this keeps the main palette from reporting that nothing was found
  // while another section has matches.
  const findsStarter = starterGroups.some((group) => foundStarters(group, query, t).length > 0);
  return (
    <>
      {isTight && <CapacityMeters draft={draft} />}
      {starterGroups.map((group, index) => (
        <Starters key={index} group={group} query={query} />
      ))}
      <BlocksPalette
        filter={(block) => !isText(block)}
        query={query}
        showEmpty={!findsText && !findsStarter}
      />
      {findsText && (
        <PanelSection title={t('control.studio.text.live')}>
          <BlocksPalette filter={isText} query={query} />
        </PanelSection>
      )}
      <button
        type="button"
        className="el-link"
        onClick={() => void openStudioPanel('uploads', undefined, { focus: true })}
      >
        <Icon name="photo-up" />
        <span>{t('control.studio.frame.elements.uploads')}</span>
      </button>
      <button
        type="button"
        className="el-link"
        onClick={() => void openStudioPanel('position', 'layers', { focus: true })}
      >
        <Icon name="stack-2" />
        <span>{t('control.studio.frame.elements.layers')}</span>
      </button>
    </>
  );
}
