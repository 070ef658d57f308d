/*
 * Lets the user fire a popout of the tower by hand to see how the graphic reacts. `answeredStats`
 * reads from the draft which figures matter, the scene supplies the usual ones where the draft
 * names none, and the chosen one goes to `firePopout`. A graphic that ignores popouts gets no
 * panel.
 */
import { useState } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { PopoutStat } from '#common/domain/columns/surfaces.ts';
import { graphicKey } from '#common/domain/overlays/lookup.ts';
import { isOverlayOn } from '#common/domain/scene/features.ts';
import { useSceneControls } from '../../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { ConfirmButton } from '../../../core/ui/ConfirmButton.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { Select } from '../../../core/ui/Select.tsx';
import { popoutLabelKeys } from '../../../logic/tower/popoutStats.ts';
import { docReads } from '../../../overlays/custom/core/docReads.ts';
import { walkElements } from '../../doc/walk.ts';
import { useGraphic } from '../../graphic/builder.ts';
import '../raceDayTexts.ts';

/** What the graphic shows when it pops out of the tower; null: it doesn't care. Empty: whatever it is. */
function answeredStats(draft: GraphicDoc): readonly PopoutStat[] | null {
  // A repeater takes part unless `followLeaderboard` is exactly false; one without stats adds
  // nothing.
  const stats = walkElements(draft).flatMap(({ element }) =>
    element.type === 'repeater' && element.popout?.followLeaderboard !== false
      ? (element.popout?.stats ?? [])
      : [],
  );
  // Reading a popout field is enough to care about popouts, even if no list names a figure.
  const readsAny = [...docReads(draft).fields].some((field) => field.startsWith('session.popout'));
  // Named figures win, each once: lists with a, b and b, c give a, b, c.
  return stats.length > 0 ? [...new Set(stats)] : readsAny ? [] : null;
}

/** Lets a figure pop out of the tower, to see what the graphic makes of it. */
export function TryPopout() {
  const t = useTranslate();
  const { actions } = useSceneControls();
  const id = useGraphic((draft) => draft.id);
  const own = useGraphic(answeredStats);
  const usual = useSceneValue((config) => config.leaderboard.popout.timed.stats);
  // With the tower or this graphic on, a popout may be seen by viewers, so the button then asks
  // for confirmation.
  const isSeen = useSceneValue((config) =>
    ['leaderboard', graphicKey(id)].some((key) => isOverlayOn(config, key)),
  );
  const [picked, pick] = useState<PopoutStat | null>(null);
  // An empty list stands for any figure and takes those of the tower's timed popout. Null becomes
  // an empty list, which ends in no panel.
  const stats = own?.length === 0 ? usual : (own ?? []);
  // The pick holds while it is still among the figures; after an edit removes it, the first one
  // takes over.
  const stat = stats.find((one) => one === picked) ?? stats[0];
  // Must stay below all hooks, as React needs the same hooks in every render.
  if (!stat) return null;
  const fire = () => actions.firePopout(stat);
  const words = t('control.raceDay.popout.button');
  return (
    <PanelSection title={t('control.raceDay.popout.title')}>
      <Line label={t('control.raceDay.popout.stat')} size="s">
        <Select
          value={stat}
          options={stats.map((value) => ({ value, label: t(popoutLabelKeys[value]) }))}
          onChange={pick}
        />
      </Line>
      {isSeen ? (
        <ConfirmButton size="s" icon="player-play" words={words} onConfirm={fire} />
      ) : (
        <Button size="s" icon="player-play" onClick={fire}>
          {words}
        </Button>
      )}
      <p className="ui-section-hint">{t('control.raceDay.popout.hint')}</p>
    </PanelSection>
  );
}
