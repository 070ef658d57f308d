/*
 * Lists the settings rows of the wall of driver cameras and draws the pickers for its tiles. The
 * rows read and write one section of the scene config, and many of them show only for certain
 * values of that section, such as the fill or the layout. With the manual fill, `WallTiles` offers
 * one driver picker per tile and stores the picks as one ordered list of ids.
 */
import {
  driverCamWall,
  driverCamWallConfig,
  MAX_CAM_WALL_TILES,
} from '#common/domain/scene/cameras/camWall.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { isCamUsable } from '../../core/cameras/crewCams.ts';
import { useSceneConfig } from '../../core/scene/useSceneConfig.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Line } from '../../core/ui/Line.tsx';
import { DriverSelect } from '../kit/DriverSelect.tsx';
import type { FormRow } from '../kit/rows.ts';
import { sectionRows } from '../kit/sectionRows.ts';
import { withPick } from './camInput.ts';
import './cameraFormTexts.ts';

const wall = sectionRows(driverCamWall.of, driverCamWallConfig, (part, { setDriverCamWall }) =>
  setDriverCamWall(part),
);

/**
 * Makes a `show` test: `fills('battle')` gives a function that is true while the stored fill is
 * `battle`. The config is read at the time of the call, not when the rows are built.
 */
const fills =
  (...words: readonly string[]) =>
  (config: SceneConfig) =>
    words.includes(driverCamWallConfig(config).fill);

export const camWallRows: readonly FormRow[] = [
  wall.select('fill', 'control.ovf.dcw.fill', 'control.ovf.dcw.fill.'),
  { kind: 'note', textKey: 'control.ovf.dcw.battleNote', show: fills('battle') },
  { kind: 'note', textKey: 'control.ovf.dcw.storyNote', show: fills('gainers', 'losers', 'irating') },
  { kind: 'own', Content: WallTiles, show: fills('manual') },
  wall.select('layout', 'control.ovf.dcw.layout', 'control.ovf.dcw.layout.'),
  wall.stepper('count', 'control.ovf.dcw.count', {
    // With the `twoUp` layout the number of tiles is not up for choice, so the stepper goes away.
    show: (config) => driverCamWallConfig(config).layout !== 'twoUp',
  }),
  { kind: 'note', textKey: 'control.ovf.dcc.camsWhere' },
  wall.check('fullScreen', 'control.ovf.dcw.fullScreen', { tipKey: 'control.ovf.dcw.fullScreen.note' }),
  wall.select('offline', 'control.ovf.dcw.offline', 'control.ovf.dcc.offline.'),
  wall.check('showStraps', 'control.ovf.dcw.straps'),
  wall.stepper('strapScale', 'control.ovf.dcw.strapSize', {
    as: 'percent',
    step: 10,
    show: (config) => driverCamWallConfig(config).showStraps,
  }),
  wall.check('highlightOnAir', 'control.ovf.dcw.highlight'),
  wall.select('quality', 'control.ovf.dcw.quality', 'control.ovf.dcw.quality.', {
    tipKey: 'control.ovf.dcw.qualityNote',
  }),
];

/** Whose camera has which tile; the next one is offered when those before it are taken. */
function WallTiles() {
  const t = useTranslate();
  const { config, setters } = useSceneConfig();
  const { custIds } = driverCamWallConfig(config);
  // One picker more than there are picks, up to the maximum: two drivers give three pickers, and
  // an empty list still gives one.
  const tiles = Array.from({ length: Math.min(MAX_CAM_WALL_TILES, custIds.length + 1) }, (_, index) => index);
  return (
    <>
      {tiles.map((index) => {
        // Tiles count from 0 in the list and from 1 in the label. `withPick` closes gaps, so
        // clearing tile 1 moves the later drivers up. Giving tile 1 the driver of tile 2 turns [a,
        // b] into [b].
        const label = t('control.ovf.dcw.tile', { n: index + 1 });
        return (
          <Line key={index} label={label}>
            <DriverSelect
              value={custIds[index] ?? null}
              noneLabel={t('control.ovf.dcw.tileNone')}
              onChange={(custId) => setters.setDriverCamWall({ custIds: withPick(custIds, index, custId) })}
            />
          </Line>
        );
      })}
      {custIds.some((custId) => !isCamUsable(config.driverCams?.[custId])) && (
        <p className="form-note warn">{t('control.ovf.dcw.noCam')}</p>
      )}
    </>
  );
}
