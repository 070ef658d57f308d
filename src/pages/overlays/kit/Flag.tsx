import './kit.css';
import { type CSSProperties, useEffect, useEffectEvent } from 'react';
import { countryIsoCode } from '#common/domain/countries.ts';
import { useHideFlags } from '../../core/frame/useHideFlags.ts';
import { flagImageUrl, UNKNOWN_FLAG } from '../../core/logos/flagImage.ts';
import { pageAssetUrl } from '../../core/server/serverAddress.ts';
import { Picture } from './Picture.tsx';
import { useFirstPicture } from './pictures.ts';

interface Props {
  /** A name or a code, as drivers carry it. */
  country: string | null | undefined;
  className?: string;
  style?: CSSProperties;
  slot?: string;
  /** A country without a flag gets the one that stands for none. */
  fallback?: boolean;
  /** The country has a flag, but its picture can't be had. */
  onMissing?: () => void;
  /** Also shown where the overlay leaves the flags out. */
  ownFlag?: boolean;
}

/** The flag of a driver's country. */
export function Flag({
  country,
  className,
  style,
  slot,
  fallback = false,
  onMissing,
  ownFlag = false,
}: Props) {
  const isHidden = useHideFlags() && !ownFlag;
  const address = isHidden ? null : flagImageUrl(country);
  const isMissing = useFirstPicture([address]) === null && address !== null;
  const tellMissing = useEffectEvent(() => onMissing?.());
  useEffect(() => {
    if (isMissing) tellMissing();
  }, [isMissing]);

  if (isHidden) return null;
  const code = countryIsoCode(country)?.toUpperCase();
  return (
    <Picture
      sources={[address, fallback ? pageAssetUrl(`flags/${UNKNOWN_FLAG}.svg`) : null]}
      className={className ? `qor-flag ${className}` : 'qor-flag'}
      style={style}
      alt={code}
      title={code}
      data-slot={slot}
    />
  );
}
