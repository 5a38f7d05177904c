/**
 * The state of the one store. Each feature adds its slice where its selectors are, which alone say what
 * the slice holds:
 *
 *   declare module '~/state/root-state' {
 *     interface RootState { timers: object }
 *   }
 */
// biome-ignore lint/suspicious/noEmptyInterface: filled by declaration merging
export interface RootState {}
