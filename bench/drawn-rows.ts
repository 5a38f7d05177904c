// Runs in the page.

/** The moment at which what is drawn now is on the screen. */
export const afterDrawing = () =>
  new Promise<number>((done) => {
    requestAnimationFrame(() => setTimeout(() => done(performance.now())))
  })

/** The moment at which the next change inside an element is on the screen. */
export const whenDrawn = (element: Element) =>
  new Promise<number>((resolve) => {
    const observer = new MutationObserver(() => {
      observer.disconnect()
      resolve(afterDrawing())
    })
    observer.observe(element, { childList: true, subtree: true, characterData: true })
  })

window.timeKeystroke = async () => {
  let pressedAt = 0
  const onKeyDown = ({ timeStamp }: Event) => {
    pressedAt = timeStamp
  }
  document.addEventListener('keydown', onKeyDown, { once: true, capture: true })
  const drawnAt = await whenDrawn(document.querySelector('.List') as Element)
  return drawnAt - pressedAt
}
