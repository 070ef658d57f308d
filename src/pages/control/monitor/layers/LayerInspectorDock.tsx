import { useTranslate } from '../../../core/texts/useTranslate.ts';
import type { MonitorEdit } from '../monitorEdit.ts';
import { type InspectorPart, LayerInspector } from './LayerInspector.tsx';
import './layers.css';
import '../monitorTexts.ts';

interface Props {
  edit: MonitorEdit;
  part?: InspectorPart;
}

/** The inspector beside the picture, or as a strip under it. */
export function LayerInspectorDock({ edit, part = 'all' }: Props) {
  const t = useTranslate();
  if (!edit.editing) return null;
  const key = edit.activeKey;
  return (
    <div className={`pli-dock pli-dock--${part}`}>
      {key !== null && <LayerInspector edit={edit} layerKey={key} part={part} />}
      {key === null && part !== 'strip' && (
        <div className="pli">
          <h4>{t('control.preview.dock.title')}</h4>
          <p className="pli-note">{t('control.preview.dock.empty')}</p>
        </div>
      )}
    </div>
  );
}
