export { buildSlider, type SliderRange } from './build-slider'
export { Slider } from './slider'
