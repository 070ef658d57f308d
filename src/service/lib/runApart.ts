/** Does one part of a larger job. When it throws, that is told, and the job goes on without it. */
export type RunApart = (part: string, run: () => void) => void;

export function createRunApart(tell: (message: string, fields: { error: unknown }) => void): RunApart {
  return (part, run) => {
    try {
      run();
    } catch (error) {
      tell(`[runtime] ${part} failed, the rest goes on`, { error });
    }
  };
}
