import angular from 'angular'
import { navigationUtilityEpics } from '~/app/navigation'
import type { Epic } from '~/state/epics/epic'
import { onDeleteErrorEpic } from './on-delete-error'

/** The reactions that belong to no single feature. */
export const epics: readonly Epic[] = [onDeleteErrorEpic, ...navigationUtilityEpics]

export const systemModule = angular.module('app.system', []).name
