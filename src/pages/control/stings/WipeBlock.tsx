/*
 * Sets up the sting for one direction, into a replay or back to live. The way picks the config
 * key, the texts and the clips on offer, and the rewind field exists for replays alone. Changes go
 * out as patches to the media section, and what is shown is read back from the scene.
 */
import type { MediaItem } from '#common/domain/scene/media/item.ts';
import { useSceneControls } from '../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Check } from '../../core/ui/Check.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { PanelBlock } from '../../core/ui/PanelBlock.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { mediaStingFor } from '../../logic/stings/stingItems.ts';
import { LeadField } from './MsField.tsx';
import { stingOptions } from './stingOptions.ts';

const MAX_REWIND_SEC = 30;
/**
 * In milliseconds, while the rewind limit above is in seconds. The lead is capped when it is
 * written, the rewind by its field.
 */
const MAX_LEAD_MS = 3000;

const texts = {
  replay: {
    title: 'control.stings.replayWipe',
    armTitle: 'control.stings.replayArmTitle',
    first: 'control.stings.firstReplaySting',
    stingTitle: 'control.stings.replayStingTitle',
    leadTitle: 'control.stings.replayLeadTitle',
  },
  live: {
    title: 'control.stings.liveWipe',
    armTitle: 'control.stings.liveArmTitle',
    first: 'control.stings.firstLiveSting',
    stingTitle: 'control.stings.liveStingTitle',
    leadTitle: 'control.stings.liveLeadTitle',
  },
};

/** The sting that covers the cut into a replay, or back. */
export function WipeBlock({ way }: { way: 'replay' | 'live' }) {
  const t = useTranslate();
  const { setMedia } = useSceneControls().setters;
  const media = useSceneValue((config) => config.media);
  const stings = useSceneValue((config) => config.stings);
  const key = way === 'replay' ? 'replaySting' : 'liveSting';
  const { armed, stingId, leadMs } = media[key];
  // Armed, yet mediaStingFor finds nothing to play. This replaces the armed summary with a warning
  // and adds a note, so a tick alone isn't mistaken for a working sting.
  const lacksSting = useSceneValue((config) => armed && !mediaStingFor(config, way));
  const state = armed ? 'control.stings.armed' : 'control.stings.notArmed';
  // Sends only the changed fields under this way's key, so the other direction isn't part of the
  // patch.
  const set = (change: { armed?: boolean; stingId?: string | null; leadMs?: number }) =>
    setMedia({ [key]: change });

  const clips = media.items.filter(({ role }) => role === 'sting');
  // Clips marked for this way are preferred, but if none is marked all sting clips are offered.
  // With three clips and one marked replayIn, the replay list holds that one; with no marks it
  // holds all three.
  const marked = clips.filter((clip: MediaItem) => (way === 'replay' ? clip.replayIn : clip.replayOut));
  // The extra first option has an empty value and is stored as a null stingId. An emptied lead
  // field counts as 0, and a lead of 4500 is stored as 3000.
  const options = stingOptions(marked.length > 0 ? marked : clips, stings, t);
  const { title, armTitle, first, stingTitle, leadTitle } = texts[way];
  return (
    <PanelBlock
      id={`stings.${way}`}
      title={t(title)}
      summary={t(lacksSting ? 'control.stings.noneChosen' : state)}
      defaultOpen
    >
      <span title={t(armTitle)}>
        <Check checked={armed} onChange={(next) => set({ armed: next })}>
          {t('control.stings.armed')}
        </Check>
      </span>
      <Line label={t('control.stings.sting')} tip={t(stingTitle)}>
        <Select
          size="s"
          value={stingId ?? ''}
          options={[{ value: '', label: t(first) }, ...options]}
          onChange={(next) => set({ stingId: next || null })}
        />
      </Line>
      {lacksSting && <p className="stg-note">{t('control.stings.noneChosenNote')}</p>}
      {way === 'replay' && (
        <Line label={t('control.stings.replayRewind')} tip={t('control.stings.replayRewindTitle')}>
          <NumberField
            size="s"
            value={media.replaySting.rewindSec}
            min={0}
            max={MAX_REWIND_SEC}
            unit={t('control.stings.unit.s')}
            onCommit={(rewindSec) => setMedia({ replaySting: { rewindSec } })}
          />
        </Line>
      )}
      <LeadField
        label={t('control.stings.revealLead')}
        title={t(leadTitle)}
        value={leadMs}
        onChange={(ms = 0) => set({ leadMs: Math.min(MAX_LEAD_MS, ms) })}
      />
    </PanelBlock>
  );
}
