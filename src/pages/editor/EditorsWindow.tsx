import { useEffect } from 'react';
import type { SectionPageProps } from '../control/sectionPages.ts';
import { lazyPage } from '../core/page/lazyPage.ts';
import { useTranslate } from '../core/texts/useTranslate.ts';
import { Button } from '../core/ui/Button.tsx';
import { Empty, Loading } from '../core/ui/Empty.tsx';
import { refreshStudioAccess } from './api/studioAccess.ts';
import { SaveNotices } from './graphic/SaveNotices.tsx';
import { Hub } from './hub/Hub.tsx';
import { followCustomise } from './hub/openCustomise.ts';
import { openDesignOf } from './hub/openDesignOf.ts';
import { followOpenGraphic, openGraphic } from './hub/openGraphic.ts';
import { type EditorIntent, goTo, place } from './state/intent.ts';
import { useStore } from './state/store.ts';
import './editorTexts.ts';
import './editors.css';

/** The graphics and looks of the operator's own: a page of the home, or what was opened there. */
export function EditorsWindow({ sectionFocus }: SectionPageProps) {
  useEffect(() => void refreshStudioAccess(), []);
  useEffect(followCustomise, []);
  useEffect(() => {
    if (sectionFocus) void openDesignOf(sectionFocus);
  }, [sectionFocus]);
  const now = useStore(place, (where) => where);
  return (
    <div className="ed">
      <SaveNotices />
      {'editor' in now && now.editor.kind === 'graphic' ? (
        <OpenGraphic key={now.visit} back={now.editor.back} />
      ) : 'editor' in now ? (
        <OpenLook key={now.visit} scene={now.editor.kind === 'broadcast' ? now.editor.scene : undefined} />
      ) : (
        <Hub
          page={'page' in now ? now.page : 'home'}
          query={('page' in now && now.query) || ''}
          visit={now.visit}
        />
      )}
    </div>
  );
}

const loadLookStudio = () => import('./studio/look/LookStudio.tsx').then((m) => m.LookStudio);

function OpenLook({ scene }: { scene?: string }) {
  const Studio = lazyPage(loadLookStudio, Loading);
  return <Studio scene={scene} />;
}

const loadStudio = () => import('./studio/GraphicStudio.tsx').then((m) => m.GraphicStudio);

function OpenGraphic({ back }: { back?: EditorIntent }) {
  const t = useTranslate();
  useEffect(followOpenGraphic, []);
  const open = useStore(openGraphic, (graphic) => graphic);
  if (open === 'opening') return <Loading />;
  if (open !== 'gone') {
    const Studio = lazyPage(loadStudio, Loading);
    return <Studio builder={open} back={back} />;
  }
  return (
    <Empty
      isError
      fact={t('control.studio.open.gone')}
      action={<Button onClick={() => void goTo({ page: 'home' })}>{t('control.studio.nav.home')}</Button>}
    >
      {t('control.studio.open.goneHint')}
    </Empty>
  );
}
