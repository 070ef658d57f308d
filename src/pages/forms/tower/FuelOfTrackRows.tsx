/*
 * Edits the fuel figures of one track: laps per tank, use per lap, and the size of the tank, which
 * all tracks share. The track is the one given in the props or else the one of the live session,
 * and without either there is only a note. Figures are stored in litres and turned into gallons
 * just for display, so switching the units leaves the stored values alone. Below the fields a note
 * tells whether the laps per tank are missing or worked out from the other figures.
 */
import equal from 'fast-deep-equal';
import type { FuelStrategy } from '#common/domain/scene/strategy.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneStore } from '../../core/scene/sceneStore.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { roundTo } from '../../core/ui/roundTo.ts';
import { lapsPerTank } from '../../logic/tower/fuel.ts';
import './towerFormTexts.ts';

const LITRES_PER_GALLON = 3.785411784;

interface Props {
  /** Another track than the one that is raced on. */
  trackId?: number;
  /**
   * Only for the heading; an empty name counts as none.
   */
  trackName?: string;
}

/** What a tank holds, and how far it goes on this track. 0 = not known. */
export function FuelOfTrackRows(props: Props) {
  const t = useTranslate();
  const { setters } = useSceneControls();
  const store = useSceneStore();
  const fuel = useSceneValue((config) => config.strategy.fuel);
  const isImperial = useSceneValue((config) => config.units === 'imperial');
  const raced = useTopic('session', ({ trackId, trackName }) => ({ trackId, trackName }), equal);
  // A track from the props goes before the raced one, so figures can be entered for a track that
  // is not being raced on.
  const trackId = props.trackId ?? raced?.trackId;
  const trackName = props.trackName || raced?.trackName || t('control.strategy.fuel.track');
  // Covers an id of 0 as well as none at all. It has to stay below the hooks, whose number must
  // not change between renders.
  if (!trackId) return <p className="form-note">{t('control.strategy.fuel.noTrack')}</p>;

  const track = fuel.byTrack[trackId] ?? {};
  // Starts from the fuel settings in the store at the time of the commit, so that a field
  // committed just before is not lost.
  const setFuel = (part: Partial<FuelStrategy>) =>
    setters.setStrategy({ fuel: { ...store.read().strategy.fuel, ...part } });
  // Spreads twice: once to keep the other tracks, once to keep the other figure of this track.
  const setTrack = (part: typeof track) => {
    const { byTrack } = store.read().strategy.fuel;
    return setFuel({ byTrack: { ...byTrack, [trackId]: { ...byTrack[trackId], ...part } } });
  };
  // Litres in one shown unit: values are divided by it for display and multiplied on commit. 18
  // gallons are stored as about 68.14 litres, and the upper limit of 50 litres per lap reads as
  // about 13.2 gallons.
  const litres = isImperial ? LITRES_PER_GALLON : 1;
  // Null if the figures don't suffice. With no laps entered but a result here, the value was
  // derived, and the note below shows it rounded to one decimal.
  const perTank = lapsPerTank(fuel, trackId);
  const labels = {
    laps: t('control.strategy.fuel.lapsPerTank'),
    lap: t(isImperial ? 'control.strategy.fuel.gallonsPerLap' : 'control.strategy.fuel.litresPerLap'),
    tank: t(isImperial ? 'control.strategy.fuel.tankGal' : 'control.strategy.fuel.tank'),
  };
  return (
    <>
      <p className="form-note">{t('control.strategy.fuel.head', { track: trackName })}</p>
      <Line label={labels.laps}>
        <NumberField
          value={track.lapsPerTank ?? 0}
          min={0}
          max={500}
          onCommit={(lapsOfTank) => setTrack({ lapsPerTank: lapsOfTank })}
        />
      </Line>
      <Line label={labels.lap}>
        <NumberField
          value={(track.litresPerLap ?? 0) / litres}
          min={0}
          max={50 / litres}
          step={isImperial ? 0.05 : 0.1}
          decimals={isImperial ? 3 : 2}
          onCommit={(amount) => setTrack({ litresPerLap: amount * litres })}
        />
      </Line>
      <Line label={labels.tank}>
        <NumberField
          value={(fuel.tankLitres ?? 0) / litres}
          min={0}
          max={500 / litres}
          decimals={1}
          onCommit={(amount) => setFuel({ tankLitres: amount > 0 ? amount * litres : null })}
        />
      </Line>
      {perTank === null && <p className="form-note warn">{t('control.strategy.fuel.missing')}</p>}
      {!track.lapsPerTank && perTank !== null && (
        <p className="form-note">{t('control.strategy.fuel.derived', { n: roundTo(perTank, 1) })}</p>
      )}
    </>
  );
}
