/** Lets the keyboard press an element of a page template that is no button of its own. */
export function actAsButton(element: JQLite, press: (event: Event) => void) {
  const host = element[0] as HTMLElement
  host.setAttribute('role', 'button')
  if (!host.hasAttribute('tabindex')) host.tabIndex = 0
  element.on('click keydown', (given) => {
    const event = given as unknown as KeyboardEvent
    if (event.type === 'keydown' && event.key !== 'Enter' && event.key !== ' ') return
    event.preventDefault()
    press(event)
  })
}
