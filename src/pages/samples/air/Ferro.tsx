/*
 * Draws the status bar once for each flag and then lower thirds in three tones. Driver names, the
 * first car's number and team, and race control come from the live topics; lap times, labels and
 * the round are fixed text. The first two lower thirds depend on the cars in the standings, the
 * safety car one does not.
 */
import type { SimFlag } from '#common/domain/enums.ts';
import { useTopic } from '../../core/live/topicHooks.ts';
import { FerroLowerThird } from '../../overlays/kit/ferro/FerroLowerThird.tsx';
import { FerroStatusBar } from '../../overlays/kit/ferro/FerroStatusBar.tsx';
import {
  FerroFlagGlyph,
  FerroNameBlock,
  FerroScLabel,
  FerroStat,
  FerroTitleBlock,
} from '../../overlays/kit/ferro/ferroPanelParts.tsx';

const round = { round: 4, date: '12 Mar', trackId: 1, completed: false };
/**
 * Also used as React keys, so a flag may stand here only once.
 */
const flags: readonly SimFlag[] = ['green', 'yellow', 'caution', 'red', 'none'];

/** The lower third and the status bar of the look with signal lamps. */
export function Ferro() {
  // Without standings the empty list leaves both names undefined, and with one car only second is.
  // Each lower third checks its own car, so one can show without the other.
  const [first, second] = useTopic('standings', (payload) => payload.cars) ?? [];
  // Turns a missing session into null, as the status bar is given null and not undefined for no
  // message.
  const raceControl = useTopic('session', (session) => session.raceControl) ?? null;
  // The lower thirds differ in what fills them: the first has a side of its own with a set width,
  // the second a plain text with sideKind 'end', and the third no side.
  return (
    <div className="kit-ferro">
      {flags.map((flag) => (
        <FerroStatusBar
          key={flag}
          flag={flag}
          label="Practice"
          timedFinalLap={false}
          round={round}
          roundsTotal={12}
          temps="21°C"
          meta={['Port Kestrel']}
          raceControl={raceControl}
        />
      ))}
      {first && (
        <FerroLowerThird
          tone="purple"
          topLine
          block={<FerroTitleBlock title="Fastest lap" sub="Lap 18" subTone="signal" />}
          side={<FerroStat label="Lap time" value="1:32.560" />}
          sideWidth={210}
        >
          <FerroNameBlock eyebrow={`#${first.carNumber}`} name={first.driverName} meta={first.team ?? ''} />
        </FerroLowerThird>
      )}
      {second && (
        <FerroLowerThird tone="penalty" block={<FerroFlagGlyph />} side="Lap 19" sideKind="end">
          <FerroNameBlock eyebrow="Drive-through" name={second.driverName} />
        </FerroLowerThird>
      )}
      <FerroLowerThird tone="yellow" block={<FerroScLabel label="SC" />}>
        <FerroTitleBlock title="Safety car" sub="No overtaking" subTone="signal" />
      </FerroLowerThird>
    </div>
  );
}
