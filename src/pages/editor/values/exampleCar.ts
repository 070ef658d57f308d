import type { GraphicDoc } from '#common/document/format/document.ts';
import { oncePer } from '#common/lib/oncePer.ts';
import { useShownRace } from '../graphic/shownRace.ts';
import { useCarOnAir, useRaceSource } from './liveSnapshot.ts';

/** The canvas has another car in the picture than viewers: one for which every value has something to show. */
export function useIsExampleCar(): boolean {
  const shown = useShownRace();
  const onAir = useCarOnAir();
  const isRace = useRaceSource() !== 'sample';
  return isRace && shown !== null && (shown.director?.focusedCarIdx ?? null) !== onAir;
}

/** Whether it makes a difference to the graphic which car is in the picture. */
export const followsPicture = oncePer((graphic: GraphicDoc) =>
  /"(focused|followed|isFocusedCar)/.test(JSON.stringify(graphic.elements)),
);
