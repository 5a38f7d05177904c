export { getInitials } from './initials'
export { type PeopleHandler, PeopleItem } from './people-item'
