import { isValidElement, type ReactNode } from 'react'

/** All rows of a list in their order, however their arrays are nested, each with a key of its own. */
export function listRows(children: ReactNode) {
  const rows: ReactNode[] = []
  const keys: string[] = []
  const add = (nodes: readonly ReactNode[], place: string) => {
    for (const [index, node] of nodes.entries()) {
      if (Array.isArray(node)) add(node, `${place}${index}/`)
      else {
        rows.push(node)
        keys.push(place + ((isValidElement(node) && node.key) || `.${index}`))
      }
    }
  }
  add(Array.isArray(children) ? children : [children], '')
  return { rows, keys }
}
