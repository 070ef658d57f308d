import './preview.css';

/** Over a canvas of 1920 × 1080: what every television shows, and within it where words are safe. */
export function PictureSafeAreas() {
  return (
    <div className="pv-safe" aria-hidden="true">
      <i />
    </div>
  );
}
