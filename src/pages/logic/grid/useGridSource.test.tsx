/*
 * Renders the grid hook under overridden scene settings and live data, and reads its whole result
 * back as one line of text. Every case runs in session 2 of the same event with one finished heat,
 * so the operator's pick alone decides between the live field and the heat.
 */
import { expect, test } from 'vitest';
import type { SessionResult } from '#common/domain/live/raceRecords.ts';
import { mergeSceneConfig } from '#common/domain/scene/mergeSceneConfig.ts';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { resultRow } from '../../../../tests/lib/resultRow.ts';
import { simCar } from '../../../../tests/lib/simCar.ts';
import { show } from '../../../../tests/setup/show.tsx';
import { demoTopicPayload } from '../../core/live/demoPayloads.ts';
import { LiveDataOverrideContext } from '../../core/live/LiveDataOverrideContext.ts';
import { SceneConfigOverrideContext } from '../../core/scene/SceneConfigOverrideContext.ts';
import { useGridSource } from './useGridSource.ts';

const live = [simCar(0), simCar(1), simCar(2)];
const rows = [resultRow(1), resultRow(2), resultRow(3)];
const heat: SessionResult = { sessionNum: 1, label: 'HEAT 1', kind: 'race', current: false, rows };

function Grid() {
  const { cars, picked, auto, pickInvert } = useGridSource(live);
  // Compared by identity: without a picked grid the hook hands back the very array it was given,
  // not a copy.
  const isLive = cars === live;
  // join writes null and undefined as empty strings, so an unpicked grid gives "live  live " with
  // a double space and one at the end.
  return [isLive ? 'live' : cars.map((car) => car.carIdx).join(''), picked, auto, pickInvert?.places].join(
    ' ',
  );
}

test.each([
  ['without a pick', null, 'live  live '],
  ['with a heat picked', { subSessionId: 7, whileSessionNum: 2, sessionNum: 1 }, '102 HEAT 1 live 2'],
  ['with a session without results', { subSessionId: 7, whileSessionNum: 2, sessionNum: 0 }, 'live  live '],
  [
    'with a pick made in an earlier session',
    { subSessionId: 7, whileSessionNum: 1, sessionNum: 1 },
    'live  live ',
  ],
])('%s the grid is "%s"', (_, sourcePick, text) => {
  const config = mergeSceneConfig(defaultSceneConfig, { grid: { sourcePick, invert: { feature: 2 } } });
  // The empty roundResults still marks a heat event, since Boolean([]) is true.
  const session = { ...demoTopicPayload.session, subSessionId: 7, sessionNum: 2, roundResults: [] };
  const { host } = show(
    <SceneConfigOverrideContext value={config}>
      <LiveDataOverrideContext value={{ session, results: { sessionResults: [heat] } }}>
        <Grid />
      </LiveDataOverrideContext>
    </SceneConfigOverrideContext>,
  );
  expect(host.textContent).toBe(text);
});
