export { buildCreateCard } from './build-create-card'
export { CreateCardHOC, type CreateCardProps } from './create-card'
export { CreateCardContainerHOC } from './create-card-container'
export { BaseCreateCardView, CreateCardView } from './create-card-view'
