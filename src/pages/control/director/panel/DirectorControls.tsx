import equal from 'fast-deep-equal';
import { useRef, useState } from 'react';
import { simLabels } from '#common/domain/simulators.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { useScrollPlace } from '../../../core/ui/useScrollPlace.ts';
import { useElementSize } from '../../monitor/useElementSize.ts';
import { DriverTable } from '../table/DriverTable.tsx';
import { TileGrid } from './TileGrid.tsx';
import { useTileLayout } from './useTileLayout.ts';
import '../directorTexts.ts';
import './panel.css';

/** In less room than this, the field is better followed in a panel of its own. */
const MIN_TABLE_PX = 200;

/** Cameras and replay by hand; below them the field, where there is room. */
export function DirectorControls() {
  const t = useTranslate();
  const [isEditing, setEditing] = useState(false);
  const editKey = useRef<HTMLButtonElement>(null);
  const arrangement = useTileLayout();
  const gap = useGapOfSimulator();
  const [below, setBelow] = useState<HTMLElement | null>(null);
  useScrollPlace(below, 'director');
  const hasRoom = useElementSize(below).height >= MIN_TABLE_PX;
  const finish = () => {
    setEditing(false);
    editKey.current?.focus();
  };
  return (
    <div className="ui-pane dir">
      {gap && <p className="dir-gap">{t(gap.key, { sim: gap.sim })}</p>}
      <div className="dir-top">
        <TileGrid {...arrangement} isEditing={isEditing} onDone={finish} />
        <Button
          ref={editKey}
          kind="quiet"
          size="s"
          icon={isEditing ? 'check' : 'pencil'}
          on={isEditing || undefined}
          className="dir-edit"
          title={t(isEditing ? 'control.director.editDone.title' : 'control.director.edit.title')}
          aria-label={t(isEditing ? 'control.director.editDone.aria' : 'control.director.edit.aria')}
          onClick={() => setEditing(!isEditing)}
        />
      </div>
      <div ref={setBelow} className="dir-table">
        {hasRoom && <DriverTable label={t('control.dock.panel.director')} />}
      </div>
    </div>
  );
}

/** What this simulator keeps from other programs; null when it can do all. */
function useGapOfSimulator(): { key: string; sim: string } | null {
  const sim = useTopic(
    'session',
    (session) => ({
      name: session.sim ? simLabels[session.sim] : '',
      cameras: session.capabilities?.cameraControl !== false,
      replay: session.capabilities?.replay !== false,
    }),
    equal,
  );
  if (!sim || (sim.cameras && sim.replay)) return null;
  const key = sim.cameras ? 'control.sim.unavailable.replay' : 'control.sim.unavailable.camera';
  return { key, sim: sim.name };
}
