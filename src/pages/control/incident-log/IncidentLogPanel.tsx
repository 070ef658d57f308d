/*
 * Shows the incident log as a panel: a bar of settings on top, the incidents in sections, and the
 * accuracy of the predictions below. Rows come from useIncidentLog and pass through the kind
 * filter; SessionSections then hands them on by session to Lines, where logItems turns them into
 * single lines and groups. Rewind time and kinds are kept settings, while the detection mode is
 * written to the scene's config. Which line is selected and which groups are open is state of each
 * Lines, so a selection in one section leaves the others as they are.
 */
import { useRef, useState } from 'react';
import { incidentKinds } from '#common/domain/enums.ts';
import type { IncidentRow } from '#common/race/incidents/raceLists.ts';
import { getOverlayHubClient } from '../../core/live/pageClient.ts';
import { useSceneValue } from '../../core/scene/useSceneValue.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Count } from '../../core/ui/Badge.tsx';
import { Button } from '../../core/ui/Button.tsx';
import { ConfirmButton } from '../../core/ui/ConfirmButton.tsx';
import { Empty } from '../../core/ui/Empty.tsx';
import { LogList } from '../../core/ui/LogRow.tsx';
import { Menu } from '../../core/ui/Menu.tsx';
import { NumberField } from '../../core/ui/NumberField.tsx';
import { Panel } from '../../core/ui/Panel.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { useIncidentLog } from '../incidents/incidentTimeline.ts';
import { SessionSections } from '../incidents/SessionSections.tsx';
import { CaptureKey, DetectorTuning } from './DetectorTuning.tsx';
import { IncidentGroupLine, IncidentLine } from './IncidentLines.tsx';
import { logItems } from './logItems.ts';
import {
  incidentModes,
  MAX_REWIND_SEC,
  noteSetting,
  useIncidentMode,
  useKindFilter,
  useRewindSec,
} from './logSettings.ts';
import { PredictionAccuracy } from './PredictionAccuracy.tsx';
import './incidentLogTexts.ts';
import './incidentLog.css';

/** All incidents of the event, to look at again and to rule on. */
export function IncidentLogPanel() {
  const t = useTranslate();
  const { rows } = useIncidentLog();
  const [rewindSec, setRewindSec] = useRewindSec();
  const [kinds, setKinds] = useKindFilter();
  const isDeveloper = useSceneValue((config) => config.devAdjustments);
  // A checkered row doesn't ask for its own kind: it stays as long as at least one kind is chosen.
  // With only 'pit' chosen, pit and checkered rows stay and a contact goes; with nothing chosen
  // the list is empty, whatever the log holds.
  const shown = rows.filter(({ kind }) => (kind === 'checkered' ? kinds.length > 0 : kinds.includes(kind)));
  return (
    <Panel
      id="incident-log"
      head={
        <div className="ui-bar inl-bar">
          <Source count={rows.length} />
          <span className="ui-grow" />
          <NumberField
            plain
            size="s"
            mark="↺"
            className="inl-rewind"
            label={t('control.incident.tools.rewindTitle')}
            value={rewindSec}
            min={0}
            max={MAX_REWIND_SEC}
            unit={t('control.incident.tools.rewindSuffix')}
            onCommit={(next) => {
              // Storing the value and noting its use are separate steps: noteSetting only reports,
              // so without the setter nothing would change.
              setRewindSec(next);
              noteSetting('rewind', next);
            }}
          />
          <KindFilter kinds={kinds} onChange={setKinds} />
          {isDeveloper && <CaptureKey />}
          {rows.length > 0 && (
            <ConfirmButton
              size="s"
              icon="trash"
              label={t('control.incident.bar.clear')}
              onConfirm={() => getOverlayHubClient().clearRaceList('incidents')}
            />
          )}
        </div>
      }
      foot={
        <>
          <PredictionAccuracy />
          {isDeveloper && <DetectorTuning />}
        </>
      }
    >
      {shown.length === 0 ? (
        <NoIncidents shownKinds={kinds.length} />
      ) : (
        <SessionSections id="incident-log.sections" rows={shown}>
          {(ofSession, label) => <Lines label={label} rows={ofSession} rewindSec={rewindSec} />}
        </SessionSections>
      )}
    </Panel>
  );
}

/**
 * Tells two modes that can differ: the word shows the one the log reports as in effect, the select
 * the one chosen in the scene's config. The count is of all rows, before the kind filter.
 */
function Source({ count }: { count: number }) {
  const t = useTranslate();
  const { mode: effective } = useIncidentLog();
  const [mode, setMode] = useIncidentMode();
  // Any effective mode other than 'live' reads as prediction, so the text key is one of just two.
  const source = effective === 'live' ? 'live' : 'pred';
  return (
    <>
      <span className="inl-rec" title={t('control.incident.bar.rec')} />
      <span
        className="inl-source"
        title={t(
          source === 'live' ? 'control.incident.bar.srcLiveTitle' : 'control.incident.bar.srcPredTitle',
        )}
      >
        {t(`control.incident.bar.${source}`)}
      </span>
      <Count value={count} />
      <Select
        size="s"
        label={t('control.incident.bar.modeTitle')}
        title={t('control.incident.bar.modeTitle')}
        value={mode}
        options={incidentModes.map((value) => ({ value, label: t(`control.incident.mode.${value}`) }))}
        onChange={(next) => {
          setMode(next);
          noteSetting('mode', next);
        }}
      />
    </>
  );
}

/**
 * The caller owns the chosen kinds; only whether the menu is open is kept here.
 */
function KindFilter({
  kinds,
  onChange,
}: {
  kinds: ReturnType<typeof useKindFilter>[0];
  onChange: ReturnType<typeof useKindFilter>[1];
}) {
  const t = useTranslate();
  // The menu hangs from this button. The ref is still null in the first render, but the menu needs
  // a press to open, and by then the button is mounted.
  const key = useRef<HTMLButtonElement>(null);
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <Button
        ref={key}
        size="s"
        icon="filter"
        title={t('control.incident.tools.typesTitle')}
        aria-label={`${t('control.incident.tools.types')} ${kinds.length}/${incidentKinds.length}`}
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
      >
        {kinds.length}/{incidentKinds.length}
      </Button>
      {isOpen && key.current && (
        <Menu
          label={t('control.incident.tools.types')}
          anchor={key.current}
          placement="bottom-end"
          onClose={() => setOpen(false)}
          items={incidentKinds.map((kind) => {
            const isOn = kinds.includes(kind);
            return {
              label: t(`control.incident.kind.${kind}`),
              on: isOn,
              onSelect() {
                // Builds a new array rather than changing the kept one. A kind switched back on
                // goes to the end: 'contact' taken from contact, wall leaves wall, and choosing it
                // again gives wall, contact. That is harmless, as the panel only asks for
                // membership and length.
                onChange(isOn ? kinds.filter((other) => other !== kind) : [...kinds, kind]);
                // Notes which kind was pressed, not whether it went on or off.
                noteSetting('kind', kind);
              },
            };
          })}
        />
      )}
    </>
  );
}

/**
 * Stands in for the list when no row passes the filter, so the log itself may still hold rows. The
 * title depends on whether some kind is switched off, the text below on the reason.
 */
function NoIncidents({ shownKinds }: { shownKinds: number }) {
  const t = useTranslate();
  const { mode } = useIncidentLog();
  // No kind chosen goes before the mode, since then nothing could show in either mode. With some
  // kinds off but not all, the title speaks of what is shown while this text still follows the
  // mode.
  const sub = shownKinds === 0 ? 'filtered' : mode === 'live' ? 'recording' : 'spectating';
  return (
    <Empty
      icon="car-crash"
      fact={t(
        shownKinds < incidentKinds.length
          ? 'control.incident.empty.titleShown'
          : 'control.incident.empty.titleYet',
      )}
    >
      {t(`control.incident.empty.${sub}`)}
    </Empty>
  );
}

interface LinesProps {
  label: string;
  rows: readonly IncidentRow[];
  rewindSec: number;
}

function Lines({ label, rows, rewindSec }: LinesProps) {
  // Holds an item's id, not its place. When a second report joins report 3, the line keeps place 3
  // but its id turns from '3' to 'group 3', so the selection stays with the report and shows again
  // once the group is opened.
  const [selected, select] = useState<string | null>(null);
  // Ids such as 'group 3', made from the last report of the cluster, so newer reports that join
  // leave the group open.
  const [open, setOpen] = useState<ReadonlySet<string>>(new Set());
  function toggle(id: string) {
    // Works on a copy, because React skips an update that hands back the same Set.
    const next = new Set(open);
    // delete answers false when the id wasn't there, which makes this one line both close and
    // open.
    if (!next.delete(id)) next.add(id);
    setOpen(next);
  }

  return (
    <LogList
      label={label}
      rows={logItems(rows, open)}
      keyOf={({ place }) => place}
      partOf={(item) => ('row' in item ? item.partOf : undefined)}
    >
      {(item) => {
        const line = { isSelected: item.id === selected, rewindSec, onSelect: () => select(item.id) };
        // Only single reports carry `row`; past this return the type is narrowed to a group with
        // its cluster.
        if ('row' in item)
          return <IncidentLine key={item.id} row={item.row} isPart={item.partOf !== undefined} {...line} />;
        return (
          <IncidentGroupLine
            key={item.id}
            cluster={item.cluster}
            isOpen={open.has(item.id)}
            onToggle={() => toggle(item.id)}
            {...line}
          />
        );
      }}
    </LogList>
  );
}
