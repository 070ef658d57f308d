import { expect, test, vi } from 'vitest';
import { onManualCamera, sendDirectorCommand } from './sendDirectorCommand.ts';

test('director commands say who sent them, and tell of the operator at the camera', () => {
  const fetched: string[] = [];
  vi.stubGlobal('fetch', (url: string) => {
    fetched.push(url.replace(/^.*\/api/, ''));
    return Promise.reject(new Error('away'));
  });
  const manual: unknown[] = [];
  const leave = onManualCamera((move) => manual.push(move));
  sendDirectorCommand('cam-number', { n: '7 a', group: 4, camera: null, note: '' }, 'operator-angle');
  sendDirectorCommand('cam-number', { n: '8' }, 'engine');
  sendDirectorCommand('focus-number', { n: '9' });
  sendDirectorCommand('play');
  leave();
  expect(fetched).toEqual([
    '/director/cam-number?n=7%20a&group=4&src=operator-angle',
    '/director/cam-number?n=8&src=engine',
    '/director/focus-number?n=9',
    '/director/play',
  ]);
  expect(manual).toEqual([{ kind: 'angle', group: 4 }, { kind: 'car' }]);
});
