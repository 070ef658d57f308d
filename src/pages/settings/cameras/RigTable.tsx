/*
 * Lists the drivers with their camera source and the state of the camera, narrowed by a search.
 * The search text is the only state held here; records are not changed in this table. Each control
 * hands the whole rig to a callback, and the caller writes the change, which then comes back
 * through rigs.
 */
import { useState } from 'react';
import type { CamLink } from '#common/domain/scene/cameras/link.ts';
import { normalizeSearchText } from '#common/lib/searchText.ts';
import { useLacksMemberIds } from '../../core/drivers/useLacksMemberIds.ts';
import '../../core/texts/settings/sharedSettingsTexts.ts';
import type { LocalCamWord } from '../../core/cameras/localCams.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Empty } from '../../core/ui/Empty.tsx';
import { SearchField } from '../../core/ui/SearchField.tsx';
import { Select } from '../../core/ui/Select.tsx';
import type { DriverCamRosterRow, RigCamera } from './assignCameras.ts';
import { rigLabel } from './rigLabel.ts';

export interface Rig extends DriverCamRosterRow {
  /**
   * Undefined for a driver who has no camera record yet.
   */
  readonly link: CamLink | undefined;
  /** The USB camera in use. */
  readonly device: RigCamera | undefined;
  /**
   * Set by the caller only together with device. It picks the text and the style of the pill and
   * decides whether the button says remap or change.
   */
  readonly word: LocalCamWord | undefined;
}

interface Props {
  rigs: readonly Rig[];
  hasUsb: boolean;
  /**
   * Locks only the button that opens the choice of a camera. Removing one and changing the source
   * stay possible while the cameras are off.
   */
  canChange: boolean;
  /**
   * A request and no promise: the caller may open the choice of a camera instead, and the select
   * then stays at the old source.
   */
  onSource: (rig: Rig, source: 'vdo' | 'local') => void;
  onChange: (rig: Rig) => void;
  onRemove: (rig: Rig) => void;
}

/** Who has no name is called by a number. */
const nameWords = (text: string) => (text.startsWith('#') ? text : normalizeSearchText(text));

/** "#7" finds the car, "7" also ids. */
export function matchesRig({ name, custId, carNumber }: DriverCamRosterRow, search: string): boolean {
  // An empty search, or one of spaces only, matches everybody, since each name contains the empty
  // text.
  const text = search.trim();
  // Both sides go through nameWords, so "ines" finds "Inés". A driver called "#3" is found by
  // "#3", because a text with that sign is left as it is on both sides.
  const isNamed = nameWords(name).includes(nameWords(text));
  // An id matches by any part, a car number only as a whole: "7" finds car 7 and id 1750 but not
  // car 17. With "#7" the id cannot match, as it has no such sign, while the car number is
  // compared without it.
  return isNamed || String(custId).includes(text) || carNumber === text.replace(/^#/, '');
}

export function RigTable({ rigs, hasUsb, canChange, onSource, onChange, onRemove }: Props) {
  const t = useTranslate();
  // Changes the words of the empty table, and adds a note above a filled one.
  const lacksIds = useLacksMemberIds();
  const [search, setSearch] = useState('');
  // Without USB here the column still appears once a driver has a device, so that this driver can
  // be put back on the stream.
  const hasSources = hasUsb || rigs.some(({ device }) => device);
  const shown = rigs.filter((rig) => matchesRig(rig, search));
  // Asks for all rigs and not for the shown ones: a search without a match leaves the search field
  // in place above an empty table, so the text can be corrected.
  if (rigs.length === 0) {
    return (
      <Empty icon="camera" fact={t(lacksIds ? 'control.drivers.noIds' : 'control.rigcams.empty')}>
        {t(lacksIds ? 'control.drivers.noIds.why' : 'control.rigcams.emptyHint')}
      </Empty>
    );
  }
  return (
    <>
      {lacksIds && <p className="set-note">{t('control.drivers.noIds.why')}</p>}
      <SearchField label={t('control.rigcams.search')} value={search} onChange={setSearch} />
      <table className="rigcams-table">
        <thead>
          <tr>
            <th>{t('control.rigcams.col.rig')}</th>
            {hasSources && <th>{t('control.rigcams.col.source')}</th>}
            <th>{t('control.rigcams.col.camera')}</th>
          </tr>
        </thead>
        <tbody>
          {shown.map((rig) => (
            <tr
              key={rig.custId}
              data-cust={rig.custId}
              data-source={rig.device ? 'local' : 'vdo'}
              data-check={rig.word}
            >
              <td>
                <b>{rigLabel(rig)}</b>
                <small>
                  {rig.custId}
                  {!rig.inSession && ` · ${t('control.rigcams.notInSession')}`}
                </small>
              </td>
              {hasSources && (
                <td>
                  <Select
                    label={t('control.rigcams.col.source')}
                    value={rig.device ? 'local' : 'vdo'}
                    options={[
                      { value: 'vdo', label: t('control.rigcams.source.vdo') },
                      {
                        value: 'local',
                        label: t('control.rigcams.source.usb'),
                        disabled: !hasUsb && !rig.device,
                      },
                    ]}
                    onChange={(source) => onSource(rig, source)}
                  />
                </td>
              )}
              <td>
                {rig.device && rig.word ? (
                  <div className="rigcams-cam">
                    <span className={`rigcams-pill rigcams-pill--${rig.word}`}>
                      {t(`control.rigcams.state.${rig.word}`, {
                        label: rig.device.label || t('control.rigcams.unnamed'),
                      })}
                    </span>
                    {rig.word !== 'missing' && (
                      <span>{rig.device.label || t('control.rigcams.unnamed')}</span>
                    )}
                    {hasUsb && (
                      <Button size="s" disabled={!canChange} onClick={() => onChange(rig)}>
                        {t(rig.word === 'missing' ? 'control.rigcams.remap' : 'control.rigcams.change')}
                      </Button>
                    )}
                    <Button size="s" onClick={() => onRemove(rig)}>
                      {t('control.rigcams.remove')}
                    </Button>
                  </div>
                ) : (
                  <span className="set-note">
                    {rig.link?.streamId
                      ? t('control.rigcams.vdoLink', { id: rig.link.streamId })
                      : t('control.rigcams.noLink')}
                  </span>
                )}
              </td>
            </tr>
          ))}
        </tbody>
      </table>
    </>
  );
}
