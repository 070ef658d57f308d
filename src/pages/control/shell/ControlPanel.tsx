/*
 * Builds the operator's main window: header, navigation, cue strip, notices and a main area with
 * either the dock of panels or one section page. `Desk` keeps the view in its state, and both the
 * navigation and requests through `provideControlPages` change it; the id `live` means the dock.
 * The dock's API arrives through `setDock` and serves the button for adding panels and the tour.
 * Whether this window is the first and shows its own race decides which watchers are mounted and
 * whether storage is taken over.
 */
import type { DockviewApi } from 'dockview-react';
import { useCallback, useEffect, useState } from 'react';
import { useTopic } from '../../core/live/topicHooks.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { AppWindow } from '../../core/ui/AppWindow.tsx';
import { type PageFocus, provideControlPages } from '../../core/windows/controlNavigation.ts';
import { useActingDesk } from '../../core/windows/useActingDesk.ts';
import { useSoleWindow } from '../../core/windows/useSoleWindow.ts';
import { OnAirChangeNotice } from '../../forms/onAir/OnAirChangeNotice.tsx';
import { CoverWatch } from '../availability/CoverWatch.tsx';
import { useShowsOwnRace } from '../data-link/useShowsOwnRace.ts';
import { browserWatchers, framePieces, showWatchers } from '../registry.ts';
import { showLeftOverSimUi } from '../replay/simUi.ts';
import { TourProvider } from '../tour/TourProvider.tsx';
import { useRegisterTourFocus, useTour } from '../tour/useTour.ts';
import { FirstRunSignIn } from './account/FirstRunSignIn.tsx';
import { LeagueLivePill } from './account/LeagueLivePill.tsx';
import { LiveRoomButton } from './account/LiveRoomButton.tsx';
import { NoticeLane } from './banners/NoticeLane.tsx';
import { ControlNav } from './ControlNav.tsx';
import { AddPanelButton } from './dock/AddPanelButton.tsx';
import { DockHost } from './dock/DockHost.tsx';
import { useDockLocked } from './dock/useDockLocked.ts';
import { FramePiece } from './FramePiece.tsx';
import { PerfPill } from './health/PerfPill.tsx';
import { OnAirLamp } from './OnAirLamp.tsx';
import { QuickCueStrip } from './quickCues/QuickCueStrip.tsx';
import { SectionView } from './SectionView.tsx';
import { sectionExists } from './sections.ts';
import { takeOverStorage } from './takeOverStorage.ts';
import { UpdatePopup } from './update/UpdatePopup.tsx';
import { useSectionDwell } from './useSectionDwell.ts';
import './shell.css';
import { useControlPage } from '../../core/windows/useControlPage.ts';
import { FirstSteps } from './topBar/FirstSteps.tsx';
import { HideAllButton } from './topBar/HideAllButton.tsx';
import { ObsPill } from './topBar/ObsPill.tsx';
import { RaceFacts } from './topBar/RaceFacts.tsx';
import { SimulatorPill } from './topBar/SimulatorPill.tsx';

/** It knows the registry of panels, so that can't name it. */
const loadSearch = () => import('../../search/GlobalSearch.tsx').then((m) => m.GlobalSearch);

interface View {
  readonly id: string;
  /**
   * Comes with a request for a certain place in a page. A press in the navigation leaves it out,
   * so a former focus is dropped.
   */
  readonly sectionFocus?: PageFocus;
}

/** The operator's desk. */
export function ControlPanel() {
  // `Desk` and `SignInOffer` use the tour's hooks, so they have to stand below its provider.
  return (
    <TourProvider>
      <Desk />
    </TourProvider>
  );
}

function Desk() {
  useControlPage();
  const [view, setView] = useState<View>({ id: 'live' });
  useSectionDwell(view.id);
  const [isLocked] = useDockLocked();
  // Null until `DockHost` hands over its API. Until then the button for adding panels isn't drawn
  // and the tour can bring up no panel.
  const [dock, setDock] = useState<DockviewApi | null>(null);
  const isLive = view.id === 'live';
  // A second control window works, but what acts by itself must not act twice.
  const isFirst = useSoleWindow('qor.control');
  // The hook stands before `isFirst` on purpose: the other way round, `&&` would skip it in a
  // second window, and React needs the same hooks called on each render.
  const mayAct = useShowsOwnRace() && isFirst;
  const acts = useActingDesk(mayAct);
  // There are two groups with conditions of their own. With `mayAct` true and `acts` false, for
  // example, the browser watchers are mounted and the show watchers aren't.
  const watchers = [...(mayAct ? browserWatchers : []), ...(acts ? showWatchers : [])];
  // A clip that was being made when the window closed has left it hidden.
  useEffect(() => {
    // The effect depends on `isFirst`, so it also runs if this window becomes the first at a later
    // time.
    if (isFirst) showLeftOverSimUi();
  }, [isFirst]);
  const isSceneKnown = useTopic('session', ({ sceneConfig }) => Boolean(sceneConfig));
  useEffect(() => {
    // Waits until both hold, in whichever order they come: a window that may act still does
    // nothing before the session brings a scene configuration.
    if (mayAct && isSceneKnown) takeOverStorage();
  }, [mayAct, isSceneKnown]);
  // The setting says the opposite, so it is turned round: with `quickCueLiveOnly` off, the strip
  // also shows above section pages.
  const cuesEverywhere = useSceneValue((config) => !config.quickCueLiveOnly);
  useEffect(
    () =>
      provideControlPages((id, sectionFocus) => {
        // An unknown page or section leaves the view as it was, and false tells that nothing was
        // opened.
        if (!sectionExists(id, sectionFocus?.section)) return false;
        // The new object replaces the old focus too. When the same page is asked for again, its
        // `SectionView` stays mounted, as its key is the id, and gets the new focus as a prop.
        setView({ id, sectionFocus });
        return true;
      }, sectionExists),
    [],
  );
  // The callback changes with `dock`, so that the tour gets one that knows the API once it has
  // arrived; until then it stays the same function between renders.
  useRegisterTourFocus(
    useCallback(
      (id) => {
        // No id, no dock yet and a panel that isn't in the dock all end in undefined, and then
        // nothing happens.
        const panel = id === undefined ? undefined : dock?.getPanel(id);
        if (!panel) return;
        panel.api.setActive();
        // Marks the panel's element after bringing it to the front, in the same attribute that the
        // main area uses for `page-` and the view's id. A panel `x` is marked `panel-x`.
        panel.view.content.element.dataset.tour = `panel-${id}`;
      },
      [dock],
    ),
  );
  // Leaving `live` hides the dock without unmounting it, so its API in `dock` stays usable.
  // Section pages are keyed by id instead, so going from one to another builds the next from the
  // start. Watchers are keyed by the text of their loader, so one that remains keeps its identity
  // when others join or leave.
  return (
    <AppWindow className="cp">
      {/* The lamp comes first: the keyboard enters here, and a hurried Enter mustn't hide all graphics. */}
      <header className="cp-head" data-region>
        <OnAirLamp />
        <div className="cp-top">
          <HideAllButton />
          <RaceFacts />
          <div className="cp-pills">
            <SimulatorPill />
            <ObsPill />
            <PerfPill />
            <LeagueLivePill />
            <FramePiece load={framePieces.tonight} />
            <LiveRoomButton />
            <FramePiece load={loadSearch} />
            <span className="cp-tools">
              {/* Its room is kept, so that nothing beside it moves. */}
              <span className={isLive ? '' : 'ui-away'}>{dock && <AddPanelButton api={dock} />}</span>
            </span>
          </div>
        </div>
      </header>
      <ControlNav current={view.id} onOpen={(id) => setView({ id })} />
      {(isLive || cuesEverywhere) && <QuickCueStrip />}
      <div className="cp-lane" data-region>
        <div className="cp-lane-left">
          <FramePiece load={framePieces.automation} />
          <FirstSteps />
        </div>
        <NoticeLane />
      </div>
      <main
        tabIndex={-1}
        className="cp-main"
        data-region
        data-tour={isLive ? 'dock-workspace' : `page-${view.id}`}
      >
        {/* The dock stays as it is while another view covers it. */}
        <div className="cp-dock" hidden={!isLive}>
          <DockHost onApiReady={setDock} locked={isLocked} />
        </div>
        {!isLive && <SectionView key={view.id} {...view} />}
      </main>
      <FramePiece load={framePieces.hotkeys} />
      <CoverWatch />
      {watchers.map((load) => (
        <FramePiece key={String(load)} load={load} />
      ))}
      <UpdatePopup />
      <SignInOffer />
      <OnAirChangeNotice />
    </AppWindow>
  );
}

function SignInOffer() {
  // Any one of the three counts as an open tour: with just the hub open, `isTourOpen` is true.
  const { active, hubOpen, welcomeOpen } = useTour();
  return <FirstRunSignIn isTourOpen={active || hubOpen || welcomeOpen} />;
}
