// Parts of the scene settings whose rows stand in several forms.
import { driverCard as cardSection } from '#common/domain/scene/driverCard.ts';
import { ovalPylon } from '#common/domain/scene/ovalPylon/section.ts';
import { sectionRows } from './sectionRows.ts';

export const pylon = sectionRows(
  ovalPylon,
  (config) => config.ovalPylon,
  (part, { setOvalPylon }) => setOvalPylon(part),
);

export const driverCard = sectionRows(
  cardSection,
  (config) => config.driverCard,
  (part, { setDriverCard }) => setDriverCard(part),
);
