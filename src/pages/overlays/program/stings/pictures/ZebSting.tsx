/*
 * Renders one sting as plain markup without state or timers. Besides the class names, only
 * `data-k` and `--zeb-st-len` carry the props' values out to the styles.
 */
import './zebSting.css';
import type { CSSProperties } from 'react';
import { pageAssetUrl } from '../../../../core/server/serverAddress.ts';
import type { ZebStingProps } from '../contracts.ts';

/** Two colours close around a chrome plate with the league's mark and the word. */
export function ZebSting({ kind, label }: ZebStingProps) {
  // Strips dots and blanks from the front only: "● PIT" gives "PIT" and a length of 3. A label
  // made of nothing else leaves an empty text and 0.
  const text = label.replace(/^[●\s]+/, '');
  return (
    <div className="zeb-st" data-k={kind} style={{ '--zeb-st-len': text.length } as CSSProperties}>
      <i className="zeb-st-plane zeb-st-plane--b" />
      <i className="zeb-st-plane zeb-st-plane--r" />
      <i className="zeb-st-seam" />
      <div className="zeb-st-plate">
        <img className="zeb-st-lockup" src={pageAssetUrl('brand/zeb-lockup.svg')} alt="" draggable={false} />
        <i className="zeb-st-divider" />
        <b className="air-say zeb-st-text">{text}</b>
        <span className="zeb-st-chip">
          <i />
          <i />
        </span>
        <i className="zeb-st-sheen" />
      </div>
      <i className="zeb-st-line zeb-st-line--top" />
      <i className="zeb-st-line zeb-st-line--bottom" />
    </div>
  );
}
