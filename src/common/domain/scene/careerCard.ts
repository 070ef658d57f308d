/*
 * Settings of a driver's career card: look, content block, and the parts it shows; `formCount`
 * runs from 1 to 5, starting at 3.
 */
import { bool, decimal, int, oneOf, section, type ValueOf } from './section.ts';

export const careerCard = section({
  style: oneOf(['dossier', 'ledger', 'frame', 'victory-lane']),
  block: oneOf(['auto', 'career', 'form']),
  /** Results shown as recent form. */
  formCount: int(3, 1, 5),
  showCar: bool(true),
  carScale: decimal(1, 0.5, 2),
  showNumberArt: bool(false),
  showMfr: bool(true),
  showFlag: bool(true),
  showPhoto: bool(false),
});
export type CareerCard = ValueOf<typeof careerCard>;
