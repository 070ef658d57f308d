/*
 * Lays out the studio for a look seen page by page: frame, toolbar, canvas, page tabs and foot.
 * What is shown follows two stores, the current page and the picked part, which the canvas and the
 * foot also write to. Without a page the canvas holds the overview of all of them. The look is
 * read from the editor's context, so this has to be mounted inside it.
 */
import type { ReactNode } from 'react';
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { OverviewGrid } from '../../broadcast/overview/OverviewGrid.tsx';
import { lookView, pagePicture, pickedPart, toggleAllPages } from '../../broadcast/scenes/lookView.ts';
import { PageTabs } from '../../broadcast/scenes/PageTabs.tsx';
import { PageToolbar } from '../../broadcast/scenes/PageToolbar.tsx';
import { PartToolbar } from '../../broadcast/scenes/PartToolbar.tsx';
import { Staged } from '../../broadcast/scenes/RaceDaySettings.tsx';
import { StingStage, StingStageBar } from '../../broadcast/stings/StingStageBar.tsx';
import { asStingOverlay } from '../../broadcast/stings/stingStage.ts';
import { Ground } from '../../canvas/Backdrop.tsx';
import { canvasRegionId } from '../../graphic/canvasRegion.ts';
import { useLook } from '../../look/lookEditor.ts';
import { LookPage } from '../../preview/sheet/LookPage.tsx';
import { sheetOverlays } from '../../preview/sheet/sheetOverlays.ts';
import { useStore } from '../../state/store.ts';
import { BackdropMenu, StudioFoot, ZoomKeys } from '../StudioFoot.tsx';
import { StudioFrame } from '../StudioFrame.tsx';

/**
 * `InLook` comes in as a component and is put around the frame and the toolbar separately; the
 * canvas and the foot stay outside it.
 */
interface Props {
  /** Of the studio, in px. */
  width: number;
  /** Opens the overlay's own graphic. */
  onEdit: (key: OverlayKey) => void;
  /** Around what changes the look. */
  InLook: (props: { children: ReactNode }) => ReactNode;
}

/** A look page by page: one overlay large, and beside it all that the look says about it. */
export function LookPages({ width, onEdit, InLook }: Props) {
  const t = useTranslate();
  // Taken from the open look even while another is tried, so the frame keeps its identity during a
  // trial.
  const id = useLook((look) => look.id);
  // A look that is being tried out is drawn in place of the open one. When the trial ends, the
  // open look shows again.
  const look = useLook((now, { tried }) => tried?.look ?? now);
  // Null stands for all pages: the tabs, the page count and the zoom keys are then left out, and
  // the button for all pages is on.
  const page = useStore(lookView, (view) => view.page);
  // A picked part takes the toolbar's place from the page; with neither, the toolbar is empty.
  const pick = useStore(pickedPart, (part) => part);
  const stings = asStingOverlay(page);
  // `key={page}` mounts `LookPage` afresh for each page, so no local state is carried from one to
  // the next. The canvas has `tabIndex={-1}`: code can focus it, while the Tab key passes over the
  // section itself. The count adds 1 to the index, so the first overlay reads as 1 of the total.
  return (
    <div className="studio-main">
      <InLook>
        <StudioFrame surface="broadcast" id={id} width={width} />
      </InLook>
      <div className={`studio-work studio-pages ${page ? '' : 'all'}`}>
        <div className="studio-tools" data-region>
          <InLook>{pick ? <PartToolbar pick={pick} /> : page && <PageToolbar overlayKey={page} />}</InLook>
        </div>
        <section
          id={canvasRegionId}
          className="studio-canvas"
          aria-label={t('control.studio.canvas')}
          tabIndex={-1}
          data-tour="te-stage"
          data-region
        >
          <Staged>
            {stings && <StingStageBar overlay={stings} />}
            {page ? (
              <StingStage page={page}>
                <LookPage
                  key={page}
                  look={look}
                  overlayKey={page}
                  backdrop={<Ground kind="look" own={page} />}
                  picked={pick?.slot.id ?? null}
                  onPick={pickedPart.set}
                  onPicture={pagePicture.set}
                  onEdit={onEdit}
                />
              </StingStage>
            ) : (
              <div className="studio-look-sheet">
                <OverviewGrid />
              </div>
            )}
          </Staged>
        </section>
        {page && (
          <Staged>
            <PageTabs current={page} />
          </Staged>
        )}
        <StudioFoot>
          <BackdropMenu kind="look" />
          <span className="studio-grow" />
          {page && (
            <>
              <span className="studio-page-count">
                {t('control.studio.pages.count', {
                  n: sheetOverlays.indexOf(page) + 1,
                  total: sheetOverlays.length,
                })}
              </span>
              <ZoomKeys />
            </>
          )}
          <Button
            kind="quiet"
            icon="layout-grid"
            label={t('control.studio.pages.all')}
            on={page === null}
            onClick={toggleAllPages}
          />
        </StudioFoot>
      </div>
    </div>
  );
}
