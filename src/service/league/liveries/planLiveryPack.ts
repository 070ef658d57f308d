// Which files each driver of a league gets.
import type { LiveryManifest } from './contracts.ts';
import { packFileOf, packFilesOf } from './packFiles.ts';
import type { AlphaMode } from './paintJob.ts';

export interface PackOptions {
  /** The league's banner is drawn into every paint, or lies beside it as a decal. */
  method: 'composite' | 'decal';
  alpha: AlphaMode;
}

export interface PlannedFile {
  name: string;
  custId: number;
  from: 'paint' | 'spec' | 'base' | 'decal';
  /** It carries the banner. */
  banner: boolean;
}

/**
 * One driver's share of the plan. No name stands in both `files` and `removes`; together they hold
 * the four names a driver can have in the car's folder.
 */
export interface DriverPlan {
  custId: number;
  name: string | null;
  source: 'approved' | 'base' | 'default';
  files: readonly PlannedFile[];
  /** What he could have, but has not. */
  removes: readonly string[];
}

/**
 * `counts.drivers` equals approved, base and default added up; decal and spec count files on top
 * of that.
 */
export interface PackPlan {
  drivers: readonly DriverPlan[];
  warnings: readonly string[];
  counts: Record<'drivers' | 'approved' | 'base' | 'default' | 'decal' | 'spec', number>;
}

export const defaultPackOptions: PackOptions = { method: 'composite', alpha: 'keep' };

/** `failed`: drivers whose paint can't be used. */
export function planLiveryPack(
  manifest: LiveryManifest,
  { method }: PackOptions = defaultPackOptions,
  failed: ReadonlySet<number> = new Set(),
): PackPlan {
  const { banner, base, noPaint } = manifest;
  const warnings: string[] = [];
  if (!banner) warnings.push('No windscreen banner is set for this car: paints ship without one.');
  if (noPaint === 'base' && !base) {
    warnings.push(
      "No base paint is set for this car: drivers without an approved paint keep iRacing's own pattern.",
    );
  }
  if (method === 'composite' && noPaint === 'default' && banner) {
    warnings.push(
      "Drivers without an approved paint get iRacing's default paint with NO banner: the composite method needs a paint to draw on, and the banner-as-decal method is still being tested.",
    );
  }
  // Whether paints and bases carry the banner. The decal method leaves them plain and adds a file
  // instead.
  const drawn = method === 'composite' && banner !== null;
  const counts = { drivers: 0, approved: 0, base: 0, default: 0, decal: 0, spec: 0 };
  const seen = new Set<number>();

  const drivers = manifest.drivers.flatMap(({ custId, name, paint }): DriverPlan[] => {
    // Ids become file names, so only positive whole numbers pass. Of entries with the same id the
    // first wins, and the dropped ones are not counted.
    if (!Number.isSafeInteger(custId) || custId <= 0 || seen.has(custId)) return [];
    seen.add(custId);
    counts.drivers++;
    const called = name || `Driver ${custId}`;
    const files: PlannedFile[] = [];
    const isFailed = failed.has(custId);
    if (paint && isFailed) {
      warnings.push(`${called}: the approved paint could not be used, so the no-paint rule applies.`);
    }
    // A failed paint is treated like a missing one. Without a base the 'base' rule also ends at
    // 'default', which plans no paint file at all.
    const source = paint && !isFailed ? 'approved' : noPaint === 'base' && base ? 'base' : 'default';
    counts[source]++;
    if (source === 'approved' && paint) {
      const nameOf = paint.hasNumber ? packFileOf.numberedPaint : packFileOf.paint;
      files.push({ name: nameOf(custId), custId, from: 'paint', banner: drawn });
      // Any other spec format only gives a warning; the paint itself still ships.
      if (paint.spec?.format === 'mip') {
        files.push({ name: packFileOf.spec(custId), custId, from: 'spec', banner: false });
        counts.spec++;
      } else if (paint.spec || paint.specSkipped) {
        warnings.push(
          `${called}: the spec map does not ship. iRacing reads only a .mip spec map (car_spec_<id>.mip).`,
        );
      }
    }
    if (source === 'base')
      files.push({ name: packFileOf.paint(custId), custId, from: 'base', banner: drawn });
    // Independent of the source: a driver on the default paint gets the decal as well.
    if (method === 'decal' && banner) {
      files.push({ name: packFileOf.decal(custId), custId, from: 'decal', banner: true });
      counts.decal++;
    }
    const ships = files.map((file) => file.name);
    // An approved paint without a number, drawn by the composite method for driver 100000, ships
    // car_100000.tga. The numbered paint, the decal and the spec map of that id are then listed
    // for removal, so leftovers of an earlier plan don't stay in use.
    const removes = packFilesOf(custId).filter((candidate) => !ships.includes(candidate));
    return [{ custId, name: name || null, source, files, removes }];
  });
  return { drivers, warnings, counts };
}

/** Changes with whatever the file is made from. */
export function paintKey(
  { from, custId, banner }: PlannedFile,
  manifest: LiveryManifest,
  { alpha }: PackOptions,
  { decalSide = 0, withBanner = true } = {},
): string {
  const paint = manifest.drivers.find((driver) => driver.custId === custId)?.paint;
  // Empty when the file carries no banner or `withBanner` is false. A paint made without its
  // banner thus has another key than the complete one, and is not mistaken for it.
  const bannerHash = (withBanner && banner && manifest.banner?.hash) || '';
  // The alpha mode matters only where a banner is drawn, so changing it leaves the keys of plain
  // files alone.
  const ownAlpha = banner ? alpha : '';
  const parts = {
    paint: [paint?.hash, bannerHash, ownAlpha],
    spec: [paint?.spec?.hash || paint?.spec?.url, paint?.spec?.format],
    base: [manifest.base?.hash, bannerHash, ownAlpha],
    decal: [bannerHash, decalSide || ''],
  };
  // Missing parts join as empty text but keep their colons. Paint hash aa with banner bb and
  // 'keep' gives paint:aa:bb:keep; without a planned banner it is paint:aa::. A decal of side 2048
  // gives decal:bb:2048.
  return [from, ...parts[from]].join(':');
}
