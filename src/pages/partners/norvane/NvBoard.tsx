/*
 * Draws the frame of a full-picture board: a backdrop image, topographic rings over it, a header
 * and the board's own content. The caller supplies words, sizes and rings, while the fade in and
 * out is the same for each board. Motion holds a removed board until its exit has played, which
 * works only inside AnimatePresence.
 */
import './nvBoard.css';
import { motion, type Transition } from 'motion/react';
import type { ComponentProps, CSSProperties, ReactNode } from 'react';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { useReportShowing } from '../../core/frame/useReportShowing.ts';
import { useSceneMotion } from '../../core/theme/useSceneMotion.ts';
import { FittedText } from '../../overlays/kit/FittedText.tsx';
import { NvTopoRings } from '../../overlays/kit/norvane/NvTopoRings.tsx';
import { nvBackdropUrl } from '../../overlays/kit/norvane/nvPictures.ts';

interface Props {
  /**
   * Used only to report that this overlay is showing; it changes nothing in the picture.
   */
  overlay: OverlayKey;
  className: string;
  /** Type sizes in px, and how much room the corner leaves. */
  head: { readonly kicker: number; readonly title: number; readonly room: number };
  /** The land behind the words. */
  rings: ComponentProps<typeof NvTopoRings>;
  /**
   * When empty, its whole paragraph is left out, so no gap stays above the title.
   */
  kicker: string;
  /**
   * Its size is fitted by length, counted with titleEm and the space between: 'Race' and 'Results'
   * make 4 + 7 + 1 = 12 for `--len`. Changing how the two are joined means changing that sum.
   */
  title: string;
  /** The last word of the title, which stands out. */
  titleEm: string;
  /** At the right of the title. */
  corner: ReactNode;
  children: ReactNode;
}

/** Takes the whole picture. Stands inside `AnimatePresence`. */
export function NvBoard({
  overlay,
  className,
  head,
  rings,
  kicker,
  title,
  titleEm,
  corner,
  children,
}: Props) {
  // The flag is constant, so what is reported depends on the board being mounted, and that
  // includes the time of its fade out.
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
          {kicker && (
            <p>
              <FittedText text={kicker} room={head.room} size={head.kicker} className="" />
            </p>
          )}
          <h1
            className="air-fit"
            style={
              {
                '--len': Math.max(1, title.length + titleEm.length + 1),
                '--room': head.room,
                '--size': head.title,
              } as CSSProperties
            }
            data-slot="headerTitle"
          >
            {title} {titleEm && <em>{titleEm}</em>}
          </h1>
        </div>
        {corner}
      </header>
      {children}
    </motion.section>
  );
}
