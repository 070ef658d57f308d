/*
 * Narrows the operator's designs to those whose key is starred and draws them as cards, in the
 * order in which useHubDesigns lists them. Without any, the page explains the star and leads to
 * the projects.
 */
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Empty } from '../../../core/ui/Empty.tsx';
import { goTo } from '../../state/intent.ts';
import { DesignCards } from '../cards/DesignCards.tsx';
import { useHubDesigns } from '../designs/useHubDesigns.ts';
import { useStarredDesigns } from '../designs/useStarredDesigns.ts';
import { PageHeading } from '../PageHeading.tsx';

/** The designs that the operator has marked with a star. */
export function Starred() {
  const t = useTranslate();
  // DesignCards gets this whole answer beside the narrowed list. A star whose design is no longer
  // among the loaded ones adds no card, since the list starts from the designs and not from the
  // stars.
  const loaded = useHubDesigns();
  const { isStarred } = useStarredDesigns();
  return (
    <>
      <PageHeading title={t('control.studio.nav.starred')} hint={t('control.studio.starred.sub')} />
      <div className="hub-body">
        <section>
          <DesignCards
            loaded={loaded}
            designs={loaded.designs.filter(({ key }) => isStarred(key))}
            empty={
              <Empty
                icon="star"
                fact={t('control.studio.starred.empty')}
                action={
                  <Button onClick={() => void goTo({ page: 'projects' })}>
                    {t('control.studio.starred.browse')}
                  </Button>
                }
              >
                {t('control.studio.starred.emptyHint')}
              </Empty>
            }
          />
        </section>
      </div>
    </>
  );
}
