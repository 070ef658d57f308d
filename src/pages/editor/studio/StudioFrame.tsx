/*
 * Keeps one state for the rail, the panel and the handle, changed only through the reducer
 * frameStep. Requests from elsewhere on the page arrive through provideStudioPanels, presses on
 * the frame's own keys through openByHand; both note who had the keyboard and then dispatch. After
 * the page has been redrawn, a layout effect announces the open panel and moves the keyboard into
 * it, or back once it has closed. The state is kept per surface and id.
 */
import { type Dispatch, useCallback, useEffect, useLayoutEffect, useReducer, useRef, useState } from 'react';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Icon } from '../../core/ui/Icon.tsx';
import { keep, kept } from '../../core/ui/useKeptState.ts';
import {
  offeredPanels,
  openPanel,
  type PanelId,
  type PanelRequest,
  provideStudioPanels,
  type Surface,
} from '../state/panels.ts';
import { FramePanel } from './FramePanel.tsx';
import { FrameRail } from './FrameRail.tsx';
import { closesAt, type FrameAction, type FrameState, frameStep } from './frameState.ts';
import { focusInto, giveFocusBack, panelElementId } from './panelFocus.ts';
import { studioPanels } from './panels.ts';
import './studioTexts.ts';
import './frame.css';

interface Props {
  surface: Surface;
  /** Of what is edited: its panels come back as they were left. */
  id: string;
  /** Open at first; without it all settings are. */
  first?: PanelId;
  /** Of the whole studio, in px; 0 until it is known. */
  width: number;
}

/** The rail, and the panel that slides out beside it. Anything on the page can ask it for a panel. */
export function StudioFrame({ surface, id, first, width }: Props) {
  const t = useTranslate();
  const { state, dispatch, requests, openByHand } = useFrame(surface, id, first);
  const { open, tabs } = state;

  // The width at the last run of the effect below. It is replaced only after the comparison, since
  // closesAt needs the old and the new width to tell whether this change should close the panel.
  const before = useRef(width);
  useEffect(() => {
    if (open !== null && closesAt(before.current, width)) dispatch({ kind: 'collapse' });
    before.current = width;
  }, [width, open, dispatch]);

  // One that keeps its state stays while another is open.
  const shown = (Object.keys(studioPanels[surface]) as PanelId[]).filter(
    (panel) => panel === open || studioPanels[surface][panel]?.stays,
  );
  return (
    <>
      <FrameRail surface={surface} open={open} onPress={(panel) => openByHand({ kind: 'rail', id: panel })} />
      <div className="studio-side" hidden={open === null} data-region>
        {shown.map((panel) => (
          <FramePanel
            key={panel}
            surface={surface}
            id={panel}
            tab={tabs[panel]}
            request={requests[panel]}
            hidden={panel !== open}
            onTab={(tab) => dispatch({ kind: 'tab', id: panel, tab })}
            onClose={() => dispatch({ kind: 'collapse' })}
          />
        ))}
      </div>
      <button
        type="button"
        className="studio-handle"
        aria-label={t('control.studio.frame.panel.handle')}
        title={t('control.studio.frame.panel.handle')}
        aria-expanded={open !== null}
        aria-controls={open === null ? undefined : panelElementId}
        disabled={open === null && state.last === null}
        onClick={() => openByHand({ kind: 'toggle' })}
      >
        <Icon name={open === null ? 'chevron-right' : 'chevron-left'} size={12} />
      </button>
    </>
  );
}

/**
 * Partial, because a panel that nobody has asked for yet has no entry.
 */
type Requests = Readonly<Partial<Record<PanelId, PanelRequest>>>;

interface Frame {
  readonly state: FrameState;
  readonly dispatch: Dispatch<FrameAction>;
  /** What each panel was last asked for. */
  readonly requests: Requests;
  /** By a key of the frame: the keyboard goes into the panel. */
  readonly openByHand: (action: FrameAction) => void;
}

function useFrame(surface: Surface, id: string, first: PanelId | undefined): Frame {
  // Two documents on one surface do not share a state: the graphic 'a' has 'studio.graphic.a'.
  const memory = `studio.${surface}.${id}`;
  // The initial state is worked out once, when the frame mounts. A wanted first panel counts only
  // if this surface has it; otherwise all settings are open. This serves as the fallback for what
  // was kept under the same name.
  const [state, dispatch] = useReducer(frameStep, null, () => {
    const open = first && studioPanels[surface][first] ? first : 'allSettings';
    return kept<FrameState>(memory, { open, last: open, tabs: {} });
  });
  useEffect(() => keep(memory, state), [memory, state]);
  const [requests, setRequests] = useState<Requests>({});
  /** Where the keyboard goes after the next picture, and who had it before. */
  const focus = useRef<{ readonly isAsked: boolean } | null>(null);
  const asker = useRef<Element | null>(null);

  // A layout effect, so the offer is there before the browser paints and before the ordinary
  // effects of this render run.
  useLayoutEffect(() => offeredPanels.set(Object.keys(studioPanels[surface]) as PanelId[]), [surface]);
  useEffect(
    () =>
      provideStudioPanels((request) => {
        // False tells the asker that this surface has no such panel; state, requests and keyboard
        // stay untouched.
        if (!studioPanels[surface][request.id]) return false;
        if (request.focus) {
          focus.current = { isAsked: true };
          // Noted before the dispatch: once the panel is open, the keyboard has moved and the
          // asker could no longer be found. A request without focus skips this and leaves the
          // keyboard where it is.
          asker.current = document.activeElement;
        }
        // The request is stored even if its panel is already open. As a new object it makes the
        // layout effect below run again, so a second request can still move the keyboard.
        setRequests((all) => ({ ...all, [request.id]: request }));
        dispatch({ kind: 'open', id: request.id, tab: request.tab });
        return true;
      }, studioPanels[surface]),
    [surface],
  );

  const { open } = state;
  const request = open === null ? undefined : requests[open];
  // Runs after the panel is in the page, which focusInto needs, and before the browser paints. It
  // depends on the request as well as on the panel, because open alone does not change when the
  // same panel is asked for twice.
  useLayoutEffect(() => {
    openPanel.set(open);
    const panel = document.getElementById(panelElementId);
    if (open === null || !panel) {
      giveFocusBack(asker.current);
      // Forgotten once the keyboard is back, so that a later close does not return it to an old
      // asker.
      asker.current = null;
      return;
    }
    const wanted = focus.current;
    // Cleared before use: each wish moves the keyboard once, and a later run without a new wish
    // leaves it alone.
    focus.current = null;
    if (wanted) return focusInto(panel, wanted.isAsked);
  }, [open, request]);

  // The same steps as for a request with focus, but marked as not asked for from elsewhere. It
  // touches only refs and dispatch, which stay the same between renders, so the empty list of
  // dependencies holds.
  const openByHand = useCallback((action: FrameAction) => {
    focus.current = { isAsked: false };
    asker.current = document.activeElement;
    dispatch(action);
  }, []);
  return { state, dispatch, requests, openByHand };
}
