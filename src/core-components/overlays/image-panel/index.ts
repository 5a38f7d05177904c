export { imagePanelModule } from './image-panel'
export { ImgTouchCanvas } from './img-touch-canvas'
