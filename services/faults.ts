import { ServiceError } from './model/service-error'

/** What goes wrong with the next requests to a path. */
export interface Fault {
  /** The start of the path, such as "/api/projects"; commands stand under "queue/<method>". */
  path: string
  /** How many requests it meets; 1 if not given. */
  times?: number
  /** Answers with this status. */
  status?: number
  /** Waits this long, in ms. */
  delay?: number
  /** Ends the connection without an answer. */
  isCut?: boolean
  /** Does what is asked, and then ends the connection without an answer. */
  isAnswerLost?: boolean
}

/** Faults on demand, for tests. */
export class Faults {
  private faults: Fault[] = []
  private refused: string[] = []

  add(fault: Fault) {
    this.faults.push({ times: 1, ...fault })
  }

  /** Refuses all reading and writing of a database path and of what lies below it. */
  refuse(path: string) {
    this.refused.push(path)
  }

  clear() {
    this.faults = []
    this.refused = []
  }

  /** Lets a request meet the next fault of its path. Tells whether, and when, its connection is cut. */
  async meet(path: string) {
    const fault = this.faults.find((candidate) => path.startsWith(candidate.path))
    if (!fault) return null
    if (fault.times !== undefined && --fault.times <= 0)
      this.faults = this.faults.filter((candidate) => candidate !== fault)
    if (fault.delay) await new Promise((resolve) => setTimeout(resolve, fault.delay))
    if (fault.status && !fault.isCut)
      throw new ServiceError(fault.status, 'A fault that was asked for.')
    if (fault.isCut) return 'at once'
    return fault.isAnswerLost ? 'before the answer' : null
  }

  refuses(path: string) {
    return this.refused.some((refused) => `${path}/`.startsWith(`${refused}/`))
  }
}
