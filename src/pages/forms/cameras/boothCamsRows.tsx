/*
 * Builds the form rows for the booth cameras: who stands in which tile, two switches, and the
 * crew's camera links shared with the broadcast team form. Tiles hold member ids in memberIds, in
 * order. BoothTiles offers the members with a camera and writes each pick back through withPick.
 */
import { MAX_BOOTH_CAMS } from '#common/domain/scene/cameras/cameraIds.ts';
import { boothCams } from '#common/domain/scene/cameras/crew.ts';
import { hasCrewCam } from '../../core/cameras/crewCams.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { Select } from '../../core/ui/Select.tsx';
import type { FormRow } from '../kit/rows.ts';
import { sectionRows } from '../kit/sectionRows.ts';
import { crewCamRows } from './broadcastTeamRows.ts';
import { withPick } from './camInput.ts';
import { crewName } from './useCrew.ts';

const booth = sectionRows(
  boothCams,
  (config) => config.boothCams,
  (part, { setBoothCams }) => setBoothCams(part),
);

/**
 * BoothTiles can be named before it stands because function declarations are hoisted; as a const
 * it would fail while the module loads.
 */
export const boothCamsRows: readonly FormRow[] = [
  { kind: 'own', Content: BoothTiles },
  {
    kind: 'note',
    textKey: 'control.ovf.bcams.auto',
    show: (config) => config.boothCams.memberIds.length === 0,
  },
  booth.check('showNames', 'control.ovf.bcams.names'),
  booth.check('collapseOffline', 'control.ovf.bcams.collapse', { tipKey: 'control.ovf.bcams.collapse.note' }),
  ...crewCamRows,
];

/** Who has which tile; the next one is offered when those before it are taken. */
function BoothTiles() {
  const t = useTranslate();
  const { setters } = useSceneControls();
  const members = useSceneValue((config) => config.broadcastTeam.members);
  const ids = useSceneValue((config) => config.boothCams.memberIds);
  // Tiles store ids, so a member without one can't be offered. A member with neither name nor role
  // to show is listed by id.
  const choices = members
    .filter(hasCrewCam)
    .flatMap((member) => (member.id ? [{ value: member.id, label: crewName(member) || member.id }] : []));
  // Picked ids that are no longer on offer, say because the camera was removed. They stay among
  // the options so that the tile still shows its value, under the member's name or, if the member
  // is gone, the bare id.
  const away = ids.filter((id) => !choices.some(({ value }) => value === id));
  const options = [
    { value: '', label: t('control.ovf.bcams.tileNone') },
    ...choices,
    ...away.map((id) => ({
      value: id,
      label: members.filter((member) => member.id === id).map(crewName)[0] || id,
    })),
  ];
  // One tile more than there are picks, up to the limit: no picks give one tile, and at
  // MAX_BOOTH_CAMS picks no further one is added.
  const tiles = Array.from({ length: Math.min(MAX_BOOTH_CAMS, ids.length + 1) }, (_, index) => index);
  return tiles.map((index) => {
    const label = t('control.ovf.bcams.tile', { n: index + 1 });
    return (
      <Line key={index} label={label}>
        <Select
          value={ids[index] ?? ''}
          options={options}
          onChange={(id) => setters.setBoothCams({ memberIds: withPick(ids, index, id || null) })}
        />
      </Line>
    );
  });
}
