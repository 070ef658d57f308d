import { expect, test } from 'vitest';
import { defaultSceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { stagePatch } from '../../look/staged.ts';
import { lookFindings } from './lookFindings.ts';
import { stagedChanges } from './stagedChanges.ts';

const t = (key: string, vars = {}) =>
  [key.replace(/^control\.publish\.look\.change\./, ''), ...Object.values(vars)].join(' ');

test('what waits beside a look is said once for each kind of sting and each graphic', () => {
  const config = defaultSceneConfig;
  let staged = stagePatch(config, {}, 'sting', { stings: { holdMs: 1500, replayTakeover: 'tunnel' } });
  staged = stagePatch(config, staged, 'sting', { flagStings: { enabled: true } });
  staged = stagePatch(config, staged, 'raceDay', { grid: { style: 'lanes' } }, 'grid');
  staged = stagePatch(config, staged, 'raceDay', { results: { style: 'cards' } }, 'grid');
  staged = stagePatch(config, staged, 'raceDay', { overlayThemes: { relative: 'kelp' } }, 'relative');
  expect(stagedChanges(staged, t).map(({ id, group }) => [id, group])).toEqual([
    ['sting:replay', 'stings'],
    ['sting:flags', 'stings'],
    ['sting:band', 'stings'],
    ['raceDay:settings:grid', 'graphic:grid'],
    ['raceDay:look:relative', 'graphic:relative'],
  ]);
});

test('a look names graphics that viewers will miss, and colours that nobody can read', () => {
  const look = {
    id: 'l',
    name: 'Look',
    base: 'qor-broadcast',
    colors: { accent: '#0c1018' },
    fontId: 'inter',
  };
  const links = { status: 'gone', grid: 'failed', results: 'there', relative: 'builtin:kelp:relative' };
  const failures = [{ docId: 'failed', docName: 'Grid', error: 'write_failed' }];
  const found = lookFindings(look, { links, known: new Set(['there', 'failed']), failures });
  expect(found.map(({ id, severity }) => [id, severity])).toEqual([
    ['missing:status', 'disclosable'],
    ['link:grid', 'disclosable'],
    ['control.te.validate.contrast.accent-panel', 'advisory'],
  ]);
  // While the graphics are being read, none is missing.
  expect(lookFindings(look, { links, known: null, failures: [] })).toHaveLength(1);
});
