import { lenBucket } from '#common/lib/lenBucket.ts';
import { Picture } from '../../../kit/Picture.tsx';
import type { WipeCar, WipeInfo } from './wipeInfo.ts';

export function PylonWipeInfo({ info: { word, kicker, plate, n = 1, car } }: { info: WipeInfo }) {
  const [before = '', after] = word.split('{n}');
  return (
    <div className="tk-info" data-car={car ? '' : undefined}>
      <div key={word} ref={fitWord} className="tk-word">
        {before}
        {after !== undefined && (
          <>
            <b>{n}</b>
            {after}
          </>
        )}
      </div>
      {kicker && <div className="tk-kicker">{kicker}</div>}
      {plate && (
        <div className="tk-plate">
          {'text' in plate ? (
            plate.text
          ) : (
            <>
              {plate.lapWord} <b>{plate.lap}</b>
              {plate.total && (
                <>
                  <i className="cut">/</i>
                  {plate.total}
                </>
              )}
            </>
          )}
        </div>
      )}
      {car && (
        <div className="tk-car" data-len={nameLenBucket(car.name)}>
          <CarNumberArt num={car.num} artUrls={car.artUrls} />
          <span className="tk-name">{car.name}</span>
        </div>
      )}
    </div>
  );
}

/** Left and right of a word on its plate, together. */
const PADDING_PX = 32;

/** A word that is too long for the tower, such as QUADRICULADA, is set smaller. */
function fitWord(plate: HTMLElement | null): (() => void) | undefined {
  if (!plate) return;
  const fit = () => {
    plate.style.removeProperty('--fit');
    const { clientWidth, scrollWidth } = plate;
    plate.style.setProperty('--fit', String((clientWidth - PADDING_PX) / (scrollWidth - PADDING_PX)));
  };
  fit();
  // The first word may be what makes its font load.
  document.fonts.addEventListener('loadingdone', fit);
  return () => document.fonts.removeEventListener('loadingdone', fit);
}

/** So that long names can be set narrower. */
export function nameLenBucket(name: string): 's' | 'm' | 'l' | 'xl' {
  return lenBucket(name, [0, 7, 10, 13], ['s', 'm', 'l', 'xl'] as const) ?? 's';
}

/** The number in the lettering of the series, else as text. */
export function CarNumberArt({ num, artUrls }: Pick<WipeCar, 'num' | 'artUrls'>) {
  return (
    <Picture className="tk-num is-art" alt={num} sources={artUrls}>
      <span className="tk-num">{num}</span>
    </Picture>
  );
}
