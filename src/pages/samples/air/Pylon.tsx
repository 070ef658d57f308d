/*
 * Draws the head of the pylon tower in two styles and every kind of wipe twice, with a cloth and
 * without. Both take the leader from the live standings, but the race itself is fixed, so that
 * stages, cautions and laps left have something to show. For the head, the settings and the
 * session first give the texts, these then give the model, and the progress bar needs all of them.
 */
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { useTopic, useTopicPayload } from '../../core/live/topicHooks.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { pylonHeaderModel } from '../../overlays/timing/pylon/head/headerModel.ts';
import { pylonHeaderTexts } from '../../overlays/timing/pylon/head/headerTexts.ts';
import { PylonProgressBar } from '../../overlays/timing/pylon/head/PylonProgressBar.tsx';
import { pylonProgressText } from '../../overlays/timing/pylon/head/pylonProgressText.ts';
import { PylonTakeover } from '../../overlays/timing/pylon/wipes/PylonTakeover.tsx';
import { pylonWipeInfo } from '../../overlays/timing/pylon/wipes/wipeInfo.ts';
import { wipeKinds } from '../../overlays/timing/pylon/wipes/wipeKinds.ts';

/**
 * A race in its middle: 60 laps with 25 to go means 35 are done, which lies between the stage ends
 * at 20 and 40. Hence one stage result, that of stage 1. The caution run of 5 laps matches
 * lapsUnderCaution; keep such pairs in step when changing a number.
 */
const race = {
  ...demoTopicPayload.session,
  sessionLapsTotal: 60,
  sessionLapsScheduled: 60,
  sessionLapsRemaining: 25,
  stageBoundariesFrozen: [20, 40],
  stageResults: [
    {
      stage: 1,
      endLap: 20,
      top: [{ position: 1, custId: 1, name: 'Dag Pellworth', carNumber: '10', country: null }],
    },
  ],
  raceStats: {
    lapsUnderCaution: 5,
    leadChanges: 4,
    leaders: [],
    countedFromLap: 1,
    lapRuns: [
      { kind: 'green' as const, laps: 20 },
      { kind: 'caution' as const, laps: 5 },
    ],
  },
};

/** The head of the pylon tower in both styles. */
export function PylonHeads() {
  return (
    <div style={{ display: 'flex', flexWrap: 'wrap', gap: 16 }}>
      <Head towerStyle="classic" />
      <Head towerStyle="broadcast" />
    </div>
  );
}

function Head({ towerStyle }: { towerStyle: 'classic' | 'broadcast' }) {
  const t = useTranslate();
  // The live session only decides whether a head is drawn; its content is replaced by the fixed
  // race. With no session payload the head stays away.
  const session = useTopicPayload('session') ? race : null;
  const leader = useTopic('standings', ({ cars }) => cars[0]);
  // Must stay below the hooks, as React needs them called in the same order on every render.
  if (!session) return null;
  // Built on the default ovalPylon settings and not on the surrounding config, so the two heads
  // differ only in towerStyle.
  const settings = {
    ...defaultSceneConfig.ovalPylon,
    towerStyle,
    eventTitle: 'Harbour 60',
    progressBar: { enabled: true, showLabel: true, heightPx: 14 },
  };
  // The same settings and session must go to the texts, the model and the bar, or these would tell
  // of different races.
  const texts = pylonHeaderTexts(settings, session);
  const model = pylonHeaderModel(
    {
      session,
      settings,
      texts,
      flag: 'green',
      leader,
      finishSeen: false,
      resultsLatched: false,
      isRestart: false,
      lapLines: false,
      lapsToGoFrom: 0,
    },
    t,
  );
  // The room of 336 is 24 less than the width of the card, so change both together.
  return (
    <div className="air-card" style={{ width: 360, background: 'var(--strip)' }}>
      <PylonProgressBar
        settings={settings}
        session={session}
        flag="green"
        leader={leader}
        texts={texts}
        model={model}
        room={336}
      />
    </div>
  );
}

/** The wipes of a race, with a waving flag and without. */
export function PylonWipes() {
  const t = useTranslate();
  const car = useTopic('standings', ({ cars }) => cars[0]);
  const labels = pylonProgressText(t, {});
  // Without a leader there is no winner, and the wipes are still drawn with null in its place.
  const winner = car ? { num: car.carNumber, name: car.driverName, artUrls: [] } : null;
  // One row with a cloth of speed 1 and one with null. Each wipe is given the phase 'hold', and
  // kind and phase go both to the state and to pylonWipeInfo, so that picture and words belong
  // together.
  return [{ speed: 1 }, null].map((cloth, index) => (
    <div key={index} style={{ display: 'flex', flexWrap: 'wrap', gap: 16 }}>
      {wipeKinds.map((kind) => (
        <div key={kind} className="air-card" style={{ position: 'relative', width: 300, height: 420 }}>
          <PylonTakeover
            state={{ kind, phase: 'hold', n: 1 }}
            variant="strobe"
            stripText=""
            info={pylonWipeInfo(t, { kind, phase: 'hold' }, { labels, leaderLap: 34, lapsTotal: 60, winner })}
            cloth={cloth}
          />
        </div>
      ))}
    </div>
  ));
}
