import { useStore } from '../../state/store.ts';
import { ThemeColourNames } from '../../style/ThemeColourNames.tsx';
import { WholeLook } from '../overview/WholeLook.tsx';
import { lookView, pickedPart } from './lookView.ts';
import { PartPane } from './PartPane.tsx';
import { ScenePane } from './ScenePane.tsx';
import './sceneTexts.ts';

/** "All settings" of a look: of the part that was pressed, or else of the page that is open, or of all. */
export function SceneSettings() {
  const pick = useStore(pickedPart, (part) => part);
  const page = useStore(lookView, (view) => view.page);
  if (pick) return <PartPane pick={pick} onWhole={() => pickedPart.set(null)} />;
  if (page) {
    return (
      <ThemeColourNames>
        <ScenePane key={page} overlayKey={page} />
      </ThemeColourNames>
    );
  }
  return <WholeLook />;
}
