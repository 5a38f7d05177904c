/** A name as it was typed, in the markup of a popup. */
export const toMarkup = (text: string) =>
  Object.assign(document.createElement('p'), { textContent: text }).innerHTML

/** Shows each line of the markup as one, in the middle. */
export const wrapBody = (body: unknown) =>
  `<div class="text-input-confirm-body">${typeof body === 'string' ? body : ''}</div>`
