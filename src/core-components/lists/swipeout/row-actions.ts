/** A button with all that the template says of the action. */
const drawButton = (action: Element, look: string) => {
  const button = document.createElement('button')
  for (const { name, value } of action.attributes) button.setAttribute(name, value)
  button.type = 'button'
  button.classList.add(...look.split(' '))
  const icon = document.createElement('svg-icon')
  icon.setAttribute('p', action.getAttribute('p') ?? '')
  icon.setAttribute('aria-hidden', 'true')
  button.removeAttribute('p')
  button.append(icon)
  return { button, icon }
}

/**
 * Offers each `<row-action>` of a row twice: by an icon where it stands, and by a word behind a swipe. The
 * icon is enough for the keyboard, and for those who hear the page.
 */
export function drawRowActions(row: Element) {
  const swiped = document.createElement('swipe-buttons')
  swiped.className = 'Swipeout-actions Swipeout-actions-right'
  swiped.setAttribute('aria-hidden', 'true')
  for (const action of row.querySelectorAll('row-action')) {
    const { button, icon } = drawButton(action, 'Swipeout-btn')
    icon.className = 'Swipeout-icon'
    button.tabIndex = -1
    button.append(button.title)
    button.removeAttribute('title')
    swiped.append(button)
    action.replaceWith(drawButton(action, 'button button-icon button-clear').button)
  }
  row.append(swiped)
}
