/*
 * Lists the form rows for the car render: a choice of fallback and a row that applies the section.
 */
import { carRender } from '#common/domain/scene/carRender.ts';
import type { FormRow } from '../kit/rows.ts';
import { StudioApplyRow } from '../kit/StudioApplyRow.tsx';
import { sectionRows } from '../kit/sectionRows.ts';
import './raceStateTexts.ts';

/**
 * Binds the rows to one section of the config; a change hands only the changed part to the setter.
 */
const render = sectionRows(
  carRender,
  (config) => config.carRender,
  (part, { setCarRender }) => setCarRender(part),
);

export const carRenderRows: readonly FormRow[] = [
  render.select('fallback', 'control.ovf.carRender.noLivery', 'control.ovf.carRender.fallback.', {
    tipKey: 'control.ovf.carRender.fallbackNote',
  }),
  { kind: 'own', Content: () => <StudioApplyRow section="car-render" /> },
];
