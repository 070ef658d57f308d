import { useState } from 'react';

/** Kept in the address, so that a view of the kit can be opened again, or photographed. */
export function useKitChoice<V extends string>(name: string, first: V): [V, (value: V) => void] {
  const [value, setValue] = useState(() => (kitQuery().get(name) as V | null) ?? first);
  return [
    value,
    (next) => {
      setValue(next);
      const query = kitQuery();
      query.set(name, next);
      history.replaceState(history.state, '', `#/kit?${query}`);
    },
  ];
}

function kitQuery(): URLSearchParams {
  return new URLSearchParams(location.hash.split('?')[1]);
}
