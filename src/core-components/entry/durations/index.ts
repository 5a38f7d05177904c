export { durationFormatter } from './duration-formatter'
export * from './time-utils'
