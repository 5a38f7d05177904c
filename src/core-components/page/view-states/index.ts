export * from '~/state/loading-states'
export { BUTTON_STATES } from './button-states'
export {
  type LoadingViewModel,
  updateLoadingMode,
  updateLoadingModeGeneric,
  updateLoadingModeSize,
} from './loading-mode'
