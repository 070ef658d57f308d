import { isOverlayOn } from '#common/domain/scene/features.ts';
import { useSceneControls } from '../../../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { Button } from '../../../../core/ui/Button.tsx';
import { Line } from '../../../../core/ui/Line.tsx';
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
      <RaceInfoKey />
      <Elsewhere textKey="control.jask.race.cardsSetup" section="cards" />
    </StudioCard>
  );
}

/** It covers the picture: its cell only makes it ready, and this key calls it up. */
function RaceInfoKey() {
  const t = useTranslate();
  const { actions, setters } = useSceneControls();
  const isOn = useSceneValue((config) => isOverlayOn(config, 'race-info'));
  const isCalled = useSceneValue(({ raceInfo }) => raceInfo.active) && isOn;
  return (
    <Line label={t('control.jask.tower.fire')}>
      <Button
        icon="player-play"
        on={isCalled}
        onClick={() => {
          if (!isOn) actions.setFeatureManual('race-info', true);
          setters.setRaceInfo({ active: !isCalled });
        }}
      >
        {t('overlay.name.race-info')}
      </Button>
    </Line>
  );
}
