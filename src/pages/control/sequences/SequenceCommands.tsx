/*
 * Edits the ordered list of commands that a sequence runs. The choices are built from the scene
 * config, the cameras and the custom graphics, then grouped for the select. The list itself
 * belongs to the parent, which gets a new array of ids with each addition or removal.
 */
import { useMemo } from 'react';
import { COMMAND_GROUPS, commandsFor } from '#common/domain/control/commands.ts';
import { MAX_SEQUENCE_COMMANDS } from '#common/domain/scene/sequences.ts';
import { useCameraGroups } from '../../core/cameras/cameraGroups.ts';
import { useSceneConfig } from '../../core/scene/useSceneConfig.ts';
import { commandLabel } from '../../core/texts/commandLabel.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import { Select } from '../../core/ui/Select.tsx';
import { useGraphicEntries } from '../../overlays/useOverlayCatalogue.ts';

/** Sequences don't set off each other this way, and windows are the operator's. */
const leftOut: ReadonlySet<string> = new Set(['sequences', 'app']);

interface Props {
  ids: readonly string[];
  onChange: (ids: readonly string[]) => void;
}

/** What keys do, run with the sequence one after the other. */
export function SequenceCommands({ ids, onChange }: Props) {
  const t = useTranslate();
  const { config } = useSceneConfig();
  const cameras = useCameraGroups();
  const entries = useGraphicEntries();
  // Going through COMMAND_GROUPS puts the commands of a group side by side, in the order of that
  // list, whatever order commandsFor gives. A group that isn't in COMMAND_GROUPS would not be
  // offered. Graphics without a custom part add nothing.
  const commands = useMemo(() => {
    const graphics = entries.flatMap(({ custom }) => custom ?? []);
    const all = commandsFor(config, cameras, graphics).filter(({ group }) => !leftOut.has(group));
    return COMMAND_GROUPS.flatMap((group) => all.filter((command) => command.group === group));
  }, [config, cameras, entries]);
  // At the maximum the select is disabled and its empty entry gives the limit in place of the
  // invitation to add. Its value is fixed to '', so it returns to that entry after each pick, and
  // picking the empty entry itself changes nothing.
  const isFull = ids.length >= MAX_SEQUENCE_COMMANDS;
  const first = isFull
    ? t('control.seq.commandsMax', { n: MAX_SEQUENCE_COMMANDS })
    : t('control.seq.commandAdd');
  return (
    <>
      <ol>
        {ids.map((id, index) => {
          // A stored id may have no command now, for instance when it is not among the current
          // choices. The row then names the id and can still be removed. Ids serve as React keys,
          // which works because chosen ones are no longer offered and so can't be added twice.
          const command = commands.find((one) => one.id === id);
          return (
            <li key={id} className="seq-command">
              <span className="ui-soft">{index + 1}.</span>
              <span className="ui-cut">
                {command ? commandLabel(command, t) : t('control.seq.commandMissing', { id })}
              </span>
              <Button
                kind="quiet"
                size="s"
                icon="x"
                label={t('control.seq.commandRemove')}
                onClick={() => onChange(ids.filter((other) => other !== id))}
              />
            </li>
          );
        })}
      </ol>
      <Select
        label={t('control.seq.commandAdd')}
        value=""
        disabled={isFull}
        options={[
          { value: '', label: first },
          ...commands
            .filter(({ id }) => !ids.includes(id))
            .map((command) => ({
              value: command.id,
              label: commandLabel(command, t),
              group: t(`control.settings.hotkeys.group.${command.group}`),
            })),
        ]}
        onChange={(id) => id && onChange([...ids, id])}
      />
    </>
  );
}
