import type { ReactNode } from 'react';

const rightToLeft = /[\p{Script=Arabic}\p{Script=Hebrew}]/u;

/** Else the quotation mark, bracket or number at the end of an Arabic or Hebrew name stands before it. */
export function inOwnDirection(text: string, shown: ReactNode = text): ReactNode {
  if (!rightToLeft.test(text)) return shown;
  // Signs in place of a "bdi": in a box that counts its lines that would be a block. A line break ends what they enclose.
  if (typeof shown === 'string') return shown.replace(/.+/g, '\u2068$&\u2069');
  return (
    <>
      {'\u2068'}
      {shown}
      {'\u2069'}
    </>
  );
}
