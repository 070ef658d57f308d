import { transformCss } from '../../overlays/custom/look/effects.ts';
import { useBuilder, useGraphic } from '../graphic/builder.ts';

/** Where elements are pressed to select them: they lie as the elements are seen. */
export function ElementAreas() {
  const builder = useBuilder();
  const elements = useGraphic((draft, { tried }) => (tried ?? draft).elements);
  const { ids } = useGraphic((_, { selection }) => selection);
  return elements.map(({ id, name, type, frame, style = {}, off }) => {
    if (off) return null;
    const { transform, origin } = transformCss(style);
    const place = { left: frame.x, top: frame.y, width: frame.w, height: frame.h };
    return (
      <button
        key={id}
        type="button"
        tabIndex={-1}
        className="cv-area"
        aria-label={name ?? type}
        aria-pressed={ids.includes(id)}
        style={{ ...place, transform, transformOrigin: origin }}
        onClick={() => builder.select([id])}
      />
    );
  });
}
