import { type RefObject, use, useLayoutEffect } from 'react';
import {
  elevationAt,
  pointAtFraction,
  type SectorSplits,
  type TrackPoint,
} from '#common/domain/trackProfile.ts';
import type { TrackProfile } from '#common/domain/tracks.ts';
import { UnseenContext } from '../../../core/frame/frameContexts.ts';
import { isStillRender, motionReduced } from '../../../core/page/pageKind.ts';
import { TimersPausedContext } from '../../../core/timers/TimersPausedContext.ts';
import { drawnLap, drawnShare, type LapMoment, lapMomentAt } from './lapDrawing.ts';
import { chartScale } from './trackArt.ts';

/**
 * Moves what shows the lap inside `stage`, without drawing the component again: the paths of class "nv-ti-sector", the
 * corners ("nv-ti-corner", with their place as `data-at`), the car, and the chart's marker. Parts that the operator
 * switches on meanwhile join in.
 */
export function useLapDrawing(
  stage: RefObject<HTMLElement | null>,
  profile: TrackProfile,
  [second, third]: SectorSplits,
): void {
  const isUnseen = use(UnseenContext);
  const isStill = use(TimersPausedContext) || isStillRender() || motionReduced();
  useLayoutEffect(() => {
    const root = stage.current;
    if (!root || isUnseen) return;
    const show = lapPainter(root, profile, [0, second, third, 1]);
    show(isStill ? drawnLap : lapMomentAt(0));
    if (isStill) {
      // What is switched on later is drawn, too.
      const added = new MutationObserver(() => show(drawnLap));
      added.observe(root, { childList: true, subtree: true });
      return () => added.disconnect();
    }
    const start = performance.now();
    let frame = requestAnimationFrame(function next(now) {
      show(lapMomentAt(now - start));
      frame = requestAnimationFrame(next);
    });
    return () => cancelAnimationFrame(frame);
  }, [stage, profile, second, third, isStill, isUnseen]);
}

function lapPainter(root: HTMLElement, profile: TrackProfile, bounds: readonly number[]) {
  // These lists follow what is in the document.
  const byClass = (name: string) => root.getElementsByClassName(name);
  const [sectors, corners] = [byClass('nv-ti-sector'), byClass('nv-ti-corner')];
  const [cars, lines, dots] = [byClass('nv-ti-car'), byClass('nv-ti-now'), byClass('nv-ti-dot')];
  const place = profile.elev.length > 1 ? chartScale(profile.elev) : null;
  return ({ position, drawn }: LapMoment) => {
    [...sectors].forEach((path, index) => {
      const share = drawnShare(drawn, bounds[index] ?? 0, bounds[index + 1] ?? 1);
      // The round end of a path without length would be seen as a dot.
      path.setAttribute('visibility', share > 0 ? 'visible' : 'hidden');
      path.setAttribute('stroke-dashoffset', String(1 - share));
    });
    for (const corner of corners) {
      corner.classList.toggle('is-on', Number(corner.getAttribute('data-at')) <= drawn);
    }
    move(cars[0], pointAtFraction(profile, position));
    const heightM = elevationAt(profile, position);
    if (!place || heightM === null) return;
    const [x, y] = place(position, heightM);
    move(lines[0], [x, 0]);
    move(dots[0], [x, y]);
  };
}

function move(element: Element | undefined, [x, y]: TrackPoint): void {
  if (element instanceof HTMLElement) element.style.transform = `translate(${x}px, ${y}px)`;
}
