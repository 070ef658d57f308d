/*
 * Shows the editor for stages and the fuel settings, or a notice when the tower is off. The fuel
 * part works on one track at a time: the one being raced until the operator picks another. That
 * track decides which fuel rows are mounted, while the switches and warnings below them apply to
 * the tower as a whole.
 */
import equal from 'fast-deep-equal';
import { useMemo, useState } from 'react';
import { useTrackCatalogue } from '../../../../control/schedule/trackCatalogue.ts';
import { jaskTourAnchors } from '../../../../control/tour/jaskTour.ts';
import { useTopic } from '../../../../core/live/topicHooks.ts';
import { useSceneStore } from '../../../../core/scene/sceneStore.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { Combobox } from '../../../../core/ui/Combobox.tsx';
import { Line } from '../../../../core/ui/Line.tsx';
import { FormRows } from '../../../../forms/kit/FormRows.tsx';
import { FuelOfTrackRows } from '../../../../forms/tower/FuelOfTrackRows.tsx';
import { fuelBarSwitch, fuelWarningRows, pitRoadSwitch } from '../../../../forms/tower/pylonFuelRows.ts';
import { StudioCard } from '../../StudioCard.tsx';
import { TowerOff } from '../../shell/TowerOff.tsx';
import { useTowerLook } from '../../useTowerLook.ts';
import { Elsewhere } from '../Elsewhere.tsx';
import { StagesEditor } from './StagesEditor.tsx';
import '../sectionTexts.ts';

/** How the race is cut into stages, and how far a tank goes on its track. */
export function Format() {
  const { isPylon } = useTowerLook();
  if (!isPylon) return <TowerOff />;
  return (
    <>
      <StudioCard textKey="control.jask.stages" wide anchor={jaskTourAnchors.stages}>
        <StagesEditor />
      </StudioCard>
      <StudioCard textKey="control.jask.fuel" guide="pylon-extras" wide>
        <Fuel />
        <Elsewhere textKey="control.jask.fuel.lookMoved" section="tower-look" />
      </StudioCard>
    </>
  );
}

function Fuel() {
  const t = useTranslate();
  const store = useSceneStore();
  // The warning rows read the store when they need a value, so the list can stay the same for as
  // long as the store does.
  const rows = useMemo(() => [fuelBarSwitch, pitRoadSwitch, ...fuelWarningRows(() => store.read())], [store]);
  const catalogue = useTrackCatalogue();
  // The selector makes a new object each time, so the two are compared by content; by identity
  // each update of the session would look like a change.
  const raced = useTopic('session', ({ trackId, trackName }) => ({ trackId, trackName }), equal);
  const [pickedId, pick] = useState<number | null>(null);
  // A pick wins over the raced track and stays when the session moves on. The fuel rows are keyed
  // by this id, so another track mounts them afresh.
  const trackId = pickedId ?? raced?.trackId ?? null;
  const known = catalogue.find((track) => track.trackId === trackId)?.label;
  // The session's name fits the raced track only. A picked track that the catalogue doesn't know
  // has no name.
  const name = known ?? (trackId === raced?.trackId ? raced?.trackName : undefined);
  const tracks = catalogue.map((track) => ({ value: track.trackId, label: track.label }));
  // A track missing from the catalogue is put first in the list, or the box would have no option
  // for its value. Without any name, track 12 reads "#12". No track at all needs no extra option.
  const isListed = known !== undefined || !trackId;
  return (
    <div className="form-rows">
      <Line label={t('control.jask.fuel.track')} tip={t('control.jask.fuel.track.tip')}>
        <Combobox<number>
          value={trackId}
          options={isListed ? tracks : [{ value: trackId, label: name || `#${trackId}` }, ...tracks]}
          onPick={pick}
        />
      </Line>
      <FuelOfTrackRows key={trackId} {...(trackId && { trackId })} {...(name && { trackName: name })} />
      <FormRows overlayKey="leaderboard" rows={rows} />
    </div>
  );
}
