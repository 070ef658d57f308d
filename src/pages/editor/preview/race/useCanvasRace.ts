import { useMemo, useState } from 'react';
import type { SimFlag } from '#common/domain/enums.ts';
import { useGraphic } from '../../graphic/builder.ts';
import { canvasShows } from '../../graphic/canvasShows.ts';
import { selectedIn } from '../../graphic/useSelected.ts';
import { useStore } from '../../state/store.ts';
import { withLiveData } from './field.ts';
import { graphicPurpose, tellsRivals } from './graphicPurpose.ts';
import { useEarlyPost, useLastFinish } from './lastFinish.ts';
import { flagOf, withOwnFlag } from './ownFlag.ts';
import { usePostedRace } from './usePostedRace.ts';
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
  const purpose = useMemo(() => {
    if (isOnAir) return 'onAir';
    return graphicPurpose(graphic.id, graphic) ?? (tellsRivals(graphic) ? 'any' : 'inPicture');
  }, [graphic, isOnAir]);
  const finish = useLastFinish(graphic);
  const { race, kind } = usePreviewRace(isSeen, undefined, purpose, finish);
  const edited = useFlagEdited();
  // What the picture won't have when it is saved now, the canvas mustn't make up.
  const isPosted = useEarlyPost(graphic) !== null && finish === null && kind === 'live';
  const latestPosted = usePostedRace(isPosted && isSeen);
  const [posted, setPosted] = useState(latestPosted);
  if (isSeen && posted !== latestPosted) setPosted(latestPosted);
  const isOwnMoment = !isOnAir && kind !== 'situation';
  const shown = useMemo(() => {
    if (posted) return posted;
    if (!isOwnMoment) return race;
    return edited ? withLiveData(race, { flag: edited }) : withOwnFlag(race, graphic);
  }, [race, posted, graphic, edited, isOwnMoment]);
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
