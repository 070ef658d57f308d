// The parts that cards of the race have in common. Their switches are those of the cards' own forms.
import type { OverlayKey } from '#common/domain/overlays/registry.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import { positionChartRows } from '../../../../forms/analysis/positionChartRows.ts';
import { fastestLapRows } from '../../../../forms/analysis/raceGraphicRows.ts';
import { gridRows } from '../../../../forms/boards/gridRows.ts';
import { podiumRows } from '../../../../forms/boards/podiumRows.ts';
import { onboardBugRows } from '../../../../forms/cameras/onboardBugRows.ts';
import { driverCardRows } from '../../../../forms/drivers/driverCardRows.tsx';
import { onesToWatchRows } from '../../../../forms/drivers/onesToWatchRows.ts';
import type { FormRow, OverlayLook, ValueRow } from '../../../../forms/kit/rows.ts';
import type { RowsOf } from '../../../../forms/kit/settingsForm.tsx';
import { quickSettingsOf } from '../../../../forms/quick/quickSettingsTable.ts';
import '../../../../forms/quick/quickSettingsTexts.ts';

/** The last word of what the forms call them. */
const partWords = {
  photo: ['showPhoto', 'photo', 'headshots'],
  flag: ['showFlag'],
  team: ['showTeam'],
  class: ['showClass', 'showChip'],
  make: ['showMfr', 'make', 'mfr'],
  car: ['showCar', 'carRender'],
  camera: ['showCam', 'cam'],
  sponsor: ['sponsor'],
  track: ['showTrack', 'track'],
} as const satisfies Readonly<Record<string, readonly string[]>>;
type CardPart = keyof typeof partWords;
export const cardParts = Object.keys(partWords) as readonly CardPart[];

export interface RaceCard {
  readonly overlay: OverlayKey;
  readonly rowsOf: RowsOf;
  /** Says what has to be chosen before it has any of the parts. */
  readonly hintKey?: string;
}

const card = (overlay: OverlayKey, rows: readonly FormRow[] | RowsOf, hintKey?: string): RaceCard => ({
  overlay,
  rowsOf: (read) => [...quickSettingsOf(overlay), ...(typeof rows === 'function' ? rows(read) : rows)],
  ...(hintKey && { hintKey }),
});

export const raceCards: readonly RaceCard[] = [
  card('driver-card', driverCardRows),
  card('ones-to-watch', onesToWatchRows),
  card('position-chart', positionChartRows, 'control.jask.race.hint.chart'),
  card('onboard-bug', onboardBugRows),
  card('grid', gridRows, 'control.jask.race.hint.grid'),
  card('fastest-lap', fastestLapRows),
  card('podium', podiumRows),
];

/** The switch of the part, where the card has it as it is set now. */
export function switchOf(
  rows: readonly FormRow[],
  part: CardPart,
  config: SceneConfig,
  look: OverlayLook,
): ValueRow | undefined {
  const words: readonly string[] = partWords[part];
  return rows.find(
    (row): row is ValueRow =>
      row.kind === 'check' &&
      words.includes(row.labelKey.split('.').at(-1) ?? '') &&
      (row.show?.(config, look) ?? true),
  );
}
