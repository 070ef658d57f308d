import { useEffect, useState } from 'react';
import { canvasTools, type FitRequest } from './canvasTools.ts';

/** The very record, as another one asks for another fit though it says the same. */
export function useFitRequest(): FitRequest {
  const [request, setRequest] = useState(() => canvasTools.get().fit);
  useEffect(() => canvasTools.subscribe(() => setRequest(canvasTools.get().fit)), []);
  return request;
}
