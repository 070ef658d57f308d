/*
 * Offers the race graphics on one board, with a further key for the race info. That graphic needs
 * two steps: its cell on the board makes it ready, then the key below calls it up or takes it
 * down. Setting up the cards is left to the section linked at the end.
 */
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { Button } from '../../../../core/ui/Button.tsx';
import { Line } from '../../../../core/ui/Line.tsx';
import { useRaceInfoSwitch } from '../../../../forms/raceCards/RaceInfoKey.tsx';
import { StudioCard } from '../../StudioCard.tsx';
import { Elsewhere } from '../Elsewhere.tsx';
import { AirBoard } from './AirBoard.tsx';
import '../sectionTexts.ts';
import '../sections.css';

/**
 * The order is that of the cells on the board.
 */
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
      <RaceInfoKey />
      <Elsewhere textKey="control.jask.race.cardsSetup" section="cards" />
    </StudioCard>
  );
}

/** It covers the picture: its cell only makes it ready, and this key calls it up. */
function RaceInfoKey() {
  const t = useTranslate();
  // An empty race info can't be called up, but the key stays usable while it is active, so it can
  // be taken down after its content has gone.
  const { active, isEmpty, press } = useRaceInfoSwitch();
  return (
    <Line label={t('control.jask.tower.fire')}>
      <Button icon="player-play" on={active} disabled={isEmpty && !active} onClick={press}>
        {t('overlay.name.race-info')}
      </Button>
    </Line>
  );
}
