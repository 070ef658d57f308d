import { useCommonMost } from '../../core/frame/CommonMost.tsx';
import { useOverlayThemeId } from '../../core/theme/useOverlayThemeId.ts';
import { DriverName } from './DriverName.tsx';
import { lettersWide } from './lettersWide.ts';
import { LIST_FORMS, nameForms } from './nameForms.ts';
import { useEasyLetters } from './useNameInRoom.ts';
import { useRoom } from './useRoom.ts';

interface Props {
  /** Whole, as the list knows the driver. */
  name: string;
  /** Somebody else in the list has the surname. */
  hasNamesake?: boolean;
  size?: number;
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

/** Where one name of a list is too long, all get an initial, then the surname alone; last all letters get smaller. */
export function NameAmongOthers({
  name,
  hasNamesake = false,
  size = 21,
  room,
}: Omit<Props, 'className'> & { room: number }) {
  const easy = useEasyLetters(useOverlayThemeId());
  const forms = nameForms(name.trim(), hasNamesake);
  const fits = (form = '') => lettersWide(form) <= easy(form, room, size);
  const list = `names ${size} ${room}`;
  const needed = forms.slice(0, LIST_FORMS).findIndex(fits);
  const shown = forms[useCommonMost(list, needed < 0 ? LIST_FORMS - 1 : needed)];
  return (
    <DriverName name={(fits(shown) ? shown : forms.at(-1)) ?? name} room={room} size={size} list={list} />
  );
}
