export { LabeledBlockView as LabeledBlock } from './labeled-block'
export { ListDivider } from './list-divider'
export {
  type ContextMenuPolyfill,
  ListItem,
  type ListItemProps,
  type LongPress,
} from './list-item'
export { ProgressBar } from './progress-bar'
export { Row } from './row'
