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
 * Takes note of where a content stands, and gives a way to fade it out there, over what has taken its
 * place by then, and to remove it. That in turn gives a way to end it at once.
 */
export function prepareFadeOut(content: JQLite) {
  const elements = mayAnimate() ? getElements(content) : []
  const places = elements.map(({ offsetTop, offsetLeft, offsetWidth }) => ({
    top: `${offsetTop}px`,
    left: `${offsetLeft}px`,
    width: `${offsetWidth}px`,
  }))
  return () => {
    const remove = () => {
      content.remove()
    }
    const fades = elements.map((element, index) => {
      element.inert = true
      Object.assign(element.style, places[index], { position: 'absolute', margin: 0 })
      return element.animate({ opacity: [1, 0] }, FADE).finished
    })
    if (fades.length) Promise.allSettled(fades).then(remove)
    else remove()
    return remove
  }
}
