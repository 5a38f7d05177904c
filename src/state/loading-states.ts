/** How far the load of a legacy screen's list has come; the screen keeps it as `loadingMode`. */
export const LOADING = 0
export const LOADED = 1
export const NO_DATA = 2
export const NO_NETWORK = 3
/** As empty as `NO_DATA`, but the screen shows a placeholder of its own. */
export const PLACEHOLDER = 4

export type LoadingMode =
  typeof LOADING | typeof LOADED | typeof NO_DATA | typeof NO_NETWORK | typeof PLACEHOLDER

const NAMES = ['LOADING', 'LOADED', 'NO_DATA', 'NO_NETWORK', 'PLACEHOLDER'] as const

export const getValue = (mode: number) => NAMES[mode]
