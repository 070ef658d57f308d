/*
 * Shows the hub, the graphic studio or the look studio, as the place store says. With the new
 * studio on, an open editor takes the hub's place; with it off, everything sits in the classic
 * frame and graphics open in the classic builder. The studios and the classic parts are loaded on
 * demand. A graphic goes through a store of its own, which OpenGraphic watches until it holds the
 * one for the current visit.
 */
import { useCallback, useEffect, useState } from 'react';
import type { SectionPageProps } from '../control/sectionPages.ts';
import { lazyPage } from '../core/page/lazyPage.ts';
import { useTranslate } from '../core/texts/useTranslate.ts';
import { Button } from '../core/ui/Button.tsx';
import { Empty, Loading } from '../core/ui/Empty.tsx';
import { keepFocus } from '../core/ui/keepFocus.ts';
import { useNewStudioFlag } from '../core/windows/newStudio.ts';
import { refreshStudioAccess } from './api/studioAccess.ts';
import { SaveNotices } from './graphic/SaveNotices.tsx';
import { Hub } from './hub/Hub.tsx';
import { resumePlace } from './hub/keptPlace.ts';
import { followCustomise } from './hub/openCustomise.ts';
import { openDesignOf } from './hub/openDesignOf.ts';
import { followOpenGraphic, isOpenedFor, openGraphic } from './hub/openGraphic.ts';
import { GraphicLook } from './look/GraphicLook.tsx';
import { InEditedLeague } from './look/InEditedLeague.tsx';
import { type EditorIntent, goTo, place } from './state/intent.ts';
import { useStore } from './state/store.ts';
import { prepareBars } from './studio/bar.ts';
import { NoticeLine } from './studio/NoticeLine.tsx';
import { Opening } from './studio/Opening.tsx';
import { useInFront } from './useInFront.ts';
import './editorTexts.ts';
import './editors.css';

/** The graphics and looks of the operator's own: a page of the home, or what was opened there. */
export function EditorsWindow({ sectionFocus }: SectionPageProps) {
  // Used for its timing: an initializer runs during the first render, before place is read below.
  // An effect would come only after that render.
  useState(resumePlace);
  useEffect(() => void refreshStudioAccess(), []);
  useEffect(followCustomise, []);
  useEffect(() => {
    if (sectionFocus) void openDesignOf(sectionFocus);
  }, [sectionFocus]);
  const { setRoot, isInFront } = useInFront();
  // React calls the returned function when the element goes, instead of calling the ref with null.
  // The callback has to keep its identity, or React would detach and attach the root again on
  // every render.
  const root = useCallback(
    (element: HTMLElement | null) => {
      setRoot(element);
      const end = element && keepFocus(element);
      return () => {
        end?.();
        setRoot(null);
      };
    },
    [setRoot],
  );
  const now = useStore(place, (where) => where);
  const [hasHome] = useNewStudioFlag();
  // The loaders are constants of the module, so each render passes the same one. A component type
  // that changed between renders would make React mount the page anew.
  const Classic = !hasHome && lazyPage(loadClassicFrame, Loading);
  const editor = 'editor' in now ? now.editor : null;
  // Without an editor this is a look without a key, which only the classic frame shows; in the new
  // studio the hub comes instead. The visit as key gives each visit fresh component state.
  const open =
    editor?.kind === 'graphic' ? (
      <OpenGraphic key={now.visit} visit={now.visit} back={editor.back} isClassic={!hasHome} />
    ) : (
      <OpenLook key={now.visit} overlayKey={editor?.overlayKey} />
    );
  return (
    <div ref={root} className="ed">
      {isInFront && (
        <InEditedLeague>
          <SaveNotices />
          <NoticeLine />
          {Classic ? (
            <Classic>{open}</Classic>
          ) : editor ? (
            open
          ) : (
            <Hub
              page={'page' in now ? now.page : 'home'}
              query={('page' in now && now.query) || ''}
              visit={now.visit}
            />
          )}
        </InEditedLeague>
      )}
    </div>
  );
}

const loadClassicFrame = () => import('./classic/ClassicFrame.tsx').then((m) => m.ClassicFrame);

/**
 * The code and the bars load side by side, and the studio appears only when both are there; if
 * either fails, the whole load fails.
 */
async function loadLookStudio() {
  const [{ LookStudio }] = await Promise.all([
    import('./studio/look/LookStudio.tsx'),
    prepareBars('broadcast'),
  ]);
  return LookStudio;
}

function OpenLook({ overlayKey }: { overlayKey: string | undefined }) {
  const Studio = lazyPage(loadLookStudio, Opening);
  return <Studio overlayKey={overlayKey} />;
}

async function loadStudio() {
  const [{ GraphicStudio }] = await Promise.all([
    import('./studio/GraphicStudio.tsx'),
    prepareBars('graphic'),
  ]);
  return GraphicStudio;
}
const loadBuilder = () => import('./classic/ClassicBuilder.tsx').then((m) => m.ClassicBuilder);

interface OpenGraphicProps {
  visit: number;
  back: EditorIntent | undefined;
  isClassic: boolean;
}

function OpenGraphic({ visit, back, isClassic }: OpenGraphicProps) {
  const t = useTranslate();
  useEffect(followOpenGraphic, []);
  const open = useStore(openGraphic, (graphic) => graphic);
  // What the store holds counts only once it belongs to this visit. Until then even a graphic or
  // 'gone' is shown as still opening.
  if (open === 'opening' || !isOpenedFor(visit)) return isClassic ? <Loading /> : <Opening />;
  if (open !== 'gone') {
    const Studio = isClassic ? lazyPage(loadBuilder, Loading) : lazyPage(loadStudio, Opening);
    // A graphic counts as a part when the way back leads to a broadcast; without a way back it
    // does not.
    return (
      <GraphicLook id={open.draft.id} isPart={back?.kind === 'broadcast'}>
        <Studio builder={open} back={back} />
      </GraphicLook>
    );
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
