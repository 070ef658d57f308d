import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { LiveDataOverrideContext } from '../../core/live/LiveDataOverrideContext.ts';
import { OffAir } from '../../overlays/OverlayPicture.tsx';
import { PictureFrame } from '../../overlays/PictureFrame.tsx';
import type { CustomTheme } from '../state/look.ts';
import { LookScope } from './LookScope.tsx';
import { useStillRaceOf } from './race/stillRace.ts';
import './preview.css';

type Part = readonly [overlay: OverlayKey, transform?: string];

/** Three graphics that tell looks apart. They move into the corners of a smaller frame, so that names can be read. */
const framings = {
  screen: {
    canvas: { w: 1280, h: 720 },
    parts: [
      ['status', 'translate(210px, 11px) scale(0.78)'],
      ['leaderboard'],
      ['corner-bug', 'translateY(164px)'],
    ],
  },
  card: {
    canvas: { w: 860, h: 484 },
    parts: [
      ['status', 'translate(167px, 24px) scale(0.5)'],
      ['leaderboard'],
      ['corner-bug', 'translateY(164px)'],
    ],
  },
} as const satisfies Readonly<Record<string, { canvas: object; parts: readonly Part[] }>>;

interface Props {
  look: CustomTheme;
  label: string;
  /** "card": for places that are a few hundred pixels wide. */
  framing?: keyof typeof framings;
}

/** A broadcast in the look, as a still picture. */
export function BroadcastPreview({ look, label, framing = 'screen' }: Props) {
  const race = useStillRaceOf('leaderboard');
  const { canvas, parts } = framings[framing];
  return (
    <PictureFrame label={label} canvas={canvas}>
      <LiveDataOverrideContext value={race}>
        <LookScope look={look}>
          {(parts as readonly Part[]).map(([key, transform]) => (
            <div key={key} className="pv-broadcast" style={{ transform }}>
              <OffAir overlayKey={key} />
            </div>
          ))}
        </LookScope>
      </LiveDataOverrideContext>
    </PictureFrame>
  );
}
