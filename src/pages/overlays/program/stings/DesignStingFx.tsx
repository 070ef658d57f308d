import { useEffect, useMemo, useState } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { GraphicElement } from '#common/document/format/elements.ts';
import type { DesignSting } from '#common/domain/scene/stings/designs.ts';
import type { StingKind } from '#common/domain/stings.ts';
import { motionReduced } from '../../../core/page/pageKind.ts';
import { AlwaysShowContext } from '../../custom/contexts.ts';
import { Graphic } from '../../custom/core/Graphic.tsx';
import { momentLabelKeys } from './momentLabelKeys.ts';

interface Props {
  def: GraphicDoc;
  entry: DesignSting;
  moment?: StingKind;
  /** Stays as it is. */
  still?: boolean;
}

/** A graphic of the operator's own as a sting: when its cover ends, its parts leave as they were designed to. */
export function DesignStingFx({ def, entry, moment = 'replay', still = false }: Props) {
  const [isLeaving, setLeaving] = useState(false);
  const [reduced] = useState(() => motionReduced());
  const stays = still || reduced;
  useEffect(() => {
    if (stays) return;
    const timer = setTimeout(setLeaving, entry.coverEndMs, true);
    return () => clearTimeout(timer);
  }, [stays, entry.coverEndMs]);
  // The renderer shows the way out of whatever is taken away.
  const shown = useMemo(
    () => ({
      ...def,
      elements: isLeaving ? [] : def.elements.map((element) => sayingMoment(element, moment)),
    }),
    [def, isLeaving, moment],
  );
  return (
    <div
      className="st-design"
      data-testid="design-sting"
      data-design-id={def.id}
      data-leaving={isLeaving || undefined}
      data-still={still || undefined}
    >
      <AlwaysShowContext value>
        <Graphic def={shown} {...(stays && { motion: 'reduced' })} />
      </AlwaysShowContext>
    </div>
  );
}

/** One design can play at several moments: "Replay" becomes what the moment is called. */
function sayingMoment(element: GraphicElement, moment: StingKind): GraphicElement {
  if (element.type === 'stack') {
    return { ...element, children: element.children.map((child) => sayingMoment(child, moment)) };
  }
  const isWord = element.type === 'text' && element.i18nKey === momentLabelKeys.replay;
  return isWord ? { ...element, i18nKey: momentLabelKeys[moment] } : element;
}
