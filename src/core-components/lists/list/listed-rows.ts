import { isValidElement, type ReactNode } from 'react'

/** All rows of a list in their order, however their arrays are nested, each with a key of its own. */
export function listRows(children: ReactNode) {
  const rows: ReactNode[] = []
  const keys: string[] = []
  const add = (nodes: readonly ReactNode[], place: string) => {
    let index = 0
    for (const node of nodes) {
      if (Array.isArray(node)) add(node, `${place}${index}/`)
      else {
        const key = (isValidElement(node) && node.key) || `.${index}`
        rows.push(node)
        keys.push(place ? place + key : key)
      }
      index += 1
    }
  }
  add(Array.isArray(children) ? children : [children], '')
  return { rows, keys }
}
