/*
 * Lays out the cards below the tower, those that share the dock and those with a place of their
 * own, and the keys that run the tower live. Which dock cards are empty is worked out once and
 * handed to both the cards and the key for the next one, so the two agree on what can be fired.
 * All of it needs a pylon; otherwise a notice is shown.
 */
import type { DockKind } from '#common/domain/scene/ovalPylon/cardAuto.ts';
import { useSceneControls } from '../../../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { Button } from '../../../../core/ui/Button.tsx';
import { Line } from '../../../../core/ui/Line.tsx';
import { dockKinds, dockNameKey } from '../../../../forms/tower/dockKinds.ts';
import { PylonRotationControls } from '../../../../forms/tower/PylonRotationControls.tsx';
import { nextDockKind } from '../../../../logic/tower/pylonDockRules.ts';
import { StudioCard } from '../../StudioCard.tsx';
import { TowerOff } from '../../shell/TowerOff.tsx';
import { useTowerLook } from '../../useTowerLook.ts';
import { Elsewhere } from '../Elsewhere.tsx';
import { DockCard } from './DockCard.tsx';
import { RaceInfoCard, RaceRecapCard } from './OwnCards.tsx';
import { useEmptyDocks } from './useEmptyDocks.ts';
import '../sectionTexts.ts';
import '../sections.css';

/** What stands below the tower, and which of its pages. */
export function TowerCards() {
  // The check stands outside Cards so that its hooks, among them the one that gathers the content
  // of all docks, don't run without a pylon.
  return useTowerLook().isPylon ? <Cards /> : <TowerOff />;
}

function Cards() {
  const t = useTranslate();
  const empty = useEmptyDocks();
  return (
    <>
      <StudioCard textKey="control.jask.tower.cards" wide>
        <h4 className="form-head">{t('control.jask.tower.dock')}</h4>
        <p className="jask-small">{t('control.jask.tower.dockNote')}</p>
        {dockKinds.map((kind) => (
          <DockCard key={kind} kind={kind} isEmpty={empty.has(kind)} />
        ))}
        <h4 className="form-head">{t('control.jask.tower.own')}</h4>
        <p className="jask-small">{t('control.jask.tower.ownNote')}</p>
        <RaceInfoCard />
        <RaceRecapCard />
      </StudioCard>
      <StudioCard textKey="control.jask.towerLive" wide>
        <div className="form-rows jask-live">
          <PylonRotationControls />
          <DockTurn empty={empty} />
        </div>
        <Elsewhere textKey="control.jask.race.towerSetup" section="tower-variants" />
      </StudioCard>
    </>
  );
}

/** The next card below the tower, without looking for it. */
function DockTurn({ empty }: { empty: ReadonlySet<DockKind> }) {
  const t = useTranslate();
  const { setters, actions } = useSceneControls();
  // The whole dock is read, as the next kind depends on its state; the clear key drops both fire
  // and held, whichever kinds they name.
  const dock = useSceneValue((config) => config.ovalPylon.dock);
  // A kind qualifies if it is offered in dockKinds and isn't empty. With none left the key is
  // locked and has no tooltip; otherwise the tooltip names the card that a press will call.
  const next = nextDockKind(dock, (kind) => dockKinds.includes(kind) && !empty.has(kind));
  return (
    <Line label={t('control.jask.towerLive.card')}>
      <Button
        disabled={!next}
        title={next ? t(dockNameKey(next)) : undefined}
        onClick={() => next && actions.fireDock(next)}
      >
        {t('control.jask.towerLive.next')}
      </Button>
      <Button
        disabled={!dock.fire && !dock.held}
        onClick={() => setters.setOvalPylon({ dock: { fire: null, held: null } })}
      >
        {t('control.jask.tower.clear')}
      </Button>
    </Line>
  );
}
