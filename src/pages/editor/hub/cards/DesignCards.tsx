import { Fragment, type ReactNode, useRef } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Banner } from '../../../core/ui/Banner.tsx';
import { Button } from '../../../core/ui/Button.tsx';
import { Empty, Loading } from '../../../core/ui/Empty.tsx';
import { useArrowKeys } from '../../../core/ui/useArrowKeys.ts';
import type { HubDesign } from '../designs/designList.ts';
import type { HubDesigns } from '../designs/useHubDesigns.ts';
import { useStarredDesigns } from '../designs/useStarredDesigns.ts';
import { openDesign } from '../openDesign.ts';
import { DesignCard } from './DesignCard.tsx';
import { PageNote } from './NoteView.tsx';
import { useDesignCardActions } from './useDesignCardActions.ts';

/** What stands among the designs and isn't one: it draws its own `li`. */
export interface OtherCard {
  readonly kind: 'other';
  readonly key: string;
  readonly card: ReactNode;
}

interface Props {
  loaded: HubDesigns;
  /** Those of them that are shown here. */
  designs: readonly (HubDesign | OtherCard)[];
  label?: string;
  /** In place of the cards when there are none. What was just deleted can still be taken back then. */
  empty?: ReactNode;
}

/** Designs of the operator's own with all that their cards can do, and above them what there is to say about it. */
export function DesignCards({ loaded, designs, label, empty }: Props) {
  const t = useTranslate();
  const actions = useDesignCardActions(loaded.designs);
  const stars = useStarredDesigns();
  const list = useRef<HTMLUListElement>(null);
  const keys = useArrowKeys(list, 'grid');
  const isUnknown = loaded.designs.length === 0;
  const retry = (
    <Button icon="refresh" kind={isUnknown ? 'primary' : 'key'} onClick={() => void loaded.retry()}>
      {t('control.studio.save.retry')}
    </Button>
  );
  if (loaded.isAway && isUnknown) {
    return (
      <Empty isError fact={t('control.studio.home.unreachable')} action={retry}>
        {t('control.studio.home.unreachableHint')}
      </Empty>
    );
  }
  if (!loaded.ready && !loaded.isAway) return <Loading />;
  return (
    <>
      {loaded.isAway && (
        <Banner level="warn" className="hub-note" fact={t('control.studio.home.away')} actions={retry}>
          {t('control.studio.home.unreachableHint')}
        </Banner>
      )}
      <PageNote note={actions.note} />
      {designs.length === 0 && empty}
      {designs.length > 0 && (
        <ul ref={list} className="hub-cards" aria-label={label} {...keys}>
          {designs.map((design) =>
            design.kind === 'other' ? (
              <Fragment key={design.key}>{design.card}</Fragment>
            ) : (
              <DesignCard
                key={design.key}
                design={design}
                onOpen={openDesign}
                starred={stars.isStarred(design.key)}
                onToggleStar={({ key }) => stars.toggle(key)}
                actions={actions}
              />
            ),
          )}
        </ul>
      )}
    </>
  );
}
