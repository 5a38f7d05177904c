import type angular from 'angular'
import { injectable } from '~/platform/services'

const CACHE_ID = 'FileDataUrlCache'
/** Small, as an entry holds a whole picture. */
const CAPACITY = 50

/** Pictures as data URLs, by the address at which the server was asked for them. */
export const buildFileDataUrlCache = injectable(
  ['$cacheFactory'],
  ($cacheFactory): angular.ICacheObject =>
    $cacheFactory.get(CACHE_ID) ?? $cacheFactory(CACHE_ID, { capacity: CAPACITY }),
)

declare module '~/platform/services' {
  interface Services {
    fileDataUrlCache: angular.ICacheObject
  }
}
