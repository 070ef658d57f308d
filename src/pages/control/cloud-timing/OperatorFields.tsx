/*
 * Edits the name and colour under which the operator appears to the stewards, and stores each
 * field as soon as it is committed. Nothing is shown until the stored values have arrived, or
 * where the bridge cannot save them.
 */
import type { Settings } from '#common/domain/settings.ts';
import { getBridge } from '../../core/bridge/getBridge.ts';
import { useBridgeStatus } from '../../core/bridge/useBridgeStatus.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { ColourField } from '../../core/ui/ColourField.tsx';
import { Line } from '../../core/ui/Line.tsx';
import { TextField } from '../../core/ui/TextField.tsx';
import './cloudTimingTexts.ts';

/** Who the stewards chat with. */
export function OperatorFields() {
  const t = useTranslate();
  const { relayGetOperator, relaySetOperator } = getBridge();
  const [operator, setOperator] = useBridgeStatus<Settings['stewardOperator']>(relayGetOperator);
  if (!operator || !relaySetOperator) return null;
  // Sends the whole operator, so a new name goes out with the present colour. The local state
  // follows only after the bridge has accepted it. A failure comes back as false and not as an
  // exception: the name field is handed that result, the colour field drops it.
  const store = async (change: Partial<Settings['stewardOperator']>) => {
    const next = { ...operator, ...change };
    try {
      await relaySetOperator(next);
      setOperator(next);
      return true;
    } catch {
      return false;
    }
  };
  return (
    <Line size="l" label={t('control.cloudTiming.operator')}>
      <TextField
        placeholder={t('control.cloudTiming.name')}
        maxLength={80}
        value={operator.name}
        onCommit={(name) => store({ name })}
      />
      <ColourField
        label={t('control.cloudTiming.operatorColour')}
        placeholder={t('control.cloudTiming.operatorColour')}
        value={operator.color}
        onCommit={(color) => void store({ color })}
      />
    </Line>
  );
}
