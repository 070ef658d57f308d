/*
 * Renders its children until one of them throws, then nothing until a timer mounts them anew.
 * componentDidCatch reports the error and sets that timer. Once the children are back,
 * componentDidUpdate starts a second one that forgets past failures, unless another error stops it
 * first.
 */
import { Component, type ErrorInfo, type ReactNode } from 'react';
import { pageErrorOf, reportPageError } from '../page/reportPageError.ts';
import { SCENE_HEALTHY_MS, SCENE_RETRY_MAX_MS, SCENE_RETRY_MS } from './constants.ts';

interface Props {
  /** What the log calls the scene. */
  label: string;
  source: string;
  children: ReactNode;
  report?: typeof reportPageError;
}

/** Takes a failing overlay off the picture and tries it again, each time later. The others stay on air. */
export class SceneErrorBoundary extends Component<Props, { failed: boolean }> {
  override state = { failed: false };
  #failures = 0;
  #retry: ReturnType<typeof setTimeout> | undefined;
  #healthy: ReturnType<typeof setTimeout> | undefined;

  static getDerivedStateFromError() {
    return { failed: true };
  }

  override componentDidCatch(error: unknown, { componentStack }: ErrorInfo) {
    const { label, source, report = reportPageError } = this.props;
    const { message, ...rest } = pageErrorOf(error, source, componentStack);
    report({ ...rest, message: `${label}: ${message}` });
    clearTimeout(this.#healthy);
    clearTimeout(this.#retry);
    // The count goes up after its use: the waits are 1, 2, 4, 8 and 16 s, then 30 s from the sixth
    // failure on.
    const delay = Math.min(SCENE_RETRY_MAX_MS, SCENE_RETRY_MS * 2 ** this.#failures++);
    this.#retry = setTimeout(() => this.setState({ failed: false }), delay);
  }

  override componentDidUpdate(_props: Props, before: { failed: boolean }) {
    // A retry that throws while it renders ends with `failed` still true, so the count stays.
    if (!before.failed || this.state.failed) return;
    this.#healthy = setTimeout(() => {
      this.#failures = 0;
    }, SCENE_HEALTHY_MS);
  }

  override componentWillUnmount() {
    clearTimeout(this.#retry);
    clearTimeout(this.#healthy);
  }

  override render() {
    return this.state.failed ? null : this.props.children;
  }
}
