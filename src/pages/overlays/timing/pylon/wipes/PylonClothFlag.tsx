/*
 * Runs one drawing loop for as long as the component is mounted. Renders don't restart the loop:
 * they leave their props in a ref, which each frame reads afresh. The start of the phase is kept
 * there too, and the frame's motion follows from the time since then.
 */
import { useEffect, useRef } from 'react';
import { type ClothLook, clothMotion, createClothRenderer } from './clothRenderer.ts';
import type { WipePhase } from './flagSequence.ts';

interface Props {
  look: ClothLook;
  phase: WipePhase;
  enterMs: number;
  exitMs: number;
}

/** A flag that waves across the board. Where it can't be drawn, the wipe below shows by itself. */
export function PylonClothFlag(props: Props) {
  const canvas = useRef<HTMLCanvasElement>(null);
  const latest = useRef({ ...props, since: 0 });
  // Without a dependency list this runs after each render, and before the loop's effect on mount.
  // A render within the same phase keeps `since`, else the flag would jump back to the phase's
  // start.
  useEffect(() => {
    const isNewPhase = latest.current.since === 0 || latest.current.phase !== props.phase;
    latest.current = { ...props, since: isNewPhase ? performance.now() : latest.current.since };
  });

  useEffect(() => {
    const element = canvas.current;
    const plate = element?.parentElement;
    const renderer = element && createClothRenderer(element);
    if (!plate || !renderer) return;
    const start = performance.now();
    let frame = requestAnimationFrame(function draw(now) {
      const { look, phase, since, ...lengths } = latest.current;
      renderer.draw({
        ...clothMotion(phase, now - since, lengths),
        timeSec: (now - start) / 1000,
        look,
      });
      frame = requestAnimationFrame(draw);
    });
    // The plate below it then keeps still.
    plate.dataset.live = '';
    const onLost = (event: Event) => {
      event.preventDefault();
      cancelAnimationFrame(frame);
      delete plate.dataset.live;
    };
    element.addEventListener('webglcontextlost', onLost);
    // The listener goes before dispose, which loses the context on purpose.
    return () => {
      cancelAnimationFrame(frame);
      element.removeEventListener('webglcontextlost', onLost);
      delete plate.dataset.live;
      renderer.dispose();
    };
  }, []);
  return <canvas ref={canvas} className="pylon-cloth" />;
}
