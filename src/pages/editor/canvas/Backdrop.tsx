import { type CSSProperties, memo } from 'react';
import { graphicKey } from '#common/domain/overlays/lookup.ts';
import { lazyPage } from '../../core/page/lazyPage.ts';
import { pageAssetUrl } from '../../core/server/serverAddress.ts';
import { useGraphic } from '../graphic/builder.ts';
import { type BackdropId, canvasTools } from '../graphic/canvasTools.ts';
import { useStore } from '../state/store.ts';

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
  return <Ground own={own} place={{ inset: 0 }} />;
});

/** The same at any place. `own`: the key of what stands on it. */
export function Ground({ own, place }: { own: string; place: CSSProperties }) {
  const { id, colour, picture, light } = useStore(canvasTools, ({ backdrop }) => backdrop);
  const ground = id === 'custom' ? colour : (colours[id as BackdropId] ?? colours.grey);
  const isRace = id === 'race';
  return (
    <div
      className="cv-backdrop"
      data-kind={id}
      style={{ ...place, backgroundColor: ground }}
      inert
      aria-hidden
    >
      {isRace && (
        <img src={picture ?? pageAssetUrl('pictures/race.svg')} alt="" data-light={light} draggable={false} />
      )}
      {id === 'program' && <ProgramBehind own={own} />}
    </div>
  );
}
