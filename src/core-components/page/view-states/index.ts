export * from '~/state/loading-states'
export {
  type LoadingViewModel,
  updateLoadingMode,
  updateLoadingModeGeneric,
  updateLoadingModeSize,
} from './loading-mode'
