/*
 * Draws one car of a pair: its picture with the place on it, number, name and team, and the last
 * and best lap. Picture, name, colour and laps come through separate hooks, all asked with the
 * same car; the rival only serves the key of the pair. The place badge is a component of its own
 * that follows the director itself, so it can also stand without the pane.
 */
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { formatLapTime } from '#common/lib/timeText.ts';
import { BLANK_IMAGE, carAssetUrl, carImageKey } from '../../../core/cars/carImage.ts';
import { useStableCarImage } from '../../../core/cars/useStableCarImage.ts';
import { useOverlayName } from '../../../core/drivers/useOverlayName.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { battlePairKey } from '../../../logic/race/focusedBattle.ts';
import { useOwnLaps } from '../../../logic/race/useOwnLaps.ts';
import { AlikeDriverName } from '../../kit/AlikeDriverName.tsx';
import { useClassStyle } from '../../kit/classStyle.ts';
import { FittedText } from '../../kit/FittedText.tsx';
import { LastLap } from '../../kit/LastLap.tsx';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { Picture } from '../../kit/Picture.tsx';
import { useBattlePlace } from './useBattlePlace.ts';

export interface BattlePaneProps {
  car: StandingsCar;
  rival: StandingsCar;
  /** The leader stands at the left. */
  side: 'left' | 'right';
}

/** Beside the car's number. */
const ROOM_PX = 388;
const NAME_SIZE = 36;

/** One of the two cars in its paint, with its laps. */
export function BattleLiveryPane({ car, rival, side }: BattlePaneProps) {
  const t = useTranslate();
  const nameOf = useOverlayName('battle-card');
  const name = nameOf(car);
  const classStyle = useClassStyle();
  const overrides = useSceneValue(({ carRenderOverrides }) => carRenderOverrides);
  // The setting is wrapped again because `carAssetUrl` is given an object with this field, while
  // the selector takes no more than the field from the scene.
  const image = useStableCarImage(carAssetUrl({ carRenderOverrides: overrides }, car), carImageKey(car));
  // A blank team becomes empty and gives no line. A team that is already the chosen name isn't
  // written twice: where both are "Red", there is one line.
  const team = car.team?.trim();
  // Both lap times are read from this and not from `car`, so the two cells agree.
  const driven = useOwnLaps()(car);
  const laps = [
    {
      key: 'last',
      label: t('overlay.battle.last'),
      time: <LastLap car={driven}>{formatLapTime(driven.lastLapTimeSec)}</LastLap>,
    },
    { key: 'best', label: t('overlay.battle.best'), time: formatLapTime(driven.bestLapTimeSec) },
  ];
  // A blank image is passed on as no source at all, with the car number as the picture's child.
  return (
    <section
      className="air-solid battle-pane"
      data-side={side}
      style={classStyle(car.classColor)}
      data-slot="pane"
    >
      <div className="air-livery is-wall battle-livery">
        <Picture sources={image === BLANK_IMAGE ? [] : [image]} data-slot="carImage">
          <b className="air-big battle-no-picture" aria-hidden="true">
            {car.carNumber}
          </b>
        </Picture>
        <BattlePlace car={car} />
      </div>
      <div className="battle-who">
        <NumberPlate carNumber={car.carNumber} />
        <div>
          <AlikeDriverName
            of={battlePairKey({ leader: car, chaser: rival }, true)}
            car={car}
            chosen={name}
            room={ROOM_PX}
            size={NAME_SIZE}
          />
          {team && team !== name && <FittedText text={team} room={ROOM_PX} size={19} slot="teamName" />}
        </div>
      </div>
      <div className="air-head air-cells battle-laps">
        {laps.map(({ key, label, time }) => (
          <div key={key} data-slot="statCell">
            <span className="air-say" data-slot="statLabel">
              {label}
            </span>
            <b className="air-big" data-slot="statValue">
              {time}
            </b>
          </div>
        ))}
      </div>
    </section>
  );
}

/** The place that the car holds; the one in the picture has the pointer's colour. */
export function BattlePlace({ car }: { car: StandingsCar }) {
  // Compared within the selector, so the badge gets a yes or no and not the index.
  const isFollowed = useTopic('director', ({ focusedCarIdx }) => focusedCarIdx === car.carIdx);
  // With null the expression below is false, and React draws nothing.
  const place = useBattlePlace()(car);
  return (
    place !== null && (
      <b className={`air-big battle-place ${isFollowed ? 'air-point' : 'air-head'}`} data-slot="position">
        <small>P</small>
        {place}
      </b>
    )
  );
}
