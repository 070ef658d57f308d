// The same boards in the dock of a tower, which decides when they show.
import './stayedOut.css';
import './flagTexts.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { NO_CLASS, useClassStyle } from '../../kit/classStyle.ts';
import { ListName } from '../../kit/ListName.tsx';
import { NumberPlate } from '../../kit/NumberPlate.tsx';
import { PitStopsBoard } from './stayedOutBoards.tsx';
import { type StayedOutCar, useKnownStayedOut, usePitCycle, usePitStops } from './usePitStops.ts';

/**
 * Has no timing or entrance of its own; with no known cars the list draws nothing.
 */
export function StayedOutDocked() {
  return <StayedOutList cars={useKnownStayedOut()} />;
}

/** After the stops of a caution, who stayed out is the news. */
export function PitStopsDocked() {
  const pitCycle = usePitCycle();
  const cars = useKnownStayedOut();
  const stops = usePitStops(pitCycle);
  const settings = useSceneValue((config) => config.stayedOut);
  // Needs both a cycle opened under caution and at least one car in the list. A missing cycle, one
  // opened under green or an empty list leads to the board of stops instead.
  if (pitCycle?.openedUnderCaution === true && cars.length > 0) return <StayedOutList cars={cars} />;
  return <PitStopsBoard view={stops} settings={settings} docked />;
}

/**
 * The list under its title, shared by both docked boards. The two `data-slot` marks tell the title
 * from the panel, so they have to stay on separate elements.
 */
function StayedOutList({ cars }: { cars: readonly StayedOutCar[] }) {
  const t = useTranslate();
  const classStyle = useClassStyle();
  // Returns before the header is drawn, or the title would stand above an empty list.
  if (cars.length === 0) return null;
  return (
    <>
      <header className="air-head air-say stops-head" data-slot="title">
        {t('overlay.stayedOut.title')}
      </header>
      <ol className="air-solid pit-stops" data-docked="" data-slot="panel">
        {cars.map((car) => (
          <li key={car.carIdx} style={classStyle(car.classColor || NO_CLASS)}>
            <NumberPlate carNumber={car.carNumber} />
            <ListName name={car.surname} isSurname />
          </li>
        ))}
      </ol>
    </>
  );
}
