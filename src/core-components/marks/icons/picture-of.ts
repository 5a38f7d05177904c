import { icons, type SvgIconName } from './icons'

const COLOURS = 'svg{color:#626c7b}@media(prefers-color-scheme:dark){svg{color:#a0aec3}}'
const TURNS =
  '@keyframes turn{to{transform:rotate(1turn)}}.turns{transform-origin:center;animation:turn .9s linear infinite}'

/**
 * An icon as the address of a picture, for what shows pictures of any kind. It has the colour of quiet
 * signs in the theme around it.
 */
export const pictureOf = (name: SvgIconName, { isTurning = false } = {}) => {
  const style = isTurning ? COLOURS + TURNS : COLOURS
  const sign = isTurning ? `<g class="turns">${icons[name]}</g>` : icons[name]
  return `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" width="48" height="48" viewBox="0 0 1024 1024"><style>${style}</style>${sign}</svg>`,
  )}`
}
