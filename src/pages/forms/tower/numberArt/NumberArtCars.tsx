/*
 * Lists the cars from the live standings with their number pictures, and lets the operator upload
 * or remove one for each car. A picture is kept under one of two keys, for the entry or for
 * everybody with the number in this set, and the entry's wins where both exist. The list passes
 * its numberOnly switch down to the rows, which decides where an upload goes. Rows write to the
 * scene through the setters, and the changed maps come back through useSceneValue to list and row
 * alike.
 */
import equal from 'fast-deep-equal';
import { type CSSProperties, useState } from 'react';
import { isPlaced } from '#common/domain/enums.ts';
import type { StandingsCar } from '#common/domain/live/payloads.ts';
import { useTopic } from '../../../core/live/topicHooks.ts';
import { useSceneStore } from '../../../core/scene/sceneStore.ts';
import { useSceneControls } from '../../../core/scene/useSceneConfig.ts';
import { useSceneValue } from '../../../core/scene/useSceneValue.ts';
import { resolveMediaPath } from '../../../core/server/serverAddress.ts';
import { storePicture } from '../../../core/server/uploads.ts';
import { useTranslate } from '../../../core/texts/useTranslate.ts';
import { Badge } from '../../../core/ui/Badge.tsx';
import { Button } from '../../../core/ui/Button.tsx';
import { Check } from '../../../core/ui/Check.tsx';
import { FileButton } from '../../../core/ui/FileButton.tsx';
import { numberArtEntryKey, numberArtProfileKey } from '../../../overlays/kit/numberArt.ts';
import { artFaultText, artRefusalText } from './artFaultText.ts';
import { ART_TYPES, checkArtFile } from './checkArtFile.ts';
import '../towerFormTexts.ts';
import '../tower.css';

/**
 * The fields a row draws or builds its keys from, and carIdx, which serves as the React key and
 * breaks ties in the order.
 */
type Car = Pick<StandingsCar, 'carIdx' | 'custId' | 'carNumber' | 'driverName' | 'classColor'>;

/** The cars on the track, in their order, each with its picture. */
export function NumberArtCars({ profileId }: { profileId: string }) {
  const t = useTranslate();
  const art = useSceneValue((config) => config.ovalPylon.numberArt);
  const [isMissingOnly, setMissingOnly] = useState(false);
  const [isByNumber, setByNumber] = useState(false);
  // inOrder gives a new array each time, so it is compared by content: the list changes when the
  // order or one of the picked fields does.
  const cars = useTopic('standings', (standings) => inOrder(standings.cars), equal) ?? [];
  // A picture for the number counts too, so a car with just that isn't listed as missing.
  const hasArt = (car: Car) => {
    const { entry, number } = keysOf(profileId, car);
    return entry in art.byEntryKey || number in art.byProfileNumber;
  };
  const shown = isMissingOnly ? cars.filter((car) => !hasArt(car)) : cars;
  return (
    <>
      <div className="ui-checks">
        <Check checked={isMissingOnly} onChange={setMissingOnly}>
          {t('control.pylonArt.missingOnly')}
        </Check>
        <span title={t('control.pylonArt.numberOnly.title')}>
          <Check checked={isByNumber} onChange={setByNumber}>
            {t('control.pylonArt.numberOnly')}
          </Check>
        </span>
      </div>
      {cars.length === 0 && <p className="form-note">{t('control.pylonArt.noEntries')}</p>}
      {cars.length > 0 && shown.length === 0 && (
        <p className="form-note">{t('control.pylonArt.noMissing')}</p>
      )}
      <ul className="twf-cars">
        {shown.map((car) => (
          <NumberArtCarRow key={car.carIdx} car={car} profileId={profileId} numberOnly={isByNumber} />
        ))}
      </ul>
    </>
  );
}

/** Without their times, so that the list rests while they drive. */
function inOrder(cars: readonly StandingsCar[]): Car[] {
  // Cars without a place go to the end. Places 2, 1 and two unplaced cars with carIdx 5 and 3 come
  // out as 1, 2, car 3, car 5.
  const place = ({ position }: StandingsCar) => (isPlaced(position) ? position : Number.POSITIVE_INFINITY);
  // Equal places are tested first because Infinity minus Infinity is NaN, which is no order.
  // toSorted leaves the standings' own array as it is.
  return cars
    .toSorted((a, b) => (place(a) === place(b) ? a.carIdx - b.carIdx : place(a) - place(b)))
    .map(({ carIdx, custId, carNumber, driverName, classColor }) => ({
      carIdx,
      custId,
      carNumber,
      driverName,
      classColor,
    }));
}

/**
 * Negative customer ids are raised to 0, so -1 and 0 give the same entry key for the same number.
 * List and row both take their keys from here, and must, or the filter for missing pictures would
 * disagree with what the rows show.
 */
function keysOf(profileId: string, { custId, carNumber }: Pick<Car, 'custId' | 'carNumber'>) {
  return {
    entry: numberArtEntryKey(profileId, Math.max(0, custId), carNumber),
    number: numberArtProfileKey(profileId, carNumber),
  };
}

interface RowProps {
  car: Omit<Car, 'carIdx'>;
  profileId: string;
  /** A new picture is for everybody with this number. */
  numberOnly: boolean;
}

export function NumberArtCarRow({ car, profileId, numberOnly }: RowProps) {
  const t = useTranslate();
  const store = useSceneStore();
  const { setters } = useSceneControls();
  const { byEntryKey, byProfileNumber } = useSceneValue((config) => config.ovalPylon.numberArt);
  const [isBusy, setBusy] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const keys = keysOf(profileId, car);
  const ofEntry = byEntryKey[keys.entry];
  // The entry's own picture comes before the one for its number. Removing the first therefore
  // uncovers the second, if there is one, and a second click removes that as well.
  const url = ofEntry ?? byProfileNumber[keys.number];

  // Puts an address under the entry or number key, or takes the key out when the address is null.
  const write = (kind: 'entry' | 'number', address: string | null) => {
    const map = kind === 'entry' ? 'byEntryKey' : 'byProfileNumber';
    // Reads the store now and not the maps from the render: an upload takes time, and another row
    // may have written meanwhile. Starting from the older map would drop that picture.
    const { [keys[kind]]: _, ...others } = store.read().ovalPylon.numberArt[map];
    const next = address === null ? others : { ...others, [keys[kind]]: address };
    // The patch names just the map that changed, with all its remaining keys, and leaves the other
    // one out.
    return setters.setOvalPylon({ numberArt: { [map]: next } });
  };
  const upload = async (file: File) => {
    setError(null);
    setBusy(true);
    // A file that fails the check is never sent. stored is then null, which is how the last line
    // knows to explain the check and not the service's refusal.
    const check = await checkArtFile(file);
    const stored = check.state === 'ok' ? await storePicture('carnum', file) : null;
    setBusy(false);
    // The switch and the keys are those of the render in which the file was picked. Turning the
    // switch during an upload doesn't move the picture elsewhere.
    if (stored?.ok) write(numberOnly ? 'number' : 'entry', stored.url);
    else setError(stored ? artRefusalText(t, stored) : artFaultText(t, check));
  };
  return (
    <li>
      <span className="twf-plate" style={{ '--cls': car.classColor || '#f2f3ef' } as CSSProperties}>
        {url ? <img src={resolveMediaPath(url)} alt="" /> : car.carNumber}
      </span>
      <span className="ui-cut">
        #{car.carNumber} {car.driverName}
      </span>
      {url && <Badge>{t(ofEntry ? 'control.pylonArt.badge.entry' : 'control.pylonArt.badge.number')}</Badge>}
      <FileButton
        size="s"
        kind="quiet"
        icon="upload"
        accept={ART_TYPES}
        busy={isBusy}
        label={`${t('control.pylonArt.upload')}: ${car.driverName}`}
        onPick={([file]) => void upload(file)}
      />
      {url && (
        <Button
          size="s"
          kind="quiet"
          icon="x"
          label={`${t('control.pylonArt.remove')}: ${car.driverName}`}
          onClick={() => write(ofEntry ? 'entry' : 'number', null)}
        />
      )}
      {error && (
        <p className="form-note warn" role="alert">
          {error}
        </p>
      )}
    </li>
  );
}
