import { clsx } from 'clsx'

/**
 * The classes of a page's parts. A kind of page that has a look of its own names its block, and every
 * part carries that name too: `Page__content ProjectLayout__content`.
 */
export const partsOf = (block?: string) => (part: string) =>
  clsx(`Page__${part}`, block && `${block}__${part}`)

/** The same classes for a list that scrolls by itself, in a page whose `useScroll` is false. */
export function scrollPartsOf(block?: string) {
  const part = partsOf(block)
  return {
    className: part('scrollArea'),
    scrollClassName: part('scroll'),
    transitionGroupClass: clsx(part('content'), 'Page__content_list'),
  }
}
