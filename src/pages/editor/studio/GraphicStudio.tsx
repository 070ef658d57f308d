/*
 * Puts together the editor of one graphic: the bar on top, the panels at the side and the canvas
 * with its tools and layers. GraphicStudio provides the builder by context, and the parts below
 * read the draft, selection, history and saving state from it with useGraphic and change the
 * graphic through the builder. The bar depends on where the operator came from, and inside a look
 * it can also switch to the look's other graphics. While a template is being chosen, the gallery
 * takes the place of the canvas.
 */
import { type ComponentProps, type ReactNode, use, useEffect, useState } from 'react';
import { canvasOffAir } from '#common/document/format/canvas.ts';
import type { GraphicDoc } from '#common/document/format/document.ts';
import { nameSlug } from '#common/lib/nameSlug.ts';
import { useElementSize } from '../../control/monitor/useElementSize.ts';
import { lazyPage } from '../../core/page/lazyPage.ts';
import { overlayDisplayName } from '../../core/texts/overlayName.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { RehearsalContext } from '../../core/ui/rehearsal.ts';
import { DraftSubjectContext } from '../../core/ui/useDraft.ts';
import { GraphicCanvas } from '../canvas/GraphicCanvas.tsx';
import type { Edit } from '../doc/edit.ts';
import { canBeSting } from '../doc/stingTiming.ts';
import { BuilderContext, type BuilderController, useBuilder, useGraphic } from '../graphic/builder.ts';
import { canvasRegionId, focusCanvas } from '../graphic/canvasRegion.ts';
import { restCanvas } from '../graphic/canvasShows.ts';
import { designs, versionOnAir } from '../graphic/designs.ts';
import { LinkedBanner } from '../graphic/LinkedBanner.tsx';
import { ReadOnlyFrame, useReadOnly } from '../graphic/ReadOnly.tsx';
import { kindOfGraphic } from '../hub/designs/typeOfGraphic.ts';
import { WindowDialogs } from '../hub/WindowDialogs.tsx';
import { LookContext, useLook } from '../look/lookEditor.ts';
import { backupGraphic } from '../media/backupGraphic.ts';
import { useLinkedGraphics } from '../preview/sheet/useLinkedGraphics.ts';
import { countChanges } from '../publish/ChangeList.tsx';
import { StingUsage } from '../publish/stingUse/StingUsage.tsx';
import { useGraphicChanges } from '../publish/usePublishGraphic.tsx';
import { type EditorIntent, goTo, place } from '../state/intent.ts';
import { openStudioPanel, type PanelId } from '../state/panels.ts';
import { useStore } from '../state/store.ts';
import { isUndecided, useGalleryPlace } from '../templates/galleryPlace.ts';
import { SampleStandingsNote } from '../templates/SampleStandings.tsx';
import { toolbars } from './bar.ts';
import { canvasLayers } from './canvasLayers.ts';
import { openFileEntry } from './fileEntries.ts';
import { dockedFrom } from './frameState.ts';
import { SaveChip } from './SaveChip.tsx';
import { StudioBar } from './StudioBar.tsx';
import { CanvasFoot, useKeyHints } from './StudioFoot.tsx';
import { StudioFrame } from './StudioFrame.tsx';
import { useHistoryKeys } from './useHistoryKeys.ts';
import { useLayerKeys } from './useLayerKeys.ts';
import { usePublishState } from './usePublishState.ts';
import './studioTexts.ts';
import './studio.css';

interface Props {
  builder: BuilderController;
  /** Where the operator came from. */
  back?: EditorIntent | undefined;
  /** Beside the canvas, in place of the panels that slide out. */
  sides?: Sides;
}

/**
 * `start` replaces the sliding panels and `end` follows the work area. If `start` is null or
 * undefined, the sliding panels are shown after all.
 */
interface Sides {
  readonly start: ReactNode;
  readonly end: ReactNode;
}

/** One graphic on its canvas, and all that changes it. */
export function GraphicStudio({ builder, back, sides }: Props) {
  // The builder is passed by hand, because this component stands above the context that it
  // provides.
  useHistoryKeys(builder);
  useLayerKeys();
  useEffect(() => {
    // The key that led here has gone with its page.
    if (document.activeElement === document.body) focusCanvas();
    // Returned as the cleanup, so it runs when the studio is unmounted.
    return restCanvas;
  }, []);
  // The initializer runs once, so a later change of place neither starts nor ends a guide while
  // this studio stays mounted.
  const [mission] = useState(askedMission);
  const Guide = mission && lazyPage(loadGuide);
  return (
    <BuilderContext value={builder}>
      <RehearsalContext value={builder.rehearse}>
        <SelectionFields>
          <Studio id={builder.draft.id} first={firstPanel(builder.draft)} sides={sides}>
            <Bar back={back} />
          </Studio>
        </SelectionFields>
      </RehearsalContext>
      {Guide && mission && <Guide id={mission} />}
      <WindowDialogs />
    </BuilderContext>
  );
}

/** The fields of the panels are about what is selected. */
function SelectionFields({ children }: { children: ReactNode }) {
  // Joined into one string so that the same selection gives an equal context value: list a with
  // elements b and c is "a,b,c" each time, where a new array would count as a change on each
  // render.
  const subject = useGraphic((_, { selection: { ids, listId } }) => [listId, ...ids].join());
  return <DraftSubjectContext value={subject}>{children}</DraftSubjectContext>;
}

/**
 * Defined outside the components, so lazyPage is given the same function on each render.
 */
const loadGuide = () => import('../guides/missions/MissionGuide.tsx').then((m) => m.MissionGuide);

/**
 * Reads the place without subscribing to it. The result is undefined unless the place is an editor
 * that holds a graphic.
 */
function askedMission(): string | undefined {
  const now = place.get();
  return 'editor' in now && now.editor.kind === 'graphic' ? now.editor.mission : undefined;
}

/**
 * A graphic that has elements starts with all its settings. An empty one starts with the designs
 * while the place counts as undecided, otherwise with the elements that can be added.
 */
function firstPanel({ elements }: GraphicDoc): PanelId {
  if (elements.length > 0) return 'allSettings';
  return isUndecided(place.get()) ? 'design' : 'elements';
}

const loadGallery = () => import('../templates/TemplateGallery.tsx').then((m) => m.TemplateGallery);

interface StudioProps {
  id: string;
  first: PanelId;
  sides: Sides | undefined;
  children: ReactNode;
}

/**
 * Lays out the studio around the bar, which comes in as children. The bar stands outside
 * ReadOnlyFrame, so it has to look after the read-only state itself, as GraphicBar does.
 */
function Studio({ id, first, sides, children }: StudioProps) {
  const t = useTranslate();
  // State instead of a ref: setting it renders again, and useElementSize then gets the element to
  // measure.
  const [element, setElement] = useState<HTMLElement | null>(null);
  const { width } = useElementSize(element);
  const Toolbar = toolbars.graphic && lazyPage(toolbars.graphic);
  const isSting = useGraphic(({ begunAs }) => begunAs === 'sting');
  // Any truthy value puts the gallery in place of tools, canvas and foot, while the bar and the
  // side panels stay. The value "asked" also tells the gallery to resume.
  const gallery = useGalleryPlace();
  const Gallery = gallery && lazyPage(loadGallery);
  // A width of exactly dockedFrom is already wide enough; "narrow" is set below it. The same width
  // goes to StudioFrame.
  return (
    <div
      ref={setElement}
      className={`studio ${width >= dockedFrom ? '' : 'narrow'}`}
      // A press between two keys doesn't take the keyboard out of the studio.
      tabIndex={-1}
      data-work
    >
      {children}
      <LinkedBanner />
      <ReadOnlyFrame onHome={() => void goTo({ page: 'home' })}>
        <div className={`studio-main ${sides ? 'classic' : ''}`}>
          {sides?.start ?? <StudioFrame surface="graphic" id={id} first={first} width={width} />}
          {Gallery ? (
            <Gallery resumes={gallery === 'asked'} />
          ) : (
            <div className="studio-work">
              <div className="studio-tools" data-tour="tb-tools" data-region>
                {Toolbar && <Toolbar />}
              </div>
              <section
                id={canvasRegionId}
                className="studio-canvas"
                aria-label={t('control.studio.canvas')}
                tabIndex={-1}
                data-tour="tb-canvas"
                data-region
              >
                <StingUsage isSting={isSting} onUse={() => openFileEntry.set('useAsSting')} />
                <SampleStandingsNote />
                <GraphicCanvas>
                  {canvasLayers.map((load, index) => {
                    // The index is enough as a key as long as the list of layers keeps its order
                    // while the studio is open.
                    const Layer = lazyPage(load);
                    return <Layer key={index} />;
                  })}
                </GraphicCanvas>
              </section>
              <CanvasFoot />
            </div>
          )}
          {sides?.end}
        </div>
      </ReadOnlyFrame>
    </div>
  );
}

/**
 * Name and slug change in a single edit, so the slug can't lag behind the name.
 */
const rename =
  (name: string): Edit =>
  (doc) => ({ ...doc, name, slug: nameSlug(name) });

/**
 * Chooses between three bars: without `back` there is no crumb, with it the crumb leads there, and
 * a graphic opened from a broadcast inside a look gets BarInLook. That is a component of its own
 * so that useLook runs only where a look is present.
 */
function Bar({ back }: { back: EditorIntent | undefined }) {
  const t = useTranslate();
  const isInLook = use(LookContext) !== null;
  if (back?.kind === 'broadcast' && isInLook) return <BarInLook back={back} />;
  return (
    <GraphicBar
      {...(back && {
        crumb: { label: t('control.studio.type.broadcast'), onBack: () => void goTo({ editor: back }) },
      })}
    />
  );
}

/** Names the look and the place that the graphic has in it, and leads to the look's other graphics. */
function BarInLook({ back }: { back: Extract<EditorIntent, { kind: 'broadcast' }> }) {
  const t = useTranslate();
  const look = useLook((now) => now);
  const graphics = useLinkedGraphics(look);
  // An overlay without a display name is shown by its key.
  const nameOf = (overlayKey: string) => overlayDisplayName(overlayKey, undefined, t) ?? overlayKey;
  const crumb = { label: look.name, onBack: () => void goTo({ editor: back }) };
  const { overlayKey } = back;
  // Without an overlay key there is no place to name or to switch from, so the crumb stands alone.
  if (overlayKey === undefined) return <GraphicBar crumb={crumb} />;
  // Goes to the graphic linked under the chosen key, and does nothing if there is none. `back`
  // takes on the new key as well; with the old one, the next bar would name and select the place
  // that was just left.
  const open = (next: string) => {
    const docId = Object.entries(graphics).find(([key]) => key === next)?.[1]?.id;
    if (docId === undefined) return;
    void goTo({ editor: { kind: 'graphic', design: null, docId, back: { ...back, overlayKey: next } } });
  };
  const options = Object.keys(graphics).map((id) => ({ id, label: nameOf(id) }));
  return (
    <GraphicBar
      crumb={crumb}
      typeLabel={nameOf(overlayKey)}
      switcher={{ options, value: overlayKey, onChange: open }}
    />
  );
}

/**
 * Taken from the props of StudioBar, so a change there shows up here as a type error. All are
 * optional, since a graphic outside a look has no switcher.
 */
type InLook = Partial<Pick<ComponentProps<typeof StudioBar>, 'crumb' | 'typeLabel' | 'switcher'>>;

/**
 * Feeds StudioBar from the builder. While the graphic is read-only, renaming, undo, redo and
 * resizing are withheld.
 */
function GraphicBar({ typeLabel, ...inLook }: InLook) {
  const t = useTranslate();
  const builder = useBuilder();
  const name = useGraphic((draft) => draft.name);
  const [canUndo, canRedo] = useGraphic((_, { history }) => [
    history.past.length > 0,
    history.future.length > 0,
  ]);
  // As it was opened: the bar stays as it is while the graphic takes another shape.
  const [type] = useState(() => kindOfGraphic(builder.draft));
  const [areHintsShown, showHints] = useKeyHints();
  const isReadOnly = useReadOnly();
  // Asks the version on air and not the draft, so edits that aren't published don't count. With
  // nothing on air this is false.
  const isSting = useStore(designs, (all) => {
    const onAir = versionOnAir(builder.draft.id)(all);
    return onAir !== undefined && canBeSting(onAir);
  });
  // `exportOnly` calls a hook inside the markup, so no early return may be placed above it.
  return (
    <StudioBar
      surface="graphic"
      name={name}
      onRename={isReadOnly ? undefined : (next) => builder.change(rename(next), 'name')}
      {...inLook}
      typeLabel={typeLabel ?? t(type?.labelKey ?? 'control.studio.design.graphic')}
      exportOnly={useGraphic(canvasOffAir)}
      history={{
        canUndo: canUndo && !isReadOnly,
        canRedo: canRedo && !isReadOnly,
        undo: builder.undo,
        redo: builder.redo,
      }}
      actions={{
        // By the rule of FileActions, null takes an entry away and a missing key leaves it to its
        // dialog. That is why useAsSting and resize are either null or not there at all.
        newDesign: () => void goTo({ editor: { kind: 'graphic', design: null } }),
        backup: () => void backupGraphic(builder),
        ...(!isSting && { useAsSting: null }),
        ...(isReadOnly && { resize: null }),
        allSettings: () => void openStudioPanel('allSettings', undefined, { focus: true }),
        showHints: areHintsShown ? undefined : () => showHints(true),
      }}
      saving={<GraphicSaveChip />}
    />
  );
}

/**
 * Tells the save chip how the draft stands: whether it is being saved, how it compares with what
 * is published and whether anything was done to it yet.
 */
function GraphicSaveChip() {
  const builder = useBuilder();
  const saving = useGraphic((_, state) => state.saving);
  const published = usePublishState();
  const changes = countChanges(useGraphicChanges());
  const isStored = useStore(designs, ({ drafts }) => drafts.some(({ id }) => id === builder.draft.id));
  // Steps that were undone count too: after one change and one undo there are 0 past and 1 future
  // steps, so the graphic is still taken as edited.
  const isEdited = useGraphic((_, { history }) => history.past.length + history.future.length > 0);
  // A graphic that is "live" with 2 changes is passed on as "changed"; any other published state
  // goes through as it is. Pristine needs both: no stored draft and an empty history.
  return (
    <SaveChip
      saving={saving}
      // Moments that were chosen for a sting wait, too.
      published={published === 'live' && changes > 0 ? 'changed' : published}
      changes={changes}
      pristine={!isStored && !isEdited}
      onRetry={() => void builder.save()}
    />
  );
}
