/*
 * Shows the timing of a chosen design and offers to bring it up to date. The scene keeps a
 * measured copy of the graphic's times, and this compares that copy with a new measurement of the
 * graphic itself. When they differ, a button writes the new measurement into the scene's designs.
 */
import type { DesignSting } from '#common/domain/scene/stings/designs.ts';
import { useSceneStore } from '../../../core/scene/sceneStore.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { coversPicture, designStingOf } from '../../doc/stingTiming.ts';
import { withDesign } from '../../look/stingEdits.ts';
import { useSeconds } from '../../style/motion/useSeconds.ts';
import type { StingDesigns } from './useStingLook.ts';

interface Props {
  entry: DesignSting;
  designs: StingDesigns;
}

/** When a graphic of the operator's own covers the picture. It was measured when the graphic was chosen. */
export function DesignTools({ entry, designs }: Props) {
  const t = useTranslate();
  const store = useSceneStore();
  const seconds = useSeconds(1);
  // Undefined while the graphics are still loading as well as when the graphic is gone. That is
  // why the missing notice below also waits for designs.ready, and why the name falls back to the
  // stored entry and then to its id.
  const doc = designs.docs.find(({ id }) => id === entry.id);
  const fresh = doc && designStingOf(doc);
  // One differing time is enough: with equal cover times, a stored duration of 3000 against a
  // measured 3200 is stale. A changed name alone is not.
  const isStale =
    fresh !== undefined &&
    (['durationMs', 'coverStartMs', 'coverEndMs'] as const).some((time) => fresh[time] !== entry[time]);
  const s = seconds(entry.durationMs);
  const times = { s, start: seconds(entry.coverStartMs), end: seconds(entry.coverEndMs) };
  return (
    <>
      <b>{doc?.name || entry.name || entry.id}</b>
      <p className="ui-section-hint">
        {doc && !coversPicture(doc)
          ? t('control.studio.stings.designTimingNoCover', { s })
          : t('control.studio.stings.designTiming', times)}
      </p>
      {designs.ready && !doc && <p role="status">{t('control.studio.stings.designMissing')}</p>}
      {isStale && (
        <div className="ls-watch">
          <span role="status">
            {t('control.studio.stings.designStale', { s: seconds(fresh.durationMs) })}
          </span>
          <Button
            size="s"
            onClick={() => {
              // Read at the click and not at render, so that the new entry is put into the list as
              // it is now.
              const { designs: known } = store.read().stings;
              store.change({ stings: { designs: withDesign(known, fresh) } });
            }}
          >
            {t('control.studio.stings.designRefresh')}
          </Button>
        </div>
      )}
    </>
  );
}
