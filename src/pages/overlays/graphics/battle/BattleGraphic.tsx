/*
 * Draws the focused pair in a look of the theme's own, or else as two rows with the gap beside
 * them. The theme is read first, as it decides which pairs are asked for, how the pair is keyed
 * and whether a lazily loaded look replaces the rows. One motion wrapper around either version
 * handles coming and going. In the rows, names, class colours and the gap all follow from the one
 * pair object.
 */
import './battle.css';
import { AnimatePresence, motion } from 'motion/react';
import type { CSSProperties, ReactNode } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { battleThresholds } from '#common/domain/scene/battleCard.ts';
import type { BattlePair } from '#common/race/battles.ts';
import { useOverlayName } from '../../../core/drivers/useOverlayName.ts';
import { FrameCover } from '../../../core/frame/FrameCover.tsx';
import { useSceneClass } from '../../../core/frame/useSceneClass.ts';
import { lazyPage } from '../../../core/page/lazyPage.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useOverlayThemeId } from '../../../core/theme/useOverlayThemeId.ts';
import { battlePairKey } from '../../../logic/race/focusedBattle.ts';
import { AlikeDriverName } from '../../kit/AlikeDriverName.tsx';
import { useClassStyle } from '../../kit/classStyle.ts';
import { useEntrance } from '../../kit/entrance.ts';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { BattleGap } from './BattleGap.tsx';
import { BattleHead } from './BattleHead.tsx';
import { battleLooks } from './battleLooks.ts';
import { useBattleStory } from './useBattleStory.ts';
import { useFocusedBattle } from './useFocusedBattle.ts';

/** Two rows and the gap between them: the fight of the car in the picture. */
export function BattleGraphic() {
  useSceneClass('battle-scene');
  const themeId = useOverlayThemeId('battle');
  const isFerro = themeId === 'ferro-signal';
  // Used twice: for `anyOrder` in the choice of the pair and for the key below. The two belong
  // together, as the key decides when the graphic leaves and comes in anew.
  const pair = useFocusedBattle({
    directedOnly: true,
    racesOnly: isFerro || themeId === 'norvane',
    anyOrder: isFerro,
  });
  // Undefined for a theme without a look: then the plain rows are drawn, and `useBattleStory` is
  // told so, as a hook can't be skipped.
  const look = battleLooks[themeId];
  const story = useBattleStory(pair, look !== undefined);
  const entrance = useEntrance('card');
  const Look = look && lazyPage(look);
  return (
    <AnimatePresence mode="wait">
      {pair && (
        <motion.div key={battlePairKey(pair, isFerro)} className="battle" {...entrance}>
          <FrameCover overlay="battle" />
          {Look ? <Look pair={pair} {...story} /> : <BattleRows pair={pair} />}
        </motion.div>
      )}
    </AnimatePresence>
  );
}

/** Room for a name, and its type size. */
const NAME_PX = 268;
const NAME_SIZE = 29;

function BattleRows({ pair }: { pair: BattlePair }) {
  const { leader, chaser, gap } = pair;
  const chosenName = useOverlayName('battle');
  // Both rows pass the same pair key, with leader and chaser in their places, whichever car the
  // row shows.
  const row = (car: StandingsCar) => (
    <BattleRow car={car}>
      <AlikeDriverName
        of={battlePairKey({ leader, chaser }, true)}
        car={car}
        chosen={chosenName(car)}
        room={NAME_PX}
        size={NAME_SIZE}
      />
    </BattleRow>
  );
  // The line between the rows shows the gap as a share of this: at 2 s a gap of 0.5 gives 0.25,
  // and a gap of 3 stays at 1.
  const engage = useSceneValue((config) => battleThresholds(config).engage);
  return (
    <div className="air-card" data-slot="card">
      <BattleHead leader={leader} />
      <div className="air-solid battle-body">
        <div>
          {row(leader)}
          <div className="air-line" style={{ '--v': Math.min(1, gap / engage) } as CSSProperties}>
            <i />
          </div>
          {row(chaser)}
        </div>
        <BattleGap pair={pair} />
      </div>
    </div>
  );
}

function BattleRow({ car, children }: { car: StandingsCar; children: ReactNode }) {
  const classStyle = useClassStyle();
  return (
    <div className="battle-row" style={classStyle(car.classColor)} data-slot="row">
      <NumberPlate carNumber={car.carNumber} />
      {children}
    </div>
  );
}
