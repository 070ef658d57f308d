/*
 * Draws the tools for a whole page and leaves out those that its graphic has no use for. Which
 * keys appear follows from the surface of the overlay, the kind of edit it allows and the variants
 * under the look's base. Tools that open something hand their content to ToolKey as a function,
 * and the one for layouts uses the close function it receives to shut itself after a choice. The
 * columns of the tower come from a module that is imported on demand.
 */
import { useRef } from 'react';
import { lazyPage } from '../../../core/page/lazyPage.ts';
import { overlayDisplayName } from '../../../core/texts/overlayName.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { useArrowKeys } from '../../../core/ui/useArrowKeys.ts';
import { useLook } from '../../look/lookEditor.ts';
import { openStudioPanel } from '../../state/panels.ts';
import { useStore } from '../../state/store.ts';
import { EditDesignKey, useSceneEdit } from './EditDesignKey.tsx';
import { LayoutChoices } from './LayoutChoices.tsx';
import { pagePicture } from './lookView.ts';
import { Staged } from './RaceDaySettings.tsx';
import { hasSceneColours, SceneColours } from './SceneColours.tsx';
import { ToolKey } from './ToolKey.tsx';
import { useRoomForWords } from './useRoomForWords.ts';
import { useSceneSurface } from './useSceneSurface.ts';
import { variantsOf } from './variants.ts';
import './sceneTexts.ts';
import './scenes.css';

/** Above the page while no part of it is picked: what is set most about the whole graphic. */
export function PageToolbar({ overlayKey }: { overlayKey: string }) {
  const t = useTranslate();
  const bar = useRef<HTMLDivElement>(null);
  // The same ref goes to useArrowKeys below, so both work on the one toolbar element.
  useRoomForWords(bar);
  const name = overlayDisplayName(overlayKey, undefined, t) ?? overlayKey;
  const surface = useSceneSurface(overlayKey);
  // While the overlay leads into a graphic of the operator's own, the key for colours stays away,
  // even if the built-in surface has colours to set.
  const isOwn = useSceneEdit(overlayKey) === 'own';
  const picture = useStore(pagePicture, (root) => root);
  return (
    <div
      ref={bar}
      role="toolbar"
      aria-label={t('control.studio.page.aria', { name })}
      className="sc-tools"
      {...useArrowKeys(bar, 'row')}
    >
      <b>{name}</b>
      {surface && !isOwn && hasSceneColours(surface) && (
        <ToolKey key={overlayKey} label={t('control.studio.part.group.colours')} icon="palette">
          {() => <SceneColours overlayKey={overlayKey} surface={surface} root={picture} />}
        </ToolKey>
      )}
      <LayoutKey overlayKey={overlayKey} />
      <EditDesignKey overlayKey={overlayKey} isTool />
      <TowerColumnsKey overlayKey={overlayKey} />
      <Button
        kind="quiet"
        icon="adjustments-horizontal"
        title={t('control.studio.page.settings', { name })}
        onClick={() => openStudioPanel('allSettings', undefined, { focus: true })}
      >
        <span className="sc-word">{t('control.studio.part.settings')}</span>
      </Button>
    </div>
  );
}

/**
 * Draws nothing where the overlay has no variants. LayoutChoices asks variantsOf with the same
 * overlay and base, so the opened list isn't empty. The React key on ToolKey makes a new one for
 * another overlay, so state from the last page, such as being open, isn't carried over.
 */
export function LayoutKey({ overlayKey }: { overlayKey: string }) {
  const t = useTranslate();
  const base = useLook((look) => look.base);
  if (variantsOf(overlayKey, base).length === 0) return null;
  return (
    <ToolKey key={overlayKey} label={t('control.studio.part.layout')} icon="layout-2">
      {(close) => <LayoutChoices overlayKey={overlayKey} onChosen={close} />}
    </ToolKey>
  );
}

/**
 * Stands outside the component because lazyPage is called on each draw: it then gets the same
 * function every time. The module is fetched when this runs, and the named export is picked out of
 * it.
 */
const loadColumns = () =>
  import('../../../forms/scene/LeaderboardColumnsEditor.tsx').then((m) => m.LeaderboardColumnsEditor);
/** The drawings of the tower whose columns can be chosen. */
const withColumns: ReadonlySet<string | undefined> = new Set(['leaderboard', 'leaderboard.roadImsa']);

/** The columns of the timing tower. They wait, and go on air with the look. */
export function TowerColumnsKey({ overlayKey }: { overlayKey: string }) {
  const t = useTranslate();
  const surface = useSceneSurface(overlayKey);
  // Tests the id of the surface and not the overlay's key, since one overlay can be drawn in
  // several ways. Without a surface the id is undefined, which the set doesn't hold, so no key is
  // drawn; the set's type admits undefined just for this test.
  if (!withColumns.has(surface?.id)) return null;
  const Columns = lazyPage(loadColumns);
  return (
    <ToolKey label={t('control.studio.page.columns')} icon="table-column">
      {() => (
        <Staged overlayKey={overlayKey}>
          <p className="ui-section-hint">{t('control.studio.page.columnsStaged')}</p>
          <Columns />
        </Staged>
      )}
    </ToolKey>
  );
}
