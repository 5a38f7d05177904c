export { buildSlider } from './build-slider'
export { Slider } from './slider'
