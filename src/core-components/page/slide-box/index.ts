export { type Slide, SlideBox } from './slide-box'
