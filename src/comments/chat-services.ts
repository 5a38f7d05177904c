import type { Services } from '~/platform/services'

const NEEDS = ['$injector', 'ConversationDomain', 'UserDomain'] as const

/** What the components of chats take from the legacy layer; they load later than the app starts. */
export const chatServices = {
  $inject: NEEDS,
  dependencies: {} as Partial<Pick<Services, (typeof NEEDS)[number]>>,
}

export const getChatServices = () =>
  chatServices.dependencies as Pick<Services, (typeof NEEDS)[number]>

/** The picker of people comes with the first page. */
export const getSelectorsService = () =>
  getChatServices().$injector.get<Services['selectorsService']>('selectorsService')
