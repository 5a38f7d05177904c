import { isOwnAddress } from '~/core-utilities/file-dialog/file-address'

/** A browser opens six connections to a host: two fill the line, and the others stay free for all else. */
const MOST_TRANSFERS = 2

/** In bytes. One such file goes at a time, so that photos pass long videos. */
const LARGE = 25_000_000

interface Turn {
  isLarge: boolean
  begin(): void
}

const waiting = new Set<Turn>()
const running = new Set<Turn>()

function goOn() {
  for (const turn of waiting) {
    if (running.size === MOST_TRANSFERS) return
    if (turn.isLarge && [...running].some(({ isLarge }) => isLarge)) continue
    waiting.delete(turn)
    running.add(turn)
    turn.begin()
  }
}

/** Waits until a file may go to an address. Gives what ends its turn. Only the page's own host has turns. */
export async function takeTurn(url: string, size: number) {
  if (!isOwnAddress(url)) return () => {}
  const turn: Turn = { isLarge: size > LARGE, begin() {} }
  await new Promise<void>((resolve) => {
    turn.begin = resolve
    waiting.add(turn)
    goOn()
  })
  return () => {
    running.delete(turn)
    goOn()
  }
}
