import { type ReactNode, use, useMemo } from 'react';
import { ForcedOverlay } from '../../../core/frame/ForcedOverlay.tsx';
import { LiveDataOverrideContext } from '../../../core/live/LiveDataOverrideContext.ts';
import { applyArmPatch } from './armPatch.ts';
import type { ArmPatch, EngineTypeInfo } from './engineTypes.ts';

interface Props extends Pick<EngineTypeInfo, 'scene' | 'arm'> {
  children: ReactNode;
}

/** In editors: makes the overlay show without waiting for its moment. */
export function EngineArm({ scene, arm, children }: Props) {
  if (arm === 'live') return children;
  if (arm === 'forced') return <ForcedOverlay overlayKey={scene}>{children}</ForcedOverlay>;
  return <Completed patch={arm}>{children}</Completed>;
}

/** With sample data that have what the overlay waits for. */
function Completed({ patch, children }: { patch: ArmPatch; children: ReactNode }) {
  const payloads = use(LiveDataOverrideContext);
  const patched = useMemo(() => payloads && applyArmPatch(payloads, patch), [payloads, patch]);
  return <LiveDataOverrideContext value={patched}>{children}</LiveDataOverrideContext>;
}
