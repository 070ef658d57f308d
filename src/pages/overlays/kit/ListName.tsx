import { useCommonMost } from '../../core/frame/CommonMost.tsx';
import { useOverlayThemeId } from '../../core/theme/useOverlayThemeId.ts';
import { DriverName } from './DriverName.tsx';
import { lettersWide } from './lettersWide.ts';
import { formThatFits, nameForms, shortened } from './nameForms.ts';
import { capitalsOf, useEasyLetters } from './useNameInRoom.ts';
import { useRoom } from './useRoom.ts';

interface Props {
  /** As the list knows the driver: whole as a rule. */
  name: string;
  /** Somebody else in the list has the surname. */
  hasNamesake?: boolean;
  /** The list shows surnames, and this is one. */
  isSurname?: boolean;
  size?: number;
  /** See `DriverName`. */
  hasSign?: boolean;
  className?: string;
}

/** A driver's cell in a row: it takes what the others leave. */
export function ListName({ className, ...name }: Props) {
  const [place, room] = useRoom(200);
  return (
    <span ref={place} className={className ? `air-rest ${className}` : 'air-rest'}>
      <NameAmongOthers {...name} room={room} />
    </span>
  );
}

/** Capitals of the condensed fonts are narrower than the themes reckon: whole names have room that seems to be missing. */
const CAPITALS_SPARE = 0.9;

/** Where one name of a list is too long, all get an initial, then the surname alone; last all letters get smaller. */
export function NameAmongOthers({
  name,
  hasNamesake = false,
  isSurname = false,
  size = 21,
  hasSign,
  room,
  of = `${size} ${room}`,
}: Omit<Props, 'className'> & {
  room: number;
  /** The list, where its rows differ in room or size. */
  of?: string;
}) {
  const themeId = useOverlayThemeId();
  const easy = useEasyLetters(themeId);
  const spare = capitalsOf(themeId) > 1 ? CAPITALS_SPARE : 1;
  const forms = isSurname ? [name, shortened(name)] : nameForms(name.trim(), hasNamesake);
  const shared = forms.slice(0, -1);
  const fits = (form = '') => lettersWide(form) * spare <= easy(form, room, size);
  const list = `names ${of} ${isSurname}`;
  const form = useCommonMost(list, formThatFits(shared, fits));
  const shown = shared[form];
  return (
    <DriverName
      name={(fits(shown) ? shown : forms.at(-1)) ?? name}
      room={room}
      size={size}
      hasSign={hasSign}
      // Longer forms that were up before don't count.
      list={`${list} ${form}`}
    />
  );
}
