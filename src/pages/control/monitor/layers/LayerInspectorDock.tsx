/*
 * Fills the column beside the picture while editing, with the inspector for the active overlay or,
 * when none is chosen, a short note.
 */
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import type { MonitorEdit } from '../monitorEdit.ts';
import { LayerInspector } from './LayerInspector.tsx';
import './layers.css';
import '../monitorTexts.ts';

/** The inspector beside the picture. */
export function LayerInspectorDock({ edit }: { edit: MonitorEdit }) {
  const t = useTranslate();
  // Stands after the hook, so the order of hooks holds when editing is switched on or off.
  if (!edit.editing) return null;
  const key = edit.activeKey;
  return (
    <div className="pli-dock">
      {key !== null && <LayerInspector edit={edit} layerKey={key} />}
      {key === null && (
        <div className="pli">
          <h4>{t('control.preview.dock.title')}</h4>
          <p className="pli-note">{t('control.preview.dock.empty')}</p>
        </div>
      )}
    </div>
  );
}
