/*
 * Runs ProjectAssetMapCluster against a local maps library and fake record services, checking
 * which assets become markers and how the map is fitted to them. The calls keep the order that the
 * class needs: init, getPositions, addMarkers.
 */
import { readFileSync } from 'node:fs'
import { expect, it, vi } from 'vitest'
import { stateWith } from '~/app/model/test-state'
import type { MapsLibrary } from '~/platform/maps'
import { ProjectAssetMapCluster } from './asset-map-cluster'

// The maps service, as it is played on one machine.
const script = readFileSync('services/features/maps/library.js', 'utf8')
// Has to run before google.maps is read from window below. The line break keeps a line comment at
// the end of the script from swallowing the call.
new Function(`${script}\nopenMaps([])`)()
const mapApi = (window as unknown as { google: { maps: MapsLibrary } }).google.maps

/**
 * Longitude comes first, as in GeoJSON. a2 has a geometry without coordinates and a3 has nothing
 * at all; neither may become a marker.
 */
const PLACES: Record<string, object | null> = {
  a1: { geometry: { coordinates: [-73.6, 45.5] } },
  a2: { geometry: { coordinates: null } },
  a3: null,
  a4: { geometry: { coordinates: [-71.6, 43.5] } },
}

const open = (project: object | null, links: object | null) =>
  new ProjectAssetMapCluster(
    {
      $ngRedux: { getState: () => stateWith({ project }) },
      ProjectDomain: { $getAllAssetProjectsRelations: async () => links },
      AssetDomain: { $get: async (id: string) => ({ geo: PLACES[id] }) },
    } as never,
    {} as never,
  )

it('puts the assets that have a place on the map, which shows them all', async () => {
  const cluster = open({ $id: 'p' }, { a1p: true, a2p: true, a3p: true, a4p: true })
  const element = document.createElement('div')
  const map = new mapApi.Map(element, {})
  const fitBounds = vi.spyOn(map, 'fitBounds')
  cluster.init({ mapApi, map })
  expect(await cluster.getPositions()).toBe(true)
  cluster.addMarkers()
  const places = cluster.dynMarkers.map((marker) => marker.getPosition())
  expect(places.map((place) => [place.lat(), place.lng()])).toEqual([
    [45.5, -73.6],
    [43.5, -71.6],
  ])
  const center = fitBounds.mock.lastCall?.[0].getCenter()
  // The middle of both places: (45.5 + 43.5) / 2 = 44.5 and (-73.6 - 71.6) / 2 = -72.6.
  expect([center?.lat(), center?.lng()]).toEqual([44.5, -72.6])
  expect(element.querySelectorAll('.map-marker')).toHaveLength(2)
})

it.each([
  ['without a project', null, null, undefined],
  ['without assets', { $id: 'p' }, null, false],
  ['without a place', { $id: 'p' }, { a2p: true }, false],
])('shows nothing %s', async (_what, project, links, found) => {
  const cluster = open(project, links)
  // An empty object will do as the map, since addMarkers returns before touching it when there are
  // no positions.
  cluster.init({ mapApi, map: {} as never })
  expect(await cluster.getPositions()).toBe(found)
  cluster.addMarkers()
  expect(cluster.dynMarkers).toEqual([])
})
