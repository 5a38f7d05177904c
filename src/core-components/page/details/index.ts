export { DetailPanel } from './detail-panel'
export { FoldedText } from './folded-text'
