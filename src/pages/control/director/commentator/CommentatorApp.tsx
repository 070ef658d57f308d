/*
 * Shows the field beside a sheet about one driver. Standings and the camera's car come from live
 * topics; a click in the rail picks a car, and following the camera again clears that pick.
 * Writing a note outranks both, so the sheet holds still until the note is finished. The rail and
 * the sheet draw on the same order and rows.
 */
import { useCallback, useRef, useState } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { fieldByPlace } from '#common/race/carTables.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { AppWindow } from '../../../core/ui/AppWindow.tsx';
import { Empty } from '../../../core/ui/Empty.tsx';
import { useControlPage } from '../../../core/windows/useControlPage.ts';
import { OnAirLamp } from '../../shell/OnAirLamp.tsx';
import { RaceFacts } from '../../shell/topBar/RaceFacts.tsx';
import { driverRows } from '../table/driverRows.ts';
import { useTableFacts } from '../table/useTableFacts.ts';
import { DriverSheet } from './DriverSheet.tsx';
import { FieldRail } from './FieldRail.tsx';
import { useLeagueNotes } from './useLeagueNotes.ts';
import '../../shell/shell.css';
import '../directorTexts.ts';
import './commentator.css';

const noCars: readonly StandingsCar[] = [];

/** What a commentator reads while he talks: the field, and all about the driver in the picture. */
export function CommentatorApp() {
  const t = useTranslate();
  useControlPage();
  const order = fieldByPlace(useTopic('standings', (standings) => standings.cars) ?? noCars);
  const onAir = useTopic('director', (director) => director.focusedCarIdx) ?? null;
  const notes = useLeagueNotes();
  const [picked, setPicked] = useState<number | null>(null);
  /** The page stays with him, wherever the camera goes: the rest of a sentence would land in another driver's note. */
  const [writingOf, setWritingOf] = useState<StandingsCar | null>(null);
  // The car being written about goes first, then the picked one, then the one on air: with 3, 7
  // and 12 the sheet shows 3. `??` lets car index 0 count as a choice. A car that isn't in the
  // order gives undefined, and the empty notice appears.
  const car = order.find(({ carIdx }) => carIdx === (writingOf?.carIdx ?? picked ?? onAir));
  // Renewed on each render, so that the callback below reads the current car although it is
  // created only once.
  const shown = useRef(car);
  shown.current = car;
  // The first call with true stores the car, later ones keep it, and false lets go. What is stored
  // is the entry from that moment, so its driver remains known even if somebody else takes over
  // the same car.
  const followWriting = useCallback(
    (isWriting: boolean) => setWritingOf((before) => (isWriting ? (before ?? shown.current ?? null) : null)),
    [],
  );
  const rows = driverRows(order, ['gap', 'int'], useTableFacts());
  const row = rows.find(({ carIdx }) => carIdx === car?.carIdx);
  return (
    <AppWindow className="cm">
      <OnAirLamp strip />
      <header className="cm-race">
        <RaceFacts />
      </header>
      <div className="cm-body">
        <FieldRail
          order={order}
          rows={rows}
          current={car?.carIdx ?? null}
          onAir={onAir}
          onPick={setPicked}
          isFollowing={picked === null && !writingOf}
          onFollow={() => setPicked(null)}
        />
        <main className="cm-main" data-region>
          {car && row ? (
            <DriverSheet car={car} row={row} notes={notes} writingOf={writingOf} onWriting={followWriting} />
          ) : (
            <Empty icon="user" fact={t('control.commentator.selectDriver')}>
              {t('control.commentator.selectDriverBody')}
            </Empty>
          )}
        </main>
      </div>
    </AppWindow>
  );
}
