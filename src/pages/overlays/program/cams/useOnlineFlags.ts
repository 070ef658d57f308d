import { useCallback, useState } from 'react';

/** Which of these cameras have a picture. One that leaves the list is forgotten: it begins anew. */
export function useOnlineFlags(ids: readonly number[]) {
  const [online, setOnline] = useState<ReadonlySet<number>>(new Set());
  const listed = ids.join();
  const [known, setKnown] = useState(listed);
  if (known !== listed) {
    setKnown(listed);
    setOnline((before) => new Set([...before].filter((id) => ids.includes(id))));
  }
  const tell = useCallback((custId: number, isOnline: boolean) => {
    setOnline((before) => {
      if (before.has(custId) === isOnline) return before;
      const next = new Set(before);
      if (isOnline) next.add(custId);
      else next.delete(custId);
      return next;
    });
  }, []);
  return { online, tell };
}
