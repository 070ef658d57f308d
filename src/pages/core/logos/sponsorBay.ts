// Sponsors' logos are made for light or for dark paper. The ground behind one is chosen by looking at its picture.
import { useEffect, useState } from 'react';

export type SponsorBay = 'dark' | 'light';

const PROBE_PX = 64;
/** A logo that is darker than this needs a light ground. */
const DARK_LOGO = 0.45;

/** Null for a logo that nobody may look at, as of most other servers. */
const found = new Map<string, SponsorBay | null>();
const probing = new Map<string, Promise<SponsorBay>>();

/** The ground on which the logo can be seen; dark when it can't be loaded, until somebody asks again. */
export function probeSponsorBay(logoUrl: string): Promise<SponsorBay> {
  let probe = probing.get(logoUrl);
  if (!probe) {
    probe = loadLogo(logoUrl)
      .then(bayFor)
      .catch(() => null)
      .then((bay) => {
        found.set(logoUrl, bay);
        // The service may have been away for a moment.
        if (!bay) probing.delete(logoUrl);
        return bay ?? 'dark';
      });
    probing.set(logoUrl, probe);
  }
  return probe;
}

/** Undefined while the logo is being looked at. The operator's own choice wins. `unseen`: for one that can't be. */
export function useSponsorBay(
  logoUrl: string | null | undefined,
  configuredBay?: string | null,
  unseen: SponsorBay = 'dark',
): SponsorBay | undefined {
  const [, setProbed] = useState<string>();
  const chosen = configuredBay === 'dark' || configuredBay === 'light' ? configuredBay : null;
  useEffect(() => {
    if (chosen || !logoUrl || found.get(logoUrl)) return;
    let gone = false;
    void probeSponsorBay(logoUrl).then(() => {
      if (!gone) setProbed(logoUrl);
    });
    return () => {
      gone = true;
    };
  }, [logoUrl, chosen]);
  if (chosen) return chosen;
  return logoUrl && found.has(logoUrl) ? (found.get(logoUrl) ?? unseen) : undefined;
}

async function loadLogo(url: string): Promise<HTMLImageElement> {
  const image = new Image();
  image.crossOrigin = 'anonymous';
  return new Promise((resolve, reject) => {
    image.onload = () => resolve(image);
    image.onerror = () => reject(new Error('sponsor bay: logo did not load'));
    image.src = url;
  });
}

function bayFor(logo: HTMLImageElement): SponsorBay {
  const width = logo.naturalWidth || PROBE_PX;
  const height = logo.naturalHeight || PROBE_PX;
  const scale = Math.min(1, PROBE_PX / Math.max(width, height));
  const canvas = document.createElement('canvas');
  canvas.width = Math.max(1, Math.round(width * scale));
  canvas.height = Math.max(1, Math.round(height * scale));
  const context = canvas.getContext('2d', { willReadFrequently: true });
  if (!context) return 'dark';
  context.drawImage(logo, 0, 0, canvas.width, canvas.height);
  const light = logoLuminance(context.getImageData(0, 0, canvas.width, canvas.height).data);
  return light === null || light > DARK_LOGO ? 'dark' : 'light';
}

/** 0 to 1, each pixel counting by how opaque it is; null for a logo that can't be seen. */
function logoLuminance(pixels: Uint8ClampedArray): number | null {
  let weight = 0;
  let sum = 0;
  for (let at = 0; at < pixels.length; at += 4) {
    const [r = 0, g = 0, b = 0, alpha = 0] = pixels.subarray(at, at + 4);
    weight += alpha;
    sum += (alpha * (0.2126 * r + 0.7152 * g + 0.0722 * b)) / 255;
  }
  return weight > 0 ? sum / weight : null;
}
