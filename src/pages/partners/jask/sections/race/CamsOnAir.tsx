/*
 * Puts the camera graphics on one board for going on or off air, and notes at the two driver
 * camera cards which source each of them has. Setting the cameras up is left to another section,
 * to which it links.
 */
import { useSceneValue } from '../../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { camSourceKey } from '../../../../forms/cameras/camCardRows.tsx';
import { StudioCard } from '../../StudioCard.tsx';
import { Elsewhere } from '../Elsewhere.tsx';
import { AirBoard } from './AirBoard.tsx';
import '../sectionTexts.ts';
import '../sections.css';

/**
 * The board shows its cells in this order.
 */
const cameras = ['booth-cams', 'driver-cam-card', 'driver-cam-card-2', 'driver-cam-wall'] as const;

export function CamsOnAir() {
  const t = useTranslate();
  // The selector gives a text key, not a text, so the note is translated at rendering and follows
  // the language.
  const first = useSceneValue((config) => camSourceKey(config, 1));
  const second = useSceneValue((config) => camSourceKey(config, 2));
  return (
    <StudioCard textKey="control.jask.camsAir" wide>
      <AirBoard
        keys={cameras}
        notes={{
          'driver-cam-card': t(first),
          'driver-cam-card-2': t(second),
        }}
      />
      <Elsewhere textKey="control.jask.race.camsSetup" section="cameras" />
    </StudioCard>
  );
}
