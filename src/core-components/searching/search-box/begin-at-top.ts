const PANES = '.MeasuredChatView, .Page__scroll, .scroll-content'

/** What is sought comes first in its list, which may have been scrolled on: the list around the box begins anew. */
export function beginAtTop(box: Element | null) {
  let around = box
  while (around && !around.querySelector(PANES)) around = around.parentElement
  for (const pane of around?.querySelectorAll(PANES) ?? []) pane.scrollTop = 0
}
