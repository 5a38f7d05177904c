import type { Logger } from '~/core-utilities/logging/logger'
import type { Epic } from './epic'

/** Collects the epics of one machine; its owner hands them to the root epic. */
export abstract class AbstractEpics {
  readonly logger: Logger
  readonly epics: Epic[] = []

  constructor(options: { logger: Logger }) {
    this.logger = options.logger
  }

  addEpic(epic: Epic) {
    this.epics.push(epic)
  }

  addEpics(epics: readonly Epic[]) {
    this.epics.push(...epics)
  }
}
