import { useEffect, useState } from 'react';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { sceneAndPageOverrides } from '../../../core/theme/sceneAndPageOverrides.ts';
import { fetchGraphicDoc } from '../../custom/fetchGraphicDoc.ts';
import type { PublishedGraphic } from '../../custom/usePublishedGraphics.ts';

const POLL_MS = 5000;

/** The published design that the theme puts in the overlay's place; null without one. A look chosen by hand wins. */
export function useSceneOverride(sceneKey: string): PublishedGraphic | null {
  const hasOwnLook = useSceneValue((config) => config.overlayThemes[sceneKey] !== undefined);
  const linked = useTopic('session', ({ theme }) => sceneAndPageOverrides(theme)[sceneKey]);
  const id = hasOwnLook ? undefined : linked;
  const [design, setDesign] = useState<PublishedGraphic | null>(null);
  useEffect(() => {
    if (!id) {
      setDesign(null);
      return;
    }
    const leaving = new AbortController();
    let known: string | undefined;
    const refresh = async () => {
      const answer = await fetchGraphicDoc(id, false, leaving.signal);
      // While the service is away, what is on air stays.
      if (leaving.signal.aborted || answer.kind === 'unavailable') return;
      const raw = answer.kind === 'found' ? answer.raw : '';
      if (raw === known) return;
      known = raw;
      setDesign(answer.kind === 'found' && isDrawn(answer.def) ? answer.def : null);
    };
    void refresh();
    const poll = setInterval(refresh, POLL_MS);
    return () => {
      leaving.abort();
      clearInterval(poll);
    };
  }, [id]);
  return design;
}

function isDrawn(
  def: Readonly<Record<string, unknown>>,
): def is Readonly<Record<string, unknown>> & PublishedGraphic {
  return Array.isArray(def.elements) && def.elements.length > 0;
}
