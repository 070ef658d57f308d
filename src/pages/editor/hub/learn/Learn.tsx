/*
 * Draws the learning page: the list of missions with the tour, then a card that opens the sheet of
 * keyboard shortcuts. One boolean decides whether that sheet is mounted, and its code comes
 * through a dynamic import, apart from this page's own.
 */
import { useState } from 'react';
import { lazyPage } from '../../../core/page/lazyPage.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Icon } from '../../../core/ui/Icon.tsx';
import { startMission } from '../../guides/missions/startMission.ts';
import { startHubTour } from '../../guides/tour/hubTour.ts';
import { PageHeading } from '../PageHeading.tsx';
import { LearnList } from './LearnList.tsx';

/**
 * Declared outside the component, so lazyPage is given the same function on each render rather
 * than a new one.
 */
const loadShortcuts = () => import('../../toolbar/ShortcutSheet.tsx').then((m) => m.GraphicShortcuts);

/** How to use the editors. */
export function Learn() {
  const t = useTranslate();
  // The sheet is mounted only while this is true, so closing it also drops any state it held
  // within itself.
  const [isSheetOpen, openSheet] = useState(false);
  const Shortcuts = lazyPage(loadShortcuts);
  return (
    <>
      <PageHeading title={t('control.studio.nav.learn')} hint={t('control.studio.learn.sub')} />
      <div className="hub-body">
        <LearnList onStart={(id) => void startMission(id)} onTour={() => void startHubTour()} />
        <section>
          <h2 className="ln-more">{t('control.studio.learn.more')}</h2>
          <div className="ln-cards">
            <button type="button" className="ln-card" onClick={() => openSheet(true)}>
              <b>{t('control.studio.learn.shortcuts')}</b>
              <small>{t('control.studio.learn.shortcuts.sub')}</small>
              <Icon name="keyboard" />
            </button>
          </div>
        </section>
      </div>
      {isSheetOpen && <Shortcuts onClose={() => openSheet(false)} />}
    </>
  );
}
