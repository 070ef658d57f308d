/*
 * Offers two linked choices: the table on the championship board and the championship behind the
 * endurance cup. Both are stored in the championship overlay of the scene, while the list of
 * championships is fetched once through the bridge when the rows appear. The endurance table can
 * be picked only while a cup is set, and taking the cup away moves the board off that table in the
 * same change.
 */
import { useEffect, useState } from 'react';
import {
  championshipOverlay,
  championshipTableKind,
  OWN_ENDURANCE_CUP,
} from '#common/domain/scene/championshipOverlay.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { Select } from '../../core/ui/Select.tsx';
import './championshipFormTexts.ts';

/** Which table the board shows, and where that of the endurance cup comes from. */
export function BoardTableRows() {
  const t = useTranslate();
  const { setters } = useSceneControls();
  const table = useSceneValue((config) => championshipTableKind(config.championshipOverlay));
  const cupId = useSceneValue((config) => config.championshipOverlay.enduranceChampionshipId);
  const known = useChampionships();
  // The stored id may be missing from the list, because it is still loading, failed to load or no
  // longer has that championship. It then gets an option of its own, labelled with the bare id, so
  // the select can still show the stored choice.
  const isListed = cupId === '' || cupId === OWN_ENDURANCE_CUP || known.some(({ id }) => id === cupId);
  const tableLabel = t('control.ovf.champ.board.table');
  const cupLabel = t('control.ovf.champ.board.endurance');
  return (
    <>
      <Line label={tableLabel}>
        <Select
          value={table}
          options={championshipOverlay.fields.table.words.map((value) => ({
            value,
            label: t(`control.ovf.champ.board.table.${value}`),
            disabled: value === 'endurance' && cupId === '',
          }))}
          onChange={(next) => setters.setChampionshipOverlay({ table: next })}
        />
      </Line>
      <Line label={cupLabel} tip={t('control.ovf.champ.board.tableNote')}>
        <Select
          value={cupId}
          options={[
            { value: '', label: t('control.ovf.champ.board.endurance.none') },
            { value: OWN_ENDURANCE_CUP, label: t('control.ovf.champ.board.endurance.season') },
            ...known.map(({ id, name }) => ({ value: id, label: name || id })),
            ...(isListed ? [] : [{ value: cupId, label: cupId }]),
          ]}
          onChange={(id) =>
            setters.setChampionshipOverlay({
              enduranceChampionshipId: id,
              // The board would have nothing to show.
              ...(id === '' && table === 'endurance' && { table: 'drivers' }),
            })
          }
        />
      </Line>
    </>
  );
}

/** None while they can't be read: the stored choice stays as it is. */
function useChampionships(): readonly { id: string; name: string }[] {
  const [list, setList] = useState<readonly { id: string; name: string }[]>([]);
  useEffect(() => {
    // The answer may come after the rows are gone; the cleanup turns this off so that a late list
    // is dropped.
    let isShown = true;
    // `Promise.resolve` also takes the undefined that results when the bridge has no
    // `listChampionships`; the array check then leaves the list empty. A rejected call ends in the
    // empty handler and leaves it empty too.
    Promise.resolve(getBridge().listChampionships?.()).then(
      (found) => isShown && Array.isArray(found) && setList(found),
      () => {},
    );
    return () => {
      isShown = false;
    };
  }, []);
  return list;
}
