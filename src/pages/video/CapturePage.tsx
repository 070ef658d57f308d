import { useEffect } from 'react';
import { bridgeNamed } from '../core/bridge/getBridge.ts';
import { runCapturePage } from './runCapturePage.ts';

/** Hidden; in any other browser it has no bridge and opens no camera. */
export function CapturePage() {
  useEffect(() => {
    const { send, onMessage } = bridgeNamed('qorLocalCam');
    return send && onMessage ? runCapturePage({ send, onMessage }) : undefined;
  }, []);
  return null;
}
