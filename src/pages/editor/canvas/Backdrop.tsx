import { memo } from 'react';
import { graphicKey } from '#common/domain/overlays/lookup.ts';
import { lazyPage } from '../../core/page/lazyPage.ts';
import { pageAssetUrl } from '../../core/server/serverAddress.ts';
import { PictureFrame } from '../../overlays/PictureFrame.tsx';
import {
  type BackdropId,
  type BackdropKind,
  backdropKindOf,
  type Backdrop as Chosen,
  useBackdrop,
} from '../graphic/backdrops.ts';
import { useGraphic } from '../graphic/builder.ts';
import './backdrop.css';

const colours: { readonly [I in BackdropId]?: string } = {
  race: '#000000',
  program: '#20242a',
  black: '#000000',
  grey: '#808080',
  white: '#ffffff',
  green: '#00b140',
};

const ProgramBehind = lazyPage(() => import('./ProgramBehind.tsx').then((module) => module.ProgramBehind));

/** Lies behind the graphic and is never on air. */
export const Backdrop = memo(function Backdrop() {
  const own = useGraphic(({ id }) => graphicKey(id));
  return <Ground kind={useGraphic(backdropKindOf)} own={own} />;
});

interface GroundProps {
  kind: BackdropKind;
  /** The key of what stands on it; null where that isn't in its place on the picture: no programme fits around it. */
  own: string | null;
}

/** Fills whatever it stands in. */
export function Ground({ kind, own }: GroundProps) {
  const chosen = useBackdrop(kind);
  const { id, colour, picture, light }: Chosen =
    chosen.id === 'program' && own === null ? { id: 'race' } : chosen;
  const ground = id === 'custom' ? colour : (colours[id] ?? colours.grey);
  const isRace = id === 'race';
  return (
    <div className="cv-backdrop" data-kind={id} style={{ backgroundColor: ground }} inert aria-hidden>
      {isRace && (
        <img src={picture ?? pageAssetUrl('pictures/race.svg')} alt="" data-light={light} draggable={false} />
      )}
      {id === 'program' && own !== null && (
        <PictureFrame label="">
          <ProgramBehind own={own} />
        </PictureFrame>
      )}
    </div>
  );
}
