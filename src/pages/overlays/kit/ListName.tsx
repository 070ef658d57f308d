import { useOverlayThemeId } from '../../core/theme/useOverlayThemeId.ts';
import { DriverName } from './DriverName.tsx';
import { useNameInList } from './listNames.ts';
import { listForms, shortened } from './nameForms.ts';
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
  /** The list, where its rows differ in room or size. */
  of?: string;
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

/** All names of its list take on the same form, and then get smaller together. */
export function NameAmongOthers({
  name,
  hasNamesake = false,
  isSurname = false,
  size = 21,
  hasSign,
  room,
  of = `${size} ${room}`,
}: Omit<Props, 'className'> & { room: number }) {
  const themeId = useOverlayThemeId();
  const forms = isSurname ? [[name, shortened(name)]] : listForms(name.trim(), hasNamesake);
  const list = `names ${of} ${isSurname}`;
  const { shown, form, isAlone } = useNameInList(list, forms, { themeId, room, size, hasSign });
  return (
    <DriverName
      name={shown}
      room={room}
      size={size}
      hasSign={hasSign}
      isAlone={isAlone}
      // Longer forms that were up before don't count.
      list={`${list} ${form}`}
    />
  );
}
