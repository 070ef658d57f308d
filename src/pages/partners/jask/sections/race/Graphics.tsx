import { StudioCard } from '../../StudioCard.tsx';
import { Elsewhere } from '../Elsewhere.tsx';
import { AirBoard } from './AirBoard.tsx';
import '../sectionTexts.ts';
import '../sections.css';

const raceGraphics = [
  ...(['driver-card', 'championship-hero', 'championship-bubble', 'championship-standings'] as const),
  ...([
    'ones-to-watch',
    'fastest-lap',
    'stayed-out',
    'position-chart',
    'race-info',
    'broadcast-team',
  ] as const),
];

export function Graphics() {
  return (
    <StudioCard textKey="control.jask.gfx" guide="overlays" wide>
      <AirBoard keys={raceGraphics} />
      <Elsewhere textKey="control.jask.race.cardsSetup" section="cards" />
    </StudioCard>
  );
}
