/*
 * Builds one check for each part of the telemetry graphic that can be left out, followed by a
 * note. The checks edit the nested `show` section, and `drawn` limits them to the parts that the
 * chosen style has.
 */
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { telemetry } from '#common/domain/scene/telemetry.ts';
import { isReplaced } from '../kit/isReplaced.ts';
import type { FormRow } from '../kit/rows.ts';
import { sectionRows } from '../kit/sectionRows.ts';
import './raceStateTexts.ts';

type Telemetry = SceneConfig['telemetry'];

/**
 * The section lies one level down, so a change is wrapped in `show` again before it goes to the
 * telemetry setter.
 */
const parts = sectionRows(
  telemetry.fields.show,
  (config) => config.telemetry.show,
  (show, { setTelemetry }) => setTelemetry({ show }),
);

/** What each style draws; the head-up one has no parts to leave out. */
const drawn: Readonly<Record<Telemetry['style'], readonly (keyof Telemetry['show'])[]>> = {
  sweep: ['name', 'livery', 'lapTimes', 'tyre', 'gaps'],
  card: ['livery', 'lapTimes', 'sectors', 'tyre', 'gaps'],
  hud: [],
};

export const telemetryRows: readonly FormRow[] = [
  ...(['name', 'livery', 'lapTimes', 'sectors', 'tyre', 'gaps'] as const).map((part) =>
    parts.check(part, `control.ovf.tel.show.${part}`, {
      // Follows the style as it changes: `sectors` is offered for `card` only, `name` for `sweep`
      // only, and `hud` leaves just the note.
      show: (config) => drawn[config.telemetry.style].includes(part),
      unused: isReplaced,
    }),
  ),
  { kind: 'note', textKey: 'control.ovf.tel.note' },
];
