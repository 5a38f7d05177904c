export { AwaitedHead } from './awaited-head'
export { Description } from './description'
export { DetailPanel } from './detail-panel'
export { FoldedText } from './folded-text'
