/*
 * Builds a searchable panel with a row for each overlay that passes the filters. The keys come
 * from `sceneKeys` and get their names in the current language, while the rows of `useSceneRows`
 * only supply which of them count as changed. Search text and checkbox live here and narrow the
 * list on every render. `SceneRow` gets just a key and a label and does the linking and editing
 * itself.
 */
import { useEffect, useState } from 'react';
import { sceneKeys } from '#common/domain/overlays/lookup.ts';
import { matchesSearch } from '#common/lib/searchText.ts';
import { overlayDisplayName } from '../../../core/texts/overlayName.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Check } from '../../../core/ui/Check.tsx';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { SearchField } from '../../../core/ui/SearchField.tsx';
import { reloadDesigns } from '../../graphic/designs.ts';
import { isChanged } from '../overview/sceneRows.ts';
import { useSceneRows } from '../overview/useSceneRows.ts';
import { SceneRow } from './SceneRow.tsx';

/** Which graphic stands for each overlay: the built-in one, or one of the operator's. */
export function SceneList() {
  const t = useTranslate();
  const [search, setSearch] = useState('');
  const [isChangedOnly, setChangedOnly] = useState(false);
  const rows = useSceneRows();
  // Status 'warning' is added by hand because `isChanged` leaves it out: an overlay linked to a
  // graphic that is gone would otherwise vanish from the list as soon as the checkbox is ticked.
  const changed = new Set(
    rows.filter((row) => isChanged(row) || row.status === 'warning').map(({ key }) => key),
  );
  // `void` keeps the promise from being returned, since React takes what an effect returns for its
  // cleanup function.
  useEffect(() => void reloadDesigns(), []);
  // An overlay without a display name is listed, and searched, under its bare key.
  const scenes = sceneKeys
    .map((key) => ({ key, label: overlayDisplayName(key, undefined, t) ?? key }))
    .filter(({ key, label }) => {
      const isShown = !isChangedOnly || changed.has(key);
      return isShown && matchesSearch(search, label);
    });
  return (
    <PanelSection
      tourAnchor="te-scenes"
      title={t('control.te.scenes.group')}
      hint={t('control.te.scenes.groupHint')}
    >
      <div className="bd-row lk-find">
        <SearchField wide label={t('control.te.scenes.search')} value={search} onChange={setSearch} />
        <Check checked={isChangedOnly} onChange={setChangedOnly}>
          {t('control.te.scenes.changedOnly')}
        </Check>
      </div>
      {scenes.map(({ key, label }) => (
        <SceneRow key={key} overlayKey={key} label={label} />
      ))}
      {scenes.length === 0 && <p className="bd-hint">{t('control.te.scenes.none')}</p>}
      <p className="bd-hint lk-last">{t('control.te.scenes.builtinHint')}</p>
    </PanelSection>
  );
}
