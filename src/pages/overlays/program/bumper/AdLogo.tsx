import { Picture } from '../../kit/Picture.tsx';

/** On paper of its own, as large as fits with air around it. */
export function AdLogo({ src }: { src: string | null }) {
  return (
    <div className="bmp-paper">
      <Picture className="bmp-logo" sources={[src]}>
        <span className="bmp-logo bmp-logo-empty" />
      </Picture>
    </div>
  );
}
