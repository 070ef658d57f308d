/*
 * Draws one foldable card for a kind of dock card, with its switch, its keys and its settings.
 * What the card shows is read from the scene's dock: the kinds switched on, the one fired and the
 * one held. Presses go back there through the scene's setters and actions, and the new state comes
 * round by the next render. The dock has a single place for a fired and a single place for a held
 * card, so calling one kind affects the others.
 */
import { useMemo } from 'react';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { DOCK_KINDS, type DockKind, normaliseCardAuto } from '#common/domain/scene/ovalPylon/cardAuto.ts';
import { useSceneStore } from '../../../../core/scene/sceneStore.ts';
import { useSceneControls } from '../../../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../../../core/texts/useTranslate.ts';
import { Button } from '../../../../core/ui/Button.tsx';
import { Toggle } from '../../../../core/ui/Toggle.tsx';
import { Turns } from '../../../../core/ui/Turns.tsx';
import { FormRows } from '../../../../forms/kit/FormRows.tsx';
import { towerCardAutoSummary } from '../../../../forms/raceCards/cardAutoRows.ts';
import { dockCardRows } from '../../../../forms/tower/DockCardRules.tsx';
import { dockNameKey } from '../../../../forms/tower/dockKinds.ts';
import { FoldedCard } from '../FoldedCard.tsx';
import { OverlaySettings } from '../OverlaySettings.tsx';

/** The graphic whose look the card has. */
const lookOf: Readonly<Record<DockKind, OverlayKey>> = {
  chaseTop: 'championship-hero',
  chaseBubble: 'championship-bubble',
  spotlight: 'ones-to-watch',
  fastestLaps: 'fastest-lap',
  pitStops: 'stayed-out',
  stayedOut: 'stayed-out',
  telemetry: 'telemetry',
};

/** A card below the tower: called for a while, held, or taken off. */
export function DockCard({ kind, isEmpty }: { kind: DockKind; isEmpty: boolean }) {
  // isEmpty comes from outside and locks the fire key alone; holding an empty card stays possible,
  // so that it can wait for its content.
  const t = useTranslate();
  const store = useSceneStore();
  const { setters, actions } = useSceneControls();
  const { items, fire, held, cards } = useSceneValue((config) => config.ovalPylon.dock);
  const isOn = items.includes(kind);
  // The hold key stays usable while the card is held, even if it has been switched off meanwhile;
  // otherwise it could not be let go here.
  const isHeld = held === kind;
  // The clear key sends null just for the fields that name this kind. Clearing a fired card thus
  // leaves another kind's hold in place, and the other way round.
  const isFired = fire?.kind === kind;
  const name = t(dockNameKey(kind));
  const turn = (on: boolean) => {
    // Read from the store at the press, not from the last render, so that two quick changes don't
    // undo each other.
    const now = store.read().ovalPylon.dock.items;
    // The whole list is built anew from DOCK_KINDS, which gives a fixed order without duplicates.
    // With spotlight and telemetry on, turning spotlight off leaves telemetry alone.
    const next = DOCK_KINDS.filter((one) => (one === kind ? on : now.includes(one)));
    return setters.setOvalPylon({ dock: { items: next } });
  };
  return (
    <FoldedCard
      title={name}
      summary={
        isEmpty
          ? t('control.jask.tower.empty')
          : towerCardAutoSummary(t, normaliseCardAuto(kind, cards[kind]))
      }
      lead={<Toggle label={name} words={['', '']} on={isOn} onChange={turn} />}
      keys={
        <CardKeys name={name}>
          <Button
            disabled={!isOn || isEmpty}
            title={isOn ? undefined : t('control.jask.tower.offTitle')}
            onClick={() => actions.fireDock(kind)}
          >
            {t('control.jask.tower.fire')}
          </Button>
          <Button
            on={isHeld}
            disabled={!isOn && !isHeld}
            onClick={() => actions.holdDock(isHeld ? null : kind)}
          >
            <Turns
              words={[t('control.jask.tower.hold'), t('control.jask.tower.letGo')]}
              now={isHeld ? 1 : 0}
            />
          </Button>
          <Button
            disabled={!isFired && !isHeld}
            onClick={() =>
              setters.setOvalPylon({
                dock: { ...(isFired && { fire: null }), ...(isHeld && { held: null }) },
              })
            }
          >
            {t('control.jask.tower.clear')}
          </Button>
        </CardKeys>
      }
      body={() => <DockCardBody kind={kind} />}
    />
  );
}

/** What calls a card: large, for they are pressed while the race is on. */
export function CardKeys({ name, children }: { name: string; children: React.ReactNode }) {
  // The card's name goes into the group's label, since the keys have the same words on every card.
  const t = useTranslate();
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset can't stand in a row of keys.
    <span role="group" aria-label={t('control.jask.tower.keys', { name })} className="jask-card-keys">
      {children}
    </span>
  );
}

function DockCardBody({ kind }: { kind: DockKind }) {
  const t = useTranslate();
  const store = useSceneStore();
  // The rows get a function that reads the store when called, not a config of this moment. They
  // can therefore stay the same until the kind changes.
  const rows = useMemo(() => dockCardRows(kind, () => store.read()), [kind, store]);
  return (
    <>
      <FormRows overlayKey="leaderboard" rows={rows} />
      <div>
        <h4 className="form-head">{t('control.jask.tower.look')}</h4>
        <OverlaySettings overlay={lookOf[kind]} />
      </div>
    </>
  );
}
