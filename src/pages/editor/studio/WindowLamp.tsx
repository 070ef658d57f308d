import { use } from 'react';
import { graphicKey } from '#common/domain/overlays/lookup.ts';
import { OnAirLamp } from '../../control/shell/OnAirLamp.tsx';
import { OwnWindowContext } from '../../core/windows/OwnWindowContext.ts';
import { BuilderContext } from '../graphic/builder.ts';

/** The top left corner of the editors in a window of their own. In the control window its own lamp is the only one. */
export function WindowLamp() {
  const builder = use(BuilderContext);
  const isOwnWindow = use(OwnWindowContext);
  if (!isOwnWindow) return null;
  return <OnAirLamp edited={builder ? graphicKey(builder.draft.id) : undefined} />;
}
