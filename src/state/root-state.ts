/**
 * The state of the one store. Each feature adds its slice where it defines it:
 *
 *   declare module '~/state/root-state' {
 *     interface RootState { timers: TimersState }
 *   }
 */
// biome-ignore lint/suspicious/noEmptyInterface: filled by declaration merging
export interface RootState {}
