/*
 * Shows the lamps that tell whether viewers see something, in each shape they come in. One table
 * of states feeds both the row of keys and the grid of cells, so the two can be compared state by
 * state; the camera keys, corner lamps and bars have their states written in place. Only the key
 * to try out reacts here.
 */
import { useState } from 'react';
import { Button } from '../../core/ui/Button.tsx';
import { CornerLamp } from '../../core/ui/CornerLamp.tsx';
import { CueKey, type LampState } from '../../core/ui/Lamp.tsx';
import { TakeBar } from '../../core/ui/TakeBar.tsx';

/**
 * State, label and, where there is one, a note. The row of keys leaves the note out and the cells
 * pass it on, undefined for the first four. Each state is also the React key in both places, so it
 * may appear only once; a second example of a state is written out below, as with Safety car.
 */
const states: readonly (readonly [LampState, string, string?])[] = [
  ['off', 'Results'],
  ['ready', 'Pit pop-up'],
  ['air', 'Leaderboard'],
  ['next', 'Podium'],
  ['wait', 'Career card', 'No data'],
  ['warn', 'League points ticker', 'No data'],
  ['hidden', 'Telemetry readout', 'Hidden by layout'],
];

export function Lamps() {
  // Switches the one key between off and air. The corner lamps and bars don't follow it, so they
  // go on showing their own fixed states.
  const [live, setLive] = useState(false);
  return (
    <div className="kit-stack">
      <div className="kit-line">
        {states.map(([state, label]) => (
          <CueKey key={state} state={state} label={label} />
        ))}
        <CueKey state={live ? 'air' : 'off'} label="Try me" onClick={() => setLive(!live)} />
        <CueKey state="air" label="Safety car" flash />
      </div>
      <div className="kit-cells">
        {states.map(([state, label, note]) => (
          <CueKey key={state} shape="cell" state={state} label={label} note={note} />
        ))}
        <CueKey shape="cell" state="air" label="Championship playoff / finals" />
      </div>
      <div className="kit-line">
        <CueKey shape="camera" state="air" label="TV1" />
        <CueKey shape="camera" state="off" label="Cockpit" />
        <CueKey shape="camera" state="next" label="Far chase" />
      </div>
      <div className="kit-cells">
        <CornerLamp state="off" detail="No graphics" />
        <CornerLamp state="air" detail="6 graphics" />
        <CornerLamp state="held" detail="6 graphics held back" />
        <CornerLamp state="lost" detail="Viewers keep the last picture" />
        <CornerLamp strip state="air" detail="6 graphics" />
      </div>
      <TakeBar state="next" text="Podium is lined up. Viewers don’t see it.">
        <Button kind="quiet">Close</Button>
        <Button kind="primary" size="l">
          Go live
        </Button>
      </TakeBar>
      <TakeBar state="air" text="Viewers see Podium.">
        <Button size="l">Take off</Button>
      </TakeBar>
      <TakeBar state="warn" text="Graphics are hidden.">
        <Button size="l">Switch off</Button>
      </TakeBar>
    </div>
  );
}
