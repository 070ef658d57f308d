/*
 * Runs startLayered for a button and keeps whether it is idle, busy or failed.
 */
import { useState } from 'react';
import { useLookEditor } from '../../look/lookEditor.ts';
import { startLayered } from './layeredStarter.ts';

/** One at a time. `start` answers whether it has begun. */
export function useStarter() {
  const editor = useLookEditor();
  const [state, setState] = useState<'idle' | 'busy' | 'failed'>('idle');
  const start = async () => {
    if (state === 'busy') return false;
    setState('busy');
    // A thrown error counts as a failed start; otherwise the state would stay 'busy' and block
    // later ones.
    const isDone = await startLayered(editor).catch(() => false);
    setState(isDone ? 'idle' : 'failed');
    return isDone;
  };
  return { state, start };
}
