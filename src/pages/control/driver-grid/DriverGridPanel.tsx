/*
 * Lays the cars out as a grid of tiles and turns presses into director commands. The preferences
 * and the search text decide which tiles come and in what order; the measured box then decides
 * their number per row and their size. The bar in the head changes those same preferences, so any
 * change runs through the whole path again. One camera menu is shared by the tiles and opens for
 * whichever car asked for it.
 */
import { useCallback, useState } from 'react';
import { NAME_FORMATS } from '#common/domain/scene/scalars.ts';
import { useCameraGroups } from '../../core/cameras/cameraGroups.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { sendDirectorCommand } from '../../core/server/sendDirectorCommand.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Empty } from '../../core/ui/Empty.tsx';
import { Group } from '../../core/ui/Group.tsx';
import { Menu } from '../../core/ui/Menu.tsx';
import { Panel } from '../../core/ui/Panel.tsx';
import { SearchField } from '../../core/ui/SearchField.tsx';
import { Segments } from '../../core/ui/Segments.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { Slider } from '../../core/ui/Slider.tsx';
import { useKeptState } from '../../core/ui/useKeptState.ts';
import { useElementSize } from '../monitor/useElementSize.ts';
import { BadgeMenu } from './BadgeMenu.tsx';
import { DriverTile, type TileFacts } from './DriverTile.tsx';
import { fitDriverGrid, fixedGrid, GRID_GAP } from './driverGridLayout.ts';
import {
  type DriverGridPrefs,
  gridFaces,
  gridSorts,
  sizeRange,
  useDriverGridPrefs,
} from './driverGridPrefs.ts';
import { useDriverTiles } from './useDriverTiles.ts';
import './driverGridTexts.ts';
import './driverGrid.css';

/**
 * Only what the commands need of the car, and a point instead of an element to open at.
 */
interface CameraMenu {
  readonly car: Pick<TileFacts, 'carNumber' | 'carIdx'>;
  readonly anchor: { readonly x: number; readonly y: number };
}

/** Every car as a tile: a press brings it into the picture, a right click offers its cameras. */
export function DriverGridPanel() {
  const t = useTranslate();
  const [prefs, update] = useDriverGridPrefs();
  const [search, setSearch] = useKeptState('driver-grid.search', '');
  const tiles = useDriverTiles(prefs, search);
  const [menu, setMenu] = useState<CameraMenu | null>(null);
  // Held as state and not as a ref: setting it renders again, so the size hook gets the element
  // once it is mounted.
  const [box, setBox] = useState<HTMLElement | null>(null);
  const { width, height } = useElementSize(box);
  // The same function on every render, so that it gives the tiles no new prop when the panel
  // renders for another reason.
  const openMenu = useCallback(
    (car: TileFacts, anchor: CameraMenu['anchor']) => setMenu({ car, anchor }),
    [],
  );
  // Fitting needs the height and the number of tiles, as all of them share the box. The fixed grid
  // takes the operator's size and asks only for the width.
  const { cols, tileW, tileH, scrolls } = prefs.autoFit
    ? fitDriverGrid(width, height, tiles.length, prefs.face)
    : fixedGrid(width, prefs.size, prefs.face);
  // Trimmed for the message alone: with nothing but spaces typed, an empty grid is reported as
  // empty and not as a search without a match.
  const query = search.trim();
  return (
    <Panel
      id="driver-grid"
      bodyClass="dg"
      head={<Bar prefs={prefs} update={update} search={search} onSearch={setSearch} />}
    >
      <div ref={setBox} className={`dg-box ${scrolls ? 'scrolls' : ''}`}>
        {tiles.length === 0 ? (
          <Empty
            icon="users"
            fact={query ? t('control.driverGrid.noMatch', { q: query }) : t('control.driverGrid.empty')}
          />
        ) : (
          <Group label={t('control.dock.panel.driverGrid')} className="dg-tiles">
            <div
              style={{
                gridTemplateColumns: `repeat(${cols}, ${tileW}px)`,
                gridAutoRows: `${tileH}px`,
                gap: GRID_GAP,
              }}
            >
              {tiles.map((tile) => (
                <DriverTile
                  key={tile.carIdx}
                  tile={tile}
                  face={prefs.face}
                  onFocus={focusCar}
                  onMenu={openMenu}
                />
              ))}
            </div>
          </Group>
        )}
      </div>
      {menu && <CarCameras {...menu} onClose={() => setMenu(null)} />}
    </Panel>
  );
}

/**
 * Needs nothing of the panel, so it stands outside and is the same function for each render.
 */
function focusCar({ carNumber: n, carIdx: ci }: TileFacts): void {
  sendDirectorCommand('focus-number', { n, ci });
}

/** Nothing while the simulator has named no cameras. */
function CarCameras({
  car: { carNumber: n, carIdx: ci },
  anchor,
  onClose,
}: CameraMenu & { onClose: () => void }) {
  const t = useTranslate();
  // All hooks come before the early return below, since React needs them in the same order on
  // every render.
  const groups = useCameraGroups();
  const group = useTopic('director', (director) => director.camGroupNumber);
  // The camera group in use is marked only if this car is the one in focus; for another car no
  // entry is on, even where the group number is the same.
  const focusedIdx = useTopic('director', (director) => director.focusedCarIdx) ?? null;
  if (groups.length === 0) return null;
  const heading = t('control.driverGrid.menu.label', { n });
  return (
    <Menu
      label={heading}
      anchor={anchor}
      onClose={onClose}
      items={[
        { heading },
        ...groups.map(({ num, name }) => ({
          label: name,
          on: focusedIdx === ci && num === group,
          radio: true as const,
          // Car and camera go out in one command, so choosing a camera also brings a car that
          // wasn't in the picture.
          onSelect: () => sendDirectorCommand('cam-number', { n, ci, group: num }),
        })),
      ]}
    />
  );
}

interface BarProps {
  prefs: DriverGridPrefs;
  update: (patch: Partial<DriverGridPrefs>) => void;
  search: string;
  onSearch: (text: string) => void;
}

/**
 * The size slider is there only while automatic fitting is off, because the fitted grid doesn't
 * use the size.
 */
function Bar({ prefs, update, search, onSearch }: BarProps) {
  const t = useTranslate();
  // Each label's key is the prefix with the value behind it, so the prefix must end in a dot and
  // each new value needs its own text. The type parameter keeps the exact values, which lets
  // onChange pass them on as a patch without a cast.
  const options = <V extends string>(values: readonly V[], key: string) =>
    values.map((value) => ({ value, label: t(`${key}${value}`) }));
  return (
    <div className="ui-bar dg-bar">
      <Segments
        label={t('control.driverGrid.face')}
        value={prefs.face}
        choices={[
          { value: gridFaces[0], label: t('control.driverGrid.face.livery'), icon: 'car' },
          { value: gridFaces[1], label: t('control.driverGrid.face.number'), icon: 'hash' },
        ]}
        iconsOnly
        onChange={(face) => update({ face })}
      />
      <SearchField
        label={t('control.driverGrid.filter')}
        value={search}
        onChange={onSearch}
        className="dg-search"
      />
      <Select
        label={t('control.driverGrid.sort')}
        title={t('control.driverGrid.sort')}
        value={prefs.sort}
        options={options(gridSorts, 'control.driverGrid.sort.')}
        onChange={(sort) => update({ sort })}
      />
      <Select
        label={t('control.driverGrid.name')}
        title={t('control.driverGrid.name')}
        value={prefs.nameStyle}
        options={options(NAME_FORMATS, 'control.driverGrid.name.')}
        onChange={(nameStyle) => update({ nameStyle })}
      />
      <BadgeMenu prefs={prefs} update={update} />
      {!prefs.autoFit && (
        <Slider
          label={t('control.driverGrid.size')}
          value={prefs.size}
          {...sizeRange}
          format={(size) => `${size} px`}
          onChange={(size) => update({ size })}
        />
      )}
    </div>
  );
}
