import { words } from '../kit/elements.ts';

/** By the flag that a car is shown, what its card says. */
// biome-ignore format: one flag a line
export const penaltyFlags = {
  black: words('BLACK FLAG', 'SCHWARZE FLAGGE', 'BANDERA NEGRA', 'BANDEIRA PRETA'),
  meatball: words('MEATBALL · PIT TO REPAIR', 'SCHWARZ-ORANGE · REPARATUR AN DER BOX', 'AVERÍA: REPARAR EN BOXES', 'PRETA E LARANJA · REPARO NOS BOXES'),
  warning: words('WARNING', 'VERWARNUNG', 'ADVERTENCIA', 'ADVERTÊNCIA'),
  dsq: words('DISQUALIFIED', 'DISQUALIFIZIERT', 'DESCALIFICADO', 'DESCLASSIFICADO'),
};
