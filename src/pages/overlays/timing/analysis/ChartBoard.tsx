/*
 * Frames a chart in a card and hands its settings to the style sheet as data attributes and the
 * `--pch-ts` variable. It draws no chart itself; that comes in as children, made from the data
 * described by `ChartInput`.
 */
import type { CSSProperties, ReactNode } from 'react';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import type { PitLogEntry, PositionHistory } from '#common/domain/live/raceRecords.ts';
import type { PositionChart } from '#common/domain/scene/positionChart.ts';

/** What the charts of the running race are drawn from. */
export interface ChartInput {
  settings: PositionChart;
  history: PositionHistory;
  cars: readonly StandingsCar[];
  pitLog: readonly PitLogEntry[];
}

interface Props {
  mode: PositionChart['mode'];
  isLapTime: boolean;
  textScale: number;
  /** Pictures beside the chart. */
  bayCount?: number;
  layout?: PositionChart['media']['layout'];
  children: ReactNode;
}

/**
 * Without lap times `data-metric` is left out altogether, whereas a board without pictures still
 * carries `data-bay="0"`.
 */
export function ChartBoard({ mode, isLapTime, textScale, bayCount = 0, layout, children }: Props) {
  return (
    <section
      className="air-card pch-board"
      data-mode={mode}
      data-metric={isLapTime ? 'lapTime' : undefined}
      data-bay={bayCount}
      data-bay-layout={layout}
      style={{ '--pch-ts': textScale } as CSSProperties}
      data-slot="board"
    >
      {children}
    </section>
  );
}
