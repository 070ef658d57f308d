/*
 * Lets the operator choose and style the sting of each moment, as changes that wait instead of
 * going on air. It puts a staged scene store into context, and the components below read and write
 * through that. The tabs set the moment in stingStage, which the stage bar reads too, so both show
 * the same one. Which tools appear follows from the kind of sting that the moment plays.
 */
import equal from 'fast-deep-equal';
import { isFlagMoment, type StingKind } from '#common/domain/stings.ts';
import { SceneStoreContext } from '../../../core/scene/sceneStore.ts';
import { useSceneControls } from '../../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { pluralText } from '../../../core/texts/translate.ts';
import { useLanguage, useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Line } from '../../../core/ui/Line.tsx';
import { PanelSection } from '../../../core/ui/PanelSection.tsx';
import { Tabs, tabPanel } from '../../../core/ui/Tabs.tsx';
import { Toggle } from '../../../core/ui/Toggle.tsx';
import { stingMoments } from '../../../logic/stings/designStings.ts';
import { type StingOverlay, stingOfMoment } from '../../../logic/stings/stingPlay.ts';
import { useLook, useLookEditor } from '../../look/lookEditor.ts';
import { usePublishTarget } from '../../look/publishTarget.ts';
import { stagedChanges } from '../../publish/look/stagedChanges.ts';
import { useStore } from '../../state/store.ts';
import { BandTools } from './BandTools.tsx';
import { DesignTools } from './DesignTools.tsx';
import { StingChoices } from './StingChoices.tsx';
import { StingTimeline } from './StingTimeline.tsx';
import { showMoment, stingStage } from './stingStage.ts';
import { TakeoverTools } from './TakeoverTools.tsx';
import { useStagedStings, useStingDesigns } from './useStingLook.ts';
import './stingsTexts.ts';
import './stings.css';

const TABS = 'ls-moments';

/** Which sting plays at each moment, and how it looks. All of it waits, and goes on air with the look. */
export function StingsPanel({ overlay }: { overlay: StingOverlay }) {
  const t = useTranslate();
  // This hook runs above the provider, so it must not read the scene here; whatever needs the
  // staged scene belongs in a component inside it. The chosen moment is no part of the scene.
  const moment = useStore(stingStage, ({ moments }) => moments[overlay]);
  return (
    <SceneStoreContext value={useStagedStings()}>
      <PanelSection title={t('control.studio.stings.title')} hint={t('control.studio.stings.sub')}>
        <Waiting />
        <Tabs
          id={TABS}
          label={t('control.studio.stings.moments')}
          className="ls-tabs"
          value={moment}
          tabs={stingMoments[overlay].map((value) => ({
            value,
            label: t(`control.studio.stings.moment.${value}`),
          }))}
          onChange={(next) => showMoment(overlay, next)}
        />
        <div {...tabPanel(TABS)}>
          <Moment key={moment} moment={moment} />
        </div>
      </PanelSection>
    </SceneStoreContext>
  );
}

/**
 * The keys are the plural forms that pluralText picks from for the language.
 */
const pendingKeys = { one: 'control.studio.stings.pendingOne', other: 'control.studio.stings.pending' };

/** How much waits to go on air. Its line keeps its place. */
function Waiting() {
  const t = useTranslate();
  const language = useLanguage();
  const editor = useLookEditor();
  // Only the sting part of what is staged is read, so changes of other kinds do not add to the
  // count.
  const sting = useLook((_, { history }) => history.now.staged.sting);
  const count = sting ? stagedChanges({ sting }, t).length : 0;
  const target = usePublishTarget();
  // Stages everything except the sting part again, so other waiting changes survive. It reads the
  // state at the click, as more may have been staged since the last render.
  const discard = () => {
    const { sting: _, ...others } = editor.get().history.now.staged;
    editor.stage(others);
  };
  return (
    <>
      <div className="ls-waiting">
        <span role="status">
          {count > 0 ? pluralText(language, count, pendingKeys) : t('control.studio.stings.upToDate')}
        </span>
        <Button size="s" kind="quiet" disabled={count === 0} onClick={discard}>
          {t('control.studio.stings.discard')}
        </Button>
      </div>
      {count > 0 && target?.kind === 'league' && (
        <p className="ui-section-hint">
          {t('control.studio.stings.pendingOffAir', { name: target.entry.league.name })}
        </p>
      )}
    </>
  );
}

/**
 * Puts together the switch, the choices, the tools and the timeline of one moment. The panel gives
 * it the moment as key, so a change of tab mounts it anew and no local state, such as an upload
 * error, passes to the next moment. The takeover tools have the preset's id as key for the same
 * reason.
 */
function Moment({ moment }: { moment: StingKind }) {
  const t = useTranslate();
  const { setters } = useSceneControls();
  // Fetched once here and handed to the choices, the design tools and the timeline, so that all
  // three work from the same graphics.
  const designs = useStingDesigns();
  const played = useSceneValue((config) => stingOfMoment(config, moment), equal);
  // Only an explicit false switches a flag moment off; a missing entry counts as on. Other moments
  // have no switch and always count as on.
  const isOn = useSceneValue(
    ({ flagStings }) => !isFlagMoment(moment) || flagStings.moments[moment]?.enabled !== false,
  );
  return (
    <>
      {isFlagMoment(moment) && (
        <Line label={t('control.studio.stings.on')} size="s">
          <Toggle
            on={isOn}
            onChange={(enabled) => setters.setFlagStings({ moments: { [moment]: { enabled } } })}
          />
        </Line>
      )}
      <StingChoices moment={moment} designs={designs} />
      <section className="ls-part">
        {played.kind === 'takeover' ? (
          <TakeoverTools key={played.preset.id} preset={played.preset} />
        ) : played.kind === 'design' ? (
          <DesignTools entry={played.design} designs={designs} />
        ) : (
          <BandTools moment={moment} />
        )}
      </section>
      {!isFlagMoment(moment) && <StingTimeline moment={moment} covers={designs.covers} />}
    </>
  );
}
