import { useTranslate } from '../../core/texts/useTranslate.ts';
import { useIsExampleCar } from './exampleCar.ts';
import { useRaceSource } from './liveSnapshot.ts';
import './valueTexts.ts';
import './values.css';

interface Props {
  /** The value comes from the operator's tables, which may not be on air yet. */
  isOwnData?: boolean;
  /** The samples are those of a list's first row. */
  inRow?: boolean;
}

/** Where the samples below come from, so that nobody takes made-up ones for the race. */
export function SourceLine({ isOwnData = false, inRow = false }: Props) {
  const t = useTranslate();
  const source = useRaceSource();
  const isExample = useIsExampleCar() && !isOwnData && !inRow;
  return (
    <p className="val-source">
      <b>{t(`control.builder.data.source.${isOwnData ? 'customDraft' : source}`)}</b>
      {isExample && ` · ${t('control.builder.data.exampleCar')}`}
      {inRow && ` · ${t('control.builder.data.firstRow')}`}
    </p>
  );
}
