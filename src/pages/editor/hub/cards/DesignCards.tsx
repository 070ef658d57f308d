import { type ReactNode, useRef } from 'react';
import { useArrowKeys } from '../../../core/ui/useArrowKeys.ts';
import type { HubDesign } from '../designs/designList.ts';
import { useStarredDesigns } from '../designs/useStarredDesigns.ts';
import { openDesign } from '../openDesign.ts';
import { DesignCard } from './DesignCard.tsx';
import { PageNote } from './NoteView.tsx';
import { useDesignCardActions } from './useDesignCardActions.ts';

interface Props {
  designs: readonly HubDesign[];
  /** Also those that aren't shown here: a copy gets a name that none of them has. */
  all: readonly HubDesign[];
  label?: string;
  /** In place of the cards when there are none. What was just deleted can still be taken back then. */
  empty?: ReactNode;
}

/** The operator's own designs with all that their cards can do, and above them what there is to say about it. */
export function DesignCards({ designs, all, label, empty }: Props) {
  const actions = useDesignCardActions(all);
  const stars = useStarredDesigns();
  const list = useRef<HTMLUListElement>(null);
  const keys = useArrowKeys(list, 'grid');
  return (
    <>
      <PageNote note={actions.note} />
      {designs.length === 0 && empty}
      {designs.length > 0 && (
        <ul ref={list} className="hub-cards" aria-label={label} {...keys}>
          {designs.map((design) => (
            <DesignCard
              key={design.key}
              design={design}
              onOpen={openDesign}
              starred={stars.isStarred(design.key)}
              onToggleStar={({ key }) => stars.toggle(key)}
              actions={actions}
            />
          ))}
        </ul>
      )}
    </>
  );
}
