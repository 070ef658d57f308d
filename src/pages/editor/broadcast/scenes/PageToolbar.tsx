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
export function PageToolbar({ scene }: { scene: string }) {
  const t = useTranslate();
  const bar = useRef<HTMLDivElement>(null);
  useRoomForWords(bar);
  const name = overlayDisplayName(scene, undefined, t) ?? scene;
  const surface = useSceneSurface(scene);
  const isOwn = useSceneEdit(scene) === 'own';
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
        <ToolKey key={scene} label={t('control.studio.part.group.colours')} icon="palette">
          {() => <SceneColours scene={scene} surface={surface} root={picture} />}
        </ToolKey>
      )}
      <LayoutKey scene={scene} />
      <EditDesignKey scene={scene} isTool />
      <TowerColumnsKey scene={scene} />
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

export function LayoutKey({ scene }: { scene: string }) {
  const t = useTranslate();
  const base = useLook((look) => look.base);
  if (variantsOf(scene, base).length === 0) return null;
  return (
    <ToolKey key={scene} label={t('control.studio.part.layout')} icon="layout-2">
      {(close) => <LayoutChoices scene={scene} onChosen={close} />}
    </ToolKey>
  );
}

const loadColumns = () =>
  import('../../../forms/scene/LeaderboardColumnsEditor.tsx').then((m) => m.LeaderboardColumnsEditor);
/** The drawings of the tower whose columns can be chosen. */
const withColumns: ReadonlySet<string | undefined> = new Set(['leaderboard', 'leaderboard.roadImsa']);

/** The columns of the timing tower. They wait, and go on air with the look. */
export function TowerColumnsKey({ scene }: { scene: string }) {
  const t = useTranslate();
  const surface = useSceneSurface(scene);
  if (!withColumns.has(surface?.id)) return null;
  const Columns = lazyPage(loadColumns);
  return (
    <ToolKey label={t('control.studio.page.columns')} icon="table-column">
      {() => (
        <Staged scene={scene}>
          <p className="ui-section-hint">{t('control.studio.page.columnsStaged')}</p>
          <Columns />
        </Staged>
      )}
    </ToolKey>
  );
}
