const FADE: KeyframeAnimationOptions = { duration: 200, easing: 'ease-out' }

const getElements = (content: JQLite) =>
  Array.from<Node>(content).filter((node) => node instanceof HTMLElement)

/** Some web views cannot animate, and some people do not want it. */
const mayAnimate = () =>
  'animate' in Element.prototype && !matchMedia('(prefers-reduced-motion: reduce)').matches

export function fadeIn(content: JQLite) {
  if (!mayAnimate()) return
  for (const element of getElements(content)) element.animate({ opacity: [0, 1] }, FADE)
}

/**
 * Fades a content out where it stood, over what has taken its place by then, and removes it. Gives a way
 * to end that at once.
 */
export function fadeOut(content: JQLite) {
  const remove = () => {
    content.remove()
  }
  if (!mayAnimate()) {
    remove()
    return remove
  }
  const elements = getElements(content)
  const places = elements.map(({ offsetTop, offsetLeft, offsetWidth }) => ({
    top: `${offsetTop}px`,
    left: `${offsetLeft}px`,
    width: `${offsetWidth}px`,
  }))
  const fades = elements.map((element, index) => {
    element.inert = true
    Object.assign(element.style, places[index], { position: 'absolute', margin: 0 })
    return element.animate({ opacity: [1, 0] }, FADE).finished
  })
  Promise.allSettled(fades).then(remove)
  return remove
}
