/*
 * Turns a package's name and preview data into a theme and draws a broadcast preview with it,
 * bringing in the operator's own colours only when `inMyColours` is set.
 */
import { useMemo } from 'react';
import type { CommunityPackageSummary } from '#common/domain/bridge/community.ts';
import { BroadcastPreview } from '../../preview/BroadcastPreview.tsx';
import { communityPreviewTheme } from './previewLook.ts';
import { useOwnColours } from './useOwnColours.ts';

interface Props {
  name: string;
  preview: CommunityPackageSummary['preview'];
  inMyColours: boolean;
  label?: string;
  framing?: 'screen' | 'card';
}

/** A broadcast in the look of the package. */
export function CommunityPreview({ name, preview, inMyColours, label = '', framing = 'card' }: Props) {
  const own = useOwnColours();
  // Without `inMyColours` the builder gets undefined, so the package's own look stands.
  const look = useMemo(
    () => communityPreviewTheme(name, preview, inMyColours ? own : undefined),
    [name, preview, inMyColours, own],
  );
  return <BroadcastPreview look={look} label={label} framing={framing} />;
}
