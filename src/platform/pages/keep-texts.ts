/** What one element shows in place of, in their order. */
interface Translated {
  standIn: ChildNode
  texts: Node[]
}

/** What puts nodes in a page, and takes them out. */
const MOVES = ['appendChild', 'insertBefore', 'removeChild'] as const

type Move = (this: Node, ...nodes: (Node | null)[]) => Node

const isStandIn = (node?: Node): node is HTMLElement => node?.nodeName === 'FONT'

/**
 * A browser that translates the page puts elements of its own in place of the texts. Whoever has drawn
 * a text still holds it: it changes unseen, and can neither be taken out nor have something put before
 * it. So the text comes back first, and the browser translates it anew.
 */
export function keepTexts() {
  const translated = new WeakMap<Node, Translated>()

  const bringBack = (node: Node | null) => {
    const found = node && !node.parentNode && translated.get(node)
    if (!found) return
    translated.delete(node)
    // Translated once more, as into another language.
    bringBack(found.standIn)
    found.standIn.replaceWith(...found.texts)
  }

  let isGuarded = false
  /** Only now: where nobody translates, it would only take time. */
  function guard() {
    if (isGuarded) return
    isGuarded = true
    for (const name of MOVES) {
      const move = Node.prototype[name] as Move
      const moveTexts: Move = function (...nodes) {
        nodes.forEach(bringBack)
        return move.apply(this, nodes)
      }
      Object.assign(Node.prototype, { [name]: moveTexts })
    }
  }

  const observer = new MutationObserver((changes) => {
    let latest: Translated | undefined
    for (const { type, target, addedNodes, removedNodes } of changes) {
      if (type === 'characterData') bringBack(target)
      const [added] = addedNodes
      if (isStandIn(added)) latest = { standIn: added, texts: [] }
      for (const node of removedNodes) {
        // A page may put the browser's elements elsewhere itself, and take out others meanwhile.
        if (!latest || !(node instanceof Text || isStandIn(node))) continue
        latest.texts.push(node)
        translated.set(node, latest)
        observer.observe(node, { characterData: true })
        guard()
      }
    }
  })
  observer.observe(document.body, { childList: true, subtree: true })
}
