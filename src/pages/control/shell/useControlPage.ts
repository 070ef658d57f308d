import { useEffect } from 'react';
import { useTheme } from '../../core/theme/useTheme.ts';

/** Marks the page as one of the operator's, dark or light as he has chosen. */
export function useControlPage(): void {
  const { controlMode } = useTheme().theme;
  useEffect(() => {
    document.body.classList.add('control');
    return () => document.body.classList.remove('control');
  }, []);
  useEffect(() => {
    document.body.classList.toggle('light', controlMode === 'light');
  }, [controlMode]);
}
