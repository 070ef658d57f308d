/*
 * Puts together the director's panel: the tiles, the key that starts and ends their arranging, and
 * the driver table below. The arrangement comes from useTileLayout and goes to TileGrid as a
 * whole, while the editing state lives here because both the pencil key and the grid's own button
 * can end it. The space under the tiles is measured, and the table is drawn only if it fits.
 */
import { useRef, useState } from 'react';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { useScrollPlace } from '../../../core/ui/useScrollPlace.ts';
import { useElementSize } from '../../monitor/useElementSize.ts';
import { DriverTable } from '../table/DriverTable.tsx';
import { useSimulatorGap } from '../useSimulatorGap.ts';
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
  const noCameras = useSimulatorGap('camera');
  const noReplay = useSimulatorGap('replay');
  // One message at most: a gap in the cameras goes before one in the replay.
  const gap = noCameras ?? noReplay;
  // State and not a ref: setting it renders again once the element exists, which hands the element
  // to the two hooks that need it.
  const [below, setBelow] = useState<HTMLElement | null>(null);
  useScrollPlace(below, 'director');
  // The wrapper is measured, not the table, and it stays mounted; so the table can come back when
  // the room grows to 200 px again.
  const hasRoom = useElementSize(below).height >= MIN_TABLE_PX;
  // The button that calls this disappears with the editing bar, so the focus moves to the key that
  // stays.
  const finish = () => {
    setEditing(false);
    editKey.current?.focus();
  };
  return (
    <div className="ui-pane dir">
      {gap && <p className="dir-gap">{gap}</p>}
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
