import type angular from 'angular'
import { deconstructAssetId } from '~/app/model/asset-project-id'
import { getProject } from '~/app/model/selectors'
import {
  type GeoPoint,
  getLatLong,
  latLongToGeoJsonCoordinates,
} from '~/core-utilities/location/coordinates'
import { clusterMarkers, type MapMarker, type MapsLibrary, type MapView } from '~/platform/maps'
import { injectable, type Services } from '~/platform/services'

/** A map that a page shows, and the library that it is made with. */
interface MapManager {
  mapApi: MapsLibrary
  map: MapView
}

/** Longitude and latitude. */
type Position = readonly number[]

const NEEDS = ['$ngRedux', 'ProjectDomain', 'AssetDomain'] as const

type Needs = Pick<Services, (typeof NEEDS)[number]>

/** Puts the assets of the current project on a page's map: `init`, `getPositions`, `addMarkers`. */
export class ProjectAssetMapCluster {
  mapManager?: MapManager
  positions: Position[] = []
  dynMarkers: MapMarker[] = []
  markerClusterer?: object

  constructor(
    private readonly services: Needs,
    readonly scope: angular.IScope,
  ) {}

  init(mapManager: MapManager) {
    this.mapManager = mapManager
  }

  /** Whether any asset of the project has a place; nothing without a project. */
  async getPositions() {
    const project = getProject(this.services.$ngRedux.getState())
    if (!project) return undefined
    const links = await this.services.ProjectDomain.$getAllAssetProjectsRelations(project.$id)
    const ids = Object.keys(links ?? {}).flatMap((id) => deconstructAssetId(project.$id, id) || [])
    const positions = await Promise.all(ids.map((assetId) => this.findPosition(assetId)))
    this.positions = positions.filter((position) => position !== null)
    return this.positions.length > 0
  }

  addMarkers() {
    if (!this.mapManager || !this.positions.length) return
    const { map, mapApi } = this.mapManager
    const bounds = new mapApi.LatLngBounds()
    this.dynMarkers = this.positions.map(([lng = 0, lat = 0]) => {
      const marker = new mapApi.Marker({ position: new mapApi.LatLng(lat, lng) })
      bounds.extend(marker.getPosition())
      return marker
    })
    this.markerClusterer = clusterMarkers(map, this.dynMarkers)
    map.setCenter(bounds.getCenter())
    map.fitBounds(bounds)
  }

  /** The markers go with the map, which belongs to the page. */
  cleanup() {}

  private async findPosition(assetId: string): Promise<Position | null> {
    const asset = await this.services.AssetDomain.$get(assetId)
    return latLongToGeoJsonCoordinates(getLatLong(asset?.geo as GeoPoint | null | undefined))
  }
}

declare module '~/platform/services' {
  interface Services {
    /** The class itself: `new ProjectAssetMapClusterFactory(scope)`. */
    ProjectAssetMapClusterFactory: new (
      scope: angular.IScope,
    ) => ProjectAssetMapCluster
  }
}

export const buildAssetMapCluster = injectable(
  NEEDS,
  ($ngRedux, ProjectDomain, AssetDomain): Services['ProjectAssetMapClusterFactory'] =>
    class extends ProjectAssetMapCluster {
      constructor(scope: angular.IScope) {
        super({ $ngRedux, ProjectDomain, AssetDomain }, scope)
      }
    },
)
