/*
 * Lets a drawing be chosen from disk and adds it to the graphic as one vector element. The button
 * opens a hidden file input, whose file goes to the function from useSvgFile. That one checks type
 * and size, reads the text, has parseSvg turn it into paths within the room that the graphic has
 * left, and adds the result with an id, a name and a frame. Each outcome, good or bad, comes back
 * as a text key, which the status line shows.
 */
import { useRef, useState } from 'react';
import type { GraphicDoc } from '#common/document/format/document.ts';
import type { VectorElement } from '#common/document/format/elements.ts';
import { vectorLimits } from '#common/document/format/limits.ts';
import { sum } from '#common/lib/sum.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Icon } from '../../../core/ui/Icon.tsx';
import { newId } from '../../doc/newId.ts';
import { seenOf } from '../../doc/place/screenPlace.ts';
import { walkElements } from '../../doc/walk.ts';
import { useBuilder } from '../../graphic/builder.ts';
import { useAddElements } from '../../graphic/useAddElements.ts';
import { titleOfFile } from '../useAddPicture.ts';
import { parseSvg, SVG_MAX_LETTERS } from './parseSvg.ts';
import '../mediaTexts.ts';
import '../media.css';

/** Brings in a drawing as shapes whose colours can be changed. */
export function SvgImport() {
  const t = useTranslate();
  const input = useRef<HTMLInputElement>(null);
  const importFile = useSvgFile();
  // Holds a key and not a finished text; it is translated on each render.
  const [status, setStatus] = useState('control.studio.svg.hint');
  return (
    <>
      <button type="button" className="md-link" onClick={() => input.current?.click()}>
        <Icon name="vector" />
        <span>{t('control.studio.svg.import')}</span>
      </button>
      <input
        ref={input}
        hidden
        type="file"
        accept="image/svg+xml,.svg"
        onChange={({ target }) => {
          // target.files may be null, and an empty choice gives no file; neither changes the
          // status.
          const [file] = target.files ?? [];
          if (file) void importFile(file).then(setStatus);
          // The same file can be chosen again.
          target.value = '';
        }}
      />
      <p role="status" className="ui-section-hint">
        {t(status)}
      </p>
    </>
  );
}

/** Answers the key of a text that says how it went. */
function useSvgFile(): (file: File) => Promise<string> {
  const t = useTranslate();
  const builder = useBuilder();
  const addElements = useAddElements();
  return async (file) => {
    // Browsers leave the type empty when they don't know it, so such a file goes on and parseSvg
    // decides.
    if (file.type && file.type !== 'image/svg+xml') return 'control.studio.svg.error.unsupported';
    // Bytes are held against a limit in letters. Decoded text never has more letters than the file
    // has bytes, so what passes here passes the length check in parseSvg too.
    if (file.size > SVG_MAX_LETTERS) return 'control.studio.svg.error.tooDetailed';
    // Null marks a file that couldn't be read; an empty file gives an empty text and is refused by
    // parseSvg instead.
    const drawing = await file.text().catch(() => null);
    if (drawing === null) return 'control.builder.image.invalid';
    // The limit is for all drawings of a graphic together, so the new one gets what the others
    // leave. Less room means fewer decimals, and with too little parseSvg answers tooDetailed.
    const parsed = parseSvg(drawing, vectorLimits.data - pathDataOf(builder.draft));
    if (!parsed.ok) return `control.studio.svg.error.${parsed.error}`;
    const element: VectorElement = {
      ...parsed.element,
      id: newId('vector'),
      name: titleOfFile(file) || t('control.studio.svg.layerName'),
      frame: { x: 0, y: 0, ...firstSize(parsed.element.viewBox, seenOf(builder.draft)) },
    };
    // Adding can be refused even when the path data fits.
    if (!addElements([element])) return 'control.studio.svg.error.noRoom';
    return parsed.simplified ? 'control.studio.svg.simplified' : 'control.studio.svg.imported';
  };
}

/** Letters, of all its drawings. */
function pathDataOf(doc: GraphicDoc): number {
  // Elements of other types count as 0, so the sum is the path data alone.
  const lengths = walkElements(doc).map(({ element }) =>
    element.type === 'vector' ? sum(element.paths.map(({ d }) => d.length)) : 0,
  );
  return sum(lengths);
}

/** A drawing is sharp at any size: it begins as one that can be seen and taken hold of. */
function firstSize({ w, h }: GraphicDoc['box'], box: GraphicDoc['box']): GraphicDoc['box'] {
  // The smallest of four ratios keeps the proportions and fits both 480 by 270 and the box. A
  // drawing of 100 by 100 in a box of 1920 by 1080 gets 2.7 and begins at 270 by 270.
  const scale = Math.min(480 / w, 270 / h, box.w / w, box.h / h);
  // A very flat drawing would round to 0: 4000 by 1 gets 0.12 in that box and becomes 480 by 1.
  return { w: Math.max(1, Math.round(w * scale)), h: Math.max(1, Math.round(h * scale)) };
}
