import { useMemo, useState } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import { type SimFlag, simFlags } from '#common/domain/enums.ts';
import { useGraphic } from '../../graphic/builder.ts';
import { canvasShows } from '../../graphic/canvasShows.ts';
import { selectedIn } from '../../graphic/useSelected.ts';
import { useStore } from '../../state/store.ts';
import { withLiveData } from './field.ts';
import { graphicPurpose } from './graphicPurpose.ts';
import { type PreviewRace, usePreviewRace } from './usePreviewRace.ts';

/**
 * The race in which the open graphic is edited: a card for stops needs somebody in the pits, and a layer that waits for a
 * flag needs that flag. With the on-air view it stays in the moment in which it is.
 */
export function useCanvasRace(isSeen: boolean): PreviewRace {
  const latest = useGraphic((draft) => draft);
  // Who types waits for nothing.
  const [graphic, setGraphic] = useState(latest);
  if (isSeen && graphic !== latest) setGraphic(latest);
  const isOnAir = useStore(canvasShows, ({ onAir }) => onAir);
  const purpose = useMemo(
    () => (isOnAir ? null : (graphicPurpose(graphic.id, graphic) ?? 'any')),
    [graphic, isOnAir],
  );
  const { race, kind } = usePreviewRace(isSeen, undefined, purpose);
  const edited = useFlagEdited();
  const ofGraphic = useMemo(() => flagsOf(graphic), [graphic]);
  const isOut = ofGraphic.some((one) => one === race.liveData?.flag);
  const flag = edited ?? (isOut ? undefined : ofGraphic[0]);
  const isOwnMoment = flag !== undefined && !isOnAir && kind !== 'situation';
  const shown = useMemo(() => (isOwnMoment ? withLiveData(race, { flag }) : race), [race, flag, isOwnMoment]);
  return { race: shown, kind };
}

/** For which the selected layer waits. It stays out while others are selected that wait for none. */
function useFlagEdited(): SimFlag | null {
  const wanted = useGraphic((draft, { selection }) => {
    const { elements } = selectedIn(draft, selection);
    return elements.length > 0 ? (elements.map(flagOf).find((flag) => flag !== null) ?? 'any') : null;
  });
  const [flag, setFlag] = useState<SimFlag | null>(null);
  if (wanted !== 'any' && wanted !== flag) setFlag(wanted);
  return flag;
}

/** Without one of them it would be empty; none for a graphic that shows something whatever flag is out. */
function flagsOf({ elements }: Pick<GraphicDoc, 'elements'>): readonly SimFlag[] {
  const flags = elements.filter(({ off }) => !off).map(flagOf);
  const known = flags.filter((flag) => flag !== null);
  return known.length === flags.length ? known : [];
}

function flagOf({ visible }: GraphicElement): SimFlag | null {
  const test = visible?.all.find(
    ({ binding, op }) => binding.scope === 'session' && binding.field === 'flag' && op === 'eq',
  );
  return simFlags.find((flag) => flag === test?.value) ?? null;
}
