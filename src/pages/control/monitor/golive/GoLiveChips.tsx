/*
 * Draws one button for each go-live key and hands presses to its parent, without state of its own.
 * A press on the picked chip reports null and so drops the pick. Being picked and being on air are
 * marked separately, the first by `on`, the second by the lamp and the `live` class, so one chip
 * can show both.
 */
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Button } from '../../../core/ui/Button.tsx';
import { Group } from '../../../core/ui/Group.tsx';
import { Lamp } from '../../../core/ui/Lamp.tsx';
import { type GoLiveKey, goLiveKeys, goLiveName } from './goLiveStatus.ts';

interface Props {
  picked: GoLiveKey | null;
  onAir: ReadonlySet<GoLiveKey>;
  onPick: (key: GoLiveKey | null) => void;
}

/** The boards for the end of the race; a press shows one in the monitor alone. */
export function GoLiveChips({ picked, onAir, onPick }: Props) {
  const t = useTranslate();
  function hintOf(key: GoLiveKey): string {
    const name = goLiveName(key, t);
    // This test comes first because a press on a picked chip closes it, even when the board is on
    // air.
    if (key === picked) return t('control.pgm.golive.chipClose', { name });
    return t(onAir.has(key) ? 'control.pgm.golive.chipLive' : 'control.pgm.golive.chipPreview', { name });
  }
  return (
    <div className="pgl-chips">
      <span className="pgl-show">{t('control.pgm.golive.show')}</span>
      <Group label={t('control.pgm.golive.showAria')}>
        {goLiveKeys.map((key) => (
          <Button
            key={key}
            className={`pgl-chip ${onAir.has(key) ? 'live' : ''}`}
            on={key === picked}
            title={hintOf(key)}
            onClick={() => onPick(key === picked ? null : key)}
          >
            <Lamp state={onAir.has(key) ? 'air' : 'off'} />
            {goLiveName(key, t)}
          </Button>
        ))}
      </Group>
      {picked === null && <span className="pgl-hint">{t('control.pgm.golive.hint')}</span>}
    </div>
  );
}
