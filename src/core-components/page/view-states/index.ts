export * from '~/state/loading-states'
export {
  type LoadingViewModel,
  toldWith,
  updateLoadingMode,
  updateLoadingModeGeneric,
  updateLoadingModeSize,
} from './loading-mode'
