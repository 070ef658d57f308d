import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { useStore } from '../../state/store.ts';
import { lookView, pickedPart } from './lookView.ts';
import { PartPane } from './PartPane.tsx';
import { ScenePane } from './ScenePane.tsx';
import './sceneTexts.ts';

/** "All settings" of a look: of the part that was pressed, or else of the page that is open. */
export function SceneSettings() {
  const t = useTranslate();
  const pick = useStore(pickedPart, (part) => part);
  const page = useStore(lookView, (view) => view.page);
  if (pick) return <PartPane pick={pick} onWhole={() => pickedPart.set(null)} />;
  if (page) return <ScenePane key={page} scene={page} />;
  return <p className="ui-section-hint">{t('control.studio.look.choosePage')}</p>;
}
