/*
 * Bundles position tracking as a feature: the epics run it, and the `positionTracking` constant
 * gives AngularJS code its selector and the actions to join or leave.
 */
import angular from 'angular'
import { defineFeature } from '~/state/feature'
import { deregisterTracking, registerTracking } from './actions'
import { getTrackLocation } from './track-location'
import { TrackLocationEpics } from './track-location-epics'

export const positionTrackingFeature = defineFeature({
  module: angular
    .module('app.settings.position-tracking', [])
    .constant('positionTracking', { getTrackLocation, registerTracking, deregisterTracking }).name,
  epics: new TrackLocationEpics().epics,
})
