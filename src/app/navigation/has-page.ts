import { buildInjector } from '~/core-utilities/injector'
import type { Services } from '~/platform/services'

const dependencies: Partial<Pick<Services, '$state'>> = {}

/** A run block. */
export const injectHasPage = buildInjector(dependencies, ['$state'])

/** Whether there is such a page: the app shows no way that leads nowhere. */
export const hasPage = (stateName: string) => Boolean(dependencies.$state?.get(stateName))
