import type { CSSProperties } from 'react';
import './signalTestPattern.css';

const boxes: readonly CSSProperties[] = [
  { left: 300, top: 100, width: 300, height: 200, background: 'rgb(255 255 255 / 50%)' },
  { left: 700, top: 100, width: 200, height: 200, background: '#f00' },
  { left: 950, top: 100, width: 200, height: 200, background: '#0f0' },
  { left: 1200, top: 100, width: 200, height: 200, background: '#00f' },
];

/** Shows at the far end of a video line whether transparency, pure colours, sharp text and even motion arrive. */
export function SignalTestPattern() {
  return (
    <div className="signal-test">
      {boxes.map((style) => (
        <i key={style.left} style={style} />
      ))}
      <p>Alpha test — sharp text over transparency</p>
      <b />
    </div>
  );
}
