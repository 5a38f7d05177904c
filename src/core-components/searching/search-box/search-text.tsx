import {
  createContext,
  type ReactNode,
  use,
  useCallback,
  useState,
  useSyncExternalStore,
} from 'react'

/** What a search box holds. It draws only the boxes anew, not the page around them. */
class SearchText {
  text?: string
  /** When the user last typed. */
  editedAt = 0
  private readonly boxes = new Set<() => void>()

  set(text: string) {
    this.text = text
    for (const drawAgain of this.boxes) drawAgain()
  }

  follow(drawAgain: () => void) {
    this.boxes.add(drawAgain)
    return () => {
      this.boxes.delete(drawAgain)
    }
  }
}

const SharedText = createContext<SearchText | null>(null)

/**
 * For a search box that stands at several places of a page, of which the window's width shows one: what
 * was typed is still there when the window changes.
 */
export function useSharedSearch(box: ReactNode) {
  const [text] = useState(() => new SearchText())
  return box && <SharedText value={text}>{box}</SharedText>
}

/** The text of a search box, its own unless it shares it. */
export function useSearchText(firstText: string) {
  const [own] = useState(() => new SearchText())
  const held = use(SharedText) ?? own
  const follow = useCallback((drawAgain: () => void) => held.follow(drawAgain), [held])
  const text = useSyncExternalStore(follow, () => held.text)
  return [text ?? firstText, held] as const
}
