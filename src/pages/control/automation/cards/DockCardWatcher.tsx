/*
 * Connects the automation engine to the live page: messages from the hub, new fastest laps and a
 * timer go in, and the cards that come out are fired through the scene controls. Each call gets
 * the configuration and the service time of that moment. The engine lives as long as the effect,
 * and its memory goes with it.
 */
import { useEffect } from 'react';
import type { AutoCard } from '#common/domain/scene/ovalPylon/cardAuto.ts';
import { getOverlayHubClient } from '../../../core/live/pageClient.ts';
import { serviceNow } from '../../../core/live/serviceClock.ts';
import { getSceneStore } from '../../../core/scene/sceneStore.ts';
import { type SceneControls, useSceneControls } from '../../../core/scene/useSceneConfig.ts';
import { useRaceInfoAutoShow } from '../../../logic/boards/useRaceInfoAutoShow.ts';
import { fastestLapTracker } from '../../../logic/race/fastestLapTracker.ts';
import { AutomationEngine } from './AutomationEngine.ts';
import { isDockCard } from './cardRules.ts';

const PUMP_MS = 1000;

/** Brings up cards by themselves. Shows nothing. */
export function DockCardWatcher() {
  useDockCardAutomation();
  useRaceInfoAutoShow();
  return null;
}

function useDockCardAutomation(): void {
  const controls = useSceneControls();
  // New controls build a new engine, with an empty queue and no memory of flags or sessions.
  useEffect(() => {
    const client = getOverlayHubClient();
    const store = getSceneStore();
    const engine = new AutomationEngine();
    const context = () => ({ config: store.read(), nowMs: serviceNow() });
    const show = (cards: readonly AutoCard[]) => applyDockCards(cards, controls);
    const newestLap = () => fastestLapTracker.getEvents()[0]?.id ?? null;
    // The first lap told is never news. Telling it before the subscription keeps a lap that
    // already stands from calling a card.
    engine.onFastestLap(newestLap(), context());
    const timer = setInterval(() => show(engine.pump(context())), PUMP_MS);
    const stops = [
      // The configuration is only up to date while somebody follows it.
      store.subscribe(() => {}),
      client.on('liveData', ({ flag }) => show(engine.onFlag(flag, context()))),
      client.on('session', (session, { sessionTime }) => {
        const stageCount = session.stageResults?.length ?? 0;
        // A session without a time of its own takes the one that comes with the message; intervals
        // and the battle cooldown count on it.
        const seen = { ...session, sessionTime: session.sessionTime ?? sessionTime, stageCount };
        show(engine.onSession(seen, context()));
      }),
      client.on('standings', ({ cars }) => {
        const kind = client.lastPayload('session')?.sessionKind ?? 'practice';
        show(engine.onStandings(cars, kind, context()));
      }),
      fastestLapTracker.subscribe(() => show(engine.onFastestLap(newestLap(), context()))),
    ];
    return () => {
      // Both the timer and the subscriptions have to end, or an old engine would go on firing
      // cards beside the new one.
      clearInterval(timer);
      for (const stop of stops) stop();
    };
  }, [controls]);
}

/** The same as the operator's keys do. */
function applyDockCards(cards: readonly AutoCard[], { setters, actions }: SceneControls): void {
  // Several cards can come at once, but at most one is for the dock. What is neither a dock card
  // nor the race information is the recap, which is fired by a time stamp.
  for (const card of cards) {
    if (isDockCard(card)) actions.fireDock(card);
    else if (card === 'raceInfo') setters.setRaceInfo({ active: true });
    else setters.setOvalPylon({ raceRecapShow: { fire: serviceNow() } });
  }
}
