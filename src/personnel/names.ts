export const PERSON_CLASS_NAME = 'PersonDomain'
export const PERSONNEL_COLLECTION = 'personnel'
export const TEAM_CLASS_NAME = 'TeamDomain'
export const TEAM_COLLECTION = 'teams'
export const TEAM_TYPE_CLASS_NAME = 'TeamTypeDomain'
export const TEAM_TYPE_COLLECTION = 'team-types'

export const PEOPLE_LIST_NAME = 'people'
export const PEOPLE_LIST_PREFIX = `@@${PEOPLE_LIST_NAME}`
export const PEOPLE_SELECTOR_LIST_NAME = 'peopleSelector'
export const PEOPLE_SELECTOR_LIST_PREFIX = `@@${PEOPLE_SELECTOR_LIST_NAME}`
export const PEOPLE_SELECTOR_MODAL_NAME = 'peopleSelectorModal'
export const PEOPLE_SELECTOR_MODAL_PREFIX = `@@${PEOPLE_SELECTOR_MODAL_NAME}`
