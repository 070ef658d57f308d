/*
 * Lets the race-day settings of one graphic be edited as part of the look. The forms are the usual
 * ones, but Staged puts another scene store around them, so what they change lands in the editor's
 * staged changes under `raceDay`. Each entry there carries the overlay it came from in `from`. The
 * count in the title and the discard button both go by that field, so they leave the entries of
 * other graphics alone.
 */
import equal from 'fast-deep-equal';
import { useMemo, useState } from 'react';
import { hasScreenRegion, regionRule } from '#common/domain/regions.ts';
import { getSceneStore, SceneStoreContext } from '../../../core/scene/sceneStore.ts';
import { useSceneControls } from '../../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { pluralText } from '../../../core/texts/translate.ts';
import { useLanguage, useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Disclosure } from '../../../core/ui/Disclosure.tsx';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { RehearsalContext } from '../../../core/ui/rehearsal.ts';
import { OverlayQuickSettings } from '../../../forms/quick/OverlayQuickSettings.tsx';
import { overlayFormOf } from '../../../forms/quick/overlayForms.ts';
import { quickSettingsOf } from '../../../forms/quick/quickSettingsTable.ts';
import { useLook, useLookEditor } from '../../look/lookEditor.ts';
import { createStagedScene } from '../../look/staged.ts';
import { RegionAreaPicker } from '../../rules/regions/RegionAreaPicker.tsx';
import type { StagedChanges } from '../../state/look.ts';
import './sceneTexts.ts';

const pendingKeys = { one: 'control.studio.raceDay.pendingOne', other: 'control.studio.raceDay.pending' };

/** What an operator sets of the graphic on race day. Here it waits, and goes on air with the look. */
export function RaceDaySettings({ overlayKey }: { overlayKey: string }) {
  const t = useTranslate();
  const language = useLanguage();
  const editor = useLookEditor();
  const [isOpen, setOpen] = useState(false);
  // Read from the present state of the history, so the count follows undo and redo as well as new
  // changes.
  const waiting = useLook((_, { history }) => pendingOf(history.now.staged, overlayKey));
  const hasSettings = quickSettingsOf(overlayKey).length > 0 || overlayFormOf(overlayKey) !== null;
  const hasRegion = hasScreenRegion(overlayKey);
  // A graphic with neither quick settings, nor a form, nor a screen region gets no section at all.
  // This stands after the hooks, because React needs the same hooks to run on every render.
  if (!hasSettings && !hasRegion) return null;
  const state =
    waiting > 0 ? pluralText(language, waiting, pendingKeys) : t('control.studio.raceDay.stagedTag');
  return (
    <section className="sc-race-day">
      <Disclosure
        title={`${t('control.te.studio.raceDaySettings')} · ${state}`}
        hint={t('control.studio.raceDay.stagedNote')}
        open={isOpen}
        onToggle={setOpen}
      >
        {waiting > 0 && (
          <Button
            size="s"
            icon="arrow-back-up"
            onClick={() => editor.stage(withoutPending(editor.get().history.now.staged, overlayKey))}
          >
            {t('control.studio.raceDay.discard')}
          </Button>
        )}
        <Staged overlayKey={overlayKey}>
          {hasSettings && <OverlayQuickSettings overlayKey={overlayKey} inStudio />}
          {hasRegion && <RegionPane overlayKey={overlayKey} />}
        </Staged>
      </Disclosure>
    </section>
  );
}

/** Shows what waits to go on air with the look; all forms below it add to that in place of changing the show. */
export function Staged({ overlayKey, children }: { overlayKey?: string; children: React.ReactNode }) {
  const editor = useLookEditor();
  // The staged store is kept between renders and made anew only for another editor or overlay;
  // otherwise the forms below would be given a new store on each render.
  const staged = useMemo(
    () => createStagedScene(editor, 'raceDay', getSceneStore(), overlayKey),
    [editor, overlayKey],
  );
  return (
    <SceneStoreContext value={staged}>
      {/* Some of what these forms do reaches the running show at once: a pointer may not do that. */}
      <RehearsalContext value={null}>{children}</RehearsalContext>
    </SceneStoreContext>
  );
}

function RegionPane({ overlayKey }: { overlayKey: string }) {
  const t = useTranslate();
  const { setters } = useSceneControls();
  // Compared by content, so a rule that is built anew with the same values does not count as a
  // change.
  const rule = useSceneValue((config) => regionRule(config, overlayKey), equal);
  return (
    <PanelSection title={t('control.studio.region.title')} hint={t('control.studio.region.liveHint')}>
      <RegionAreaPicker rule={rule} onChange={(claim) => setters.setRegionRule(overlayKey, claim)} />
    </PanelSection>
  );
}

/**
 * Counts entries, not single settings: an area and a cut-in that share one entry count as 1. A
 * look without `raceDay` counts as 0.
 */
function pendingOf({ raceDay = {} }: StagedChanges, overlayKey: string): number {
  return Object.values(raceDay).filter(({ from }) => from === overlayKey).length;
}

/**
 * Builds a new object and leaves the given one as it was, since that one belongs to the history.
 */
function withoutPending({ raceDay = {}, ...others }: StagedChanges, overlayKey: string): StagedChanges {
  const kept = Object.entries(raceDay).filter(([, { from }]) => from !== overlayKey);
  // With nothing kept, `raceDay` is left out altogether and not set to an empty object. If two
  // entries come from this overlay and one from another, that one stays and the key with it.
  return { ...others, ...(kept.length > 0 && { raceDay: Object.fromEntries(kept) }) };
}
