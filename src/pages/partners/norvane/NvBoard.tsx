import './nvBoard.css';
import { motion, type Transition } from 'motion/react';
import type { ComponentProps, ReactNode } from 'react';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { useReportShowing } from '../../core/frame/useReportShowing.ts';
import { useSceneMotion } from '../../core/theme/useSceneMotion.ts';
import { NvTopoRings } from '../../overlays/kit/norvane/NvTopoRings.tsx';
import { nvBackdropUrl } from '../../overlays/kit/norvane/nvPictures.ts';

interface Props {
  overlay: OverlayKey;
  className: string;
  /** The land behind the words. */
  rings: ComponentProps<typeof NvTopoRings>;
  kicker: string;
  title: string;
  /** The last word of the title, which stands out. */
  titleEm: string;
  /** At the right of the title. */
  corner: ReactNode;
  children: ReactNode;
}

/** Takes the whole picture. Stands inside `AnimatePresence`. */
export function NvBoard({ overlay, className, rings, kicker, title, titleEm, corner, children }: Props) {
  useReportShowing(overlay, true);
  return (
    <motion.section
      className={`nv-fs ${className}`}
      data-slot="board"
      initial={{ opacity: 0 }}
      animate={{ opacity: 1 }}
      exit={{ opacity: 0 }}
      transition={useSceneMotion().transition<Transition>({ duration: 0.3 })}
    >
      <img className="nv-fs-ground" src={nvBackdropUrl()} alt="" draggable={false} />
      <svg
        className="nv-fs-ground nv-fs-rings"
        viewBox="0 0 1400 1000"
        preserveAspectRatio="xMidYMid slice"
        aria-hidden="true"
      >
        <NvTopoRings {...rings} />
      </svg>
      <header className="nv-fs-head" data-slot="header">
        <div>
          {kicker && <p>{kicker}</p>}
          <h1 data-slot="headerTitle">
            {title} {titleEm && <em>{titleEm}</em>}
          </h1>
        </div>
        {corner}
      </header>
      {children}
    </motion.section>
  );
}
