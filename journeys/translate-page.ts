import type { Page } from 'playwright-core'

/** In ms: a browser translates what is new a moment later. */
const MOMENT = 60

/**
 * Makes a page's browser one that translates: each text gives way to an element of the browser's own.
 * The words stay as they are, for the journey to find them.
 */
export const translatePage = (page: Page) =>
  page.addInitScript((moment) => {
    setInterval(() => {
      const walker = document.createTreeWalker(document, NodeFilter.SHOW_TEXT)
      const texts: Text[] = []
      while (walker.nextNode()) texts.push(walker.currentNode as Text)
      for (const text of texts) {
        const isLeftAlone = text.parentElement?.closest('head, script, style, textarea, svg, font')
        if (isLeftAlone || !/\p{L}{2}/u.test(text.data)) continue
        const standIn = document.createElement('font')
        standIn.textContent = text.data
        text.replaceWith(standIn)
      }
    }, moment)
  }, MOMENT)
