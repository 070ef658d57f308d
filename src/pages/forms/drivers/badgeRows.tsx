/*
 * Makes the rows for a championship badge without knowing which card the badge is on. The caller
 * passes the field definition together with a reader and a writer, and every row, the picture
 * included, goes through that pair. Only the choice of what to show is there at all times; the
 * other settings depend on it not being 'off'.
 */
import type { ChampionshipBadge, championshipBadge } from '#common/domain/scene/championshipBadge.ts';
import type { SceneConfig } from '#common/domain/scene/sceneConfig.ts';
import type { SceneSetters } from '../../core/scene/sceneSetters.ts';
import { useSceneConfig } from '../../core/scene/useSceneConfig.ts';
import { resolveMediaPath } from '../../core/server/serverAddress.ts';
import { useTranslate } from '../../core/texts/useTranslate.ts';
import { Button } from '../../core/ui/Button.tsx';
import type { FormRow } from '../kit/rows.ts';
import { sectionRows } from '../kit/sectionRows.ts';
import { showWhen } from '../kit/showWhen.ts';
import { RaceInfoBackgroundUpload } from '../raceCards/RaceInfoBackgroundUpload.tsx';
import '../../core/texts/settings/sharedSettingsTexts.ts';
import './driverFormTexts.ts';

/**
 * Picks the badge out of the whole config, so each card can keep it in its own place.
 */
type Read = (config: SceneConfig) => ChampionshipBadge;
/**
 * Gets only the changed properties, so the caller has to store them without dropping the rest of
 * the badge.
 */
type Write = (part: Partial<ChampionshipBadge>, setters: SceneSetters) => void;

/** The mark for a driver's place in the championship, on whichever card it stands. */
export function badgeRows(
  field: ReturnType<typeof championshipBadge>,
  read: Read,
  write: Write,
): readonly FormRow[] {
  // The same `read` also serves the conditions below, so rows and conditions look at the same
  // badge.
  const badge = sectionRows(field, read, write);
  return [
    { kind: 'head', textKey: 'control.ovf.badge.head' },
    badge.select('show', 'control.ovf.badge.show', 'control.ovf.badge.show.'),
    ...showWhen(
      (config) => read(config).show !== 'off',
      [
        badge.text('text', 'control.ovf.badge.text', { placeholderKey: 'control.ovf.badge.text.ph' }),
        { kind: 'own', Content: () => <BadgePicture read={read} write={write} /> },
        { kind: 'note', textKey: 'control.ovf.badge.note', show: (config) => !isBlank(read(config)) },
        { kind: 'warning', textKey: 'control.ovf.badge.blank', show: (config) => isBlank(read(config)) },
      ],
    ),
  ];
}

/**
 * A text of nothing but spaces counts as empty, while a picture alone is enough. The note and the
 * warning use this in opposite ways, so with the badge on, just one of the two conditions holds.
 */
const isBlank = ({ text, imageUrl }: ChampionshipBadge) => !imageUrl && text.trim() === '';

/**
 * Subscribes to the whole config because `read` expects all of it. Removing the picture writes
 * null and leaves the text as it is.
 */
function BadgePicture({ read, write }: { read: Read; write: Write }) {
  const t = useTranslate();
  const { config, setters } = useSceneConfig();
  const { imageUrl } = read(config);
  return (
    <div className="form-keys">
      {imageUrl && (
        <>
          <img className="dvf-badge" src={resolveMediaPath(imageUrl)} alt="" />
          <Button
            kind="quiet"
            icon="x"
            label={t('control.ovf.badge.remove')}
            onClick={() => write({ imageUrl: null }, setters)}
          />
        </>
      )}
      <RaceInfoBackgroundUpload
        label={t('control.ovf.badge.upload')}
        onUploaded={(url) => write({ imageUrl: url }, setters)}
      />
    </div>
  );
}
