export { BUTTON_STATES } from './button-states'
export {
  type LoadingViewModel,
  updateLoadingMode,
  updateLoadingModeGeneric,
  updateLoadingModeSize,
} from './loading-mode'
export * from './loading-states'
