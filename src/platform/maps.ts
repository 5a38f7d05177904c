export interface MapPoint {
  lat(): number
  lng(): number
}

export interface GeocoderResult {
  formatted_address?: string
  geometry?: { location: MapPoint }
}

export interface Geocoder {
  geocode(
    request: { address: string } | { location: { lat: number; lng: number } },
    answer: (results: GeocoderResult[] | null, status: string) => void,
  ): unknown
}

export interface MapBounds {
  extend(point: MapPoint): unknown
  getCenter(): MapPoint
}

export interface MapView {
  setCenter(point: MapPoint): void
  fitBounds(bounds: MapBounds): void
}

export interface MapMarker {
  getPosition(): MapPoint
  setMap(map: MapView | null): void
}

/** What the app uses of the maps service's script. */
export interface MapsLibrary {
  Geocoder: new () => Geocoder
  LatLng: new (lat: number, lng: number) => MapPoint
  LatLngBounds: new () => MapBounds
  Map: new (element: Element, options: object) => MapView
  Marker: new (options: { position: MapPoint }) => MapMarker
}

interface MapsWindow {
  google?: { maps?: MapsLibrary }
  onMapsApiLoaded?(): void
  /** Of the service's script for markers. */
  MarkerClusterer?: new (
    map: MapView,
    markers: readonly MapMarker[],
  ) => object
}

const page = globalThis as MapsWindow

let loading: Promise<MapsLibrary> | undefined

const addScript = (url: string, key: string) =>
  new Promise<MapsLibrary>((resolve, reject) => {
    const fail = () => reject(new Error('The maps service could not be loaded'))
    page.onMapsApiLoaded = () => (page.google?.maps ? resolve(page.google.maps) : fail())
    const query = new URLSearchParams({ key, callback: 'onMapsApiLoaded' })
    const script = document.createElement('script')
    script.src = `${url}?${query}`
    script.async = true
    script.onerror = () => {
      script.remove()
      fail()
    }
    document.head.append(script)
  })

/** Loads the maps service once for the whole page; after a failure the next call tries again. */
export function loadMaps(url: string, key: string): Promise<MapsLibrary> {
  if (page.google?.maps) return Promise.resolve(page.google.maps)
  loading ??= addScript(url, key).catch((error) => {
    loading = undefined
    throw error
  })
  return loading
}

/** Shows markers on a map, in groups where they lie close together and the service's script for that is there. */
export function clusterMarkers(map: MapView, markers: readonly MapMarker[]) {
  if (page.MarkerClusterer) return new page.MarkerClusterer(map, markers)
  for (const marker of markers) marker.setMap(map)
  return undefined
}
