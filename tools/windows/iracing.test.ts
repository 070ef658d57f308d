// The whole system beside a made-up iRacing, as on the machine of a broadcast.
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { expect, onTestFinished, test } from 'vitest';
import { WebSocket } from 'ws';
import { decodeFrame, encodeFrame } from '#common/domain/live/codec.ts';
import type { DirectorPayload, StandingsPayload, TopicEnvelope } from '#common/domain/live/payloads.ts';
import { startSystem } from '../../tests/lib/startSystem.ts';

/**
 * The fourth channel, "ipc", ties the simulator to this process: it exits on "disconnect", so it
 * doesn't outlive a test run that breaks off. Its output is gathered from the start, so that
 * commands can be looked for later.
 */
function startSimulator(moment: string) {
  const options = { stdio: ['ignore', 'pipe', 'inherit', 'ipc'] } as const;
  const child = spawn(process.execPath, ['tools/windows/simulator.ts', '60', moment], {
    ...options,
    stdio: [...options.stdio],
  });
  const simulator = { output: '', end: () => child.kill() };
  child.stdout?.setEncoding('utf8').on('data', (text: string) => {
    simulator.output += text;
  });
  onTestFinished(() => void child.kill());
  return simulator;
}

test('a race goes from the simulator to the tower, and the director reaches the simulator', async () => {
  const simulator = startSimulator('green');
  const system = await startSystem({ env: { QOR_SIM: 'iracing' } });
  onTestFinished(() => void system.stop());
  const ask = (action: string) => fetch(`${system.url}api/director/${action}`);
  const socket = new WebSocket(`ws://127.0.0.1:${system.port}/ws?src=obs-program`);
  let cars: StandingsPayload['cars'] = [];
  let camera: DirectorPayload | null = null;
  // Listening starts before the subscription is sent, so that no answer is missed. Only the latest
  // standings and camera are kept.
  socket.on('message', (data: Buffer) => {
    const { topic, payload } = decodeFrame(data) as TopicEnvelope;
    if (topic === 'standings') cars = (payload as StandingsPayload).cars;
    if (topic === 'director') camera = payload as DirectorPayload;
  });
  await once(socket, 'open');
  socket.send(encodeFrame({ kind: 'subscribe', topics: ['standings', 'director'] }));

  await expect.poll(() => cars.length, { timeout: 30_000 }).toBe(60);
  // The list itself must be in the order of the places, from 1 to 60.
  expect(cars.map(({ position }) => position)).toEqual(cars.map((_, index) => index + 1));
  expect(cars.map(({ driverName }) => driverName)).toContain('Jürgen Müller-Peña');

  await ask('live');
  const [, , third] = cars;
  // The car is named by its number here but compared by its index below. That index comes back
  // only after the simulator has found the car, cut to it and shared its camera.
  await ask(`cam-number?n=${third?.carNumber}&group=11`);
  await ask(`chat-send?line=${encodeURIComponent('/all Grüße nach A Coruña')}`);
  await expect.poll(() => simulator.output, { timeout: 10_000 }).toContain('line: /all Grüße nach A Coruña');
  // The output holds many lines, so the pattern must match one whole line.
  expect(simulator.output).toMatch(/^command 5: 1 0 0$/m);
  await expect.poll(() => camera).toMatchObject({ focusedCarIdx: third?.carIdx, camGroupNumber: 11 });

  simulator.end();
  // Emptied so that standings of the first simulator can't satisfy the wait below. The system
  // keeps running and must find the second simulator by itself.
  cars = [];
  startSimulator('white');
  await expect.poll(() => cars[0]?.lapsCompleted, { timeout: 30_000 }).toBeGreaterThan(2);
  socket.terminate();
});
