/** One thing that must stay fast or small. */
export interface Figure {
  name: string
  /** The most that it may be. */
  budget: number
  unit: string
  /** Those of a large company measure a share of it, too. */
  measure: (share?: number) => number | Promise<number>
  /** Whether it has a share to measure. */
  hasShares?: true
}

const ROUNDS = 41
const WARM_UP = 10

const median = (values: number[]) =>
  values.sort((a, b) => a - b)[Math.floor(values.length / 2)] as number

const timeOf = (work: () => unknown) => {
  const start = performance.now()
  work()
  return performance.now() - start
}

/** The usual time of each piece of work in ms; they take turns, so that none has the quieter machine. */
export function timeInTurns(...works: (() => unknown)[]) {
  const rounds = Array.from({ length: WARM_UP + ROUNDS }, () => works.map(timeOf))
  return works.map((_work, index) =>
    median(rounds.slice(WARM_UP).map((times) => times[index] as number)),
  )
}
