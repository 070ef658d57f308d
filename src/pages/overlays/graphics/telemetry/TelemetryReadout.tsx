/*
 * Shows the instruments of the followed car in one of several looks, chosen by the scene's
 * telemetry style. The readout is worked out once here and spread into the look, which only has to
 * draw it. When useReadout turns null, the section leaves the tree inside AnimatePresence, which
 * can keep it mounted until its exit animation is over.
 */
import './telemetry.css';
import { AnimatePresence, motion } from 'motion/react';
import type { ComponentType } from 'react';
import type { Telemetry } from '#common/domain/scene/telemetry.ts';
import { FrameCover } from '../../../core/frame/FrameCover.tsx';
import { useSceneClass } from '../../../core/frame/useSceneClass.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { useClassStyle } from '../../kit/classStyle.ts';
import { useEntrance } from '../../kit/entrance.ts';
import { useRaceFlag } from '../../kit/useRaceFlag.ts';
import { CardLook } from './CardLook.tsx';
import { HudLook } from './HudLook.tsx';
import { SweepLook } from './SweepLook.tsx';
import { type Readout, useReadout } from './useReadout.ts';

/**
 * Keyed by the type of the setting, so a style added there won't compile until it has a look here.
 */
const looks: Readonly<Record<Telemetry['style'], ComponentType<Readout>>> = {
  card: CardLook,
  hud: HudLook,
  sweep: SweepLook,
};

/** The instruments of the car in the picture. */
export function TelemetryReadout() {
  useSceneClass('telemetry-scene');
  const readout = useReadout();
  const style = useSceneValue(({ telemetry }) => telemetry.style);
  const classStyle = useClassStyle();
  const raceFlag = useRaceFlag();
  const entrance = useEntrance('fromLeft');
  // The capital letter matters: JSX takes a lower-case name for an HTML element.
  const Look = looks[style];
  return (
    <div className="tele-home">
      <AnimatePresence>
        {readout && (
          <motion.section
            className="air-card tele"
            style={classStyle(readout.car.classColor) as Record<string, string>}
            data-look={style}
            data-race-flag={raceFlag}
            data-slot="card"
            {...entrance}
          >
            <FrameCover overlay="telemetry" />
            <Look {...readout} />
          </motion.section>
        )}
      </AnimatePresence>
    </div>
  );
}
